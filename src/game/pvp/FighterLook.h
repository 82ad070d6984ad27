// How the fighters of a match look in its lists.
#pragma once

#include "game/ui/GenericItemList.h"

namespace game {

struct PlayerState;
struct RankedPlayer;

Colour GetFighterColour(int multiId);  // of his cap and scarf, and of his cap in the tables
void ShowFighter(GenericListItem& row, const PlayerState& player);  // his rank, country and cap
// A row for each, with its first three labels. Who have as many points share a place, or follow each other.
std::vector<RankedPlayer> ShowRanking(GenericItemList& table, bool sharesPlaces);
std::string GetRatingText(const PlayerState& player);
std::string GetAccuracyText(const PlayerState& player);

}
