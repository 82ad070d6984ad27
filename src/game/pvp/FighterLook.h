// How the fighters of a match look in its lists.
#pragma once

#include "game/ui/GenericItemList.h"

namespace game {

struct PlayerState;
struct RankedPlayer;

void ShowFighter(GenericListItem& row, const PlayerState& player);  // his rank and country
std::vector<RankedPlayer> ShowRanking(GenericItemList& table);      // a row for each, with its first three labels
std::string GetRatingText(const PlayerState& player);

}
