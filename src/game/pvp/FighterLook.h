// How the fighters of a match look in its lists.
#pragma once

#include "game/ui/GenericListItem.h"

namespace game {

struct PlayerState;

void ShowFighter(GenericListItem& row, const PlayerState& player);           // his rank and country
void ShowPlace(GenericListItem& row, const PlayerState& player, int place);  // a row of a table, by its place
std::string GetRatingText(const PlayerState& player);

}
