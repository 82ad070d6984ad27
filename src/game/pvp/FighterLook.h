// How the fighters of a match look in its lists.
#pragma once

#include "game/ui/GenericItemList.h"

namespace game {

struct PlayerState;
struct RankedPlayer;

Colour GetFighterColour(int multiId);  // of his cap and scarf, and of his cap in the tables
void ShowFighter(GenericListItem& row, const PlayerState& player);  // his rank, country and cap
std::vector<RankedPlayer> ShowRanking(GenericItemList& table);      // a row for each, with its first three labels
std::string GetRatingText(const PlayerState& player);
std::string GetAccuracyText(const PlayerState& player);

}
