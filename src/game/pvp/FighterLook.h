// How the fighters of a match look in its lists.
#pragma once

#include "game/ui/GenericItemList.h"

namespace game {

struct PlayerState;

Colour GetFighterColour(int multiId);  // of his cap and scarf, and of his cap in the tables
void ShowFighter(GenericListItem& row, const PlayerState& player);  // his rank, country and cap
void ShowSeat(GenericListItem& seat, const PlayerState* player);    // before the match; without one it is free
// A row for each, the best first. Who have as many points follow each other, or share a place in the match's result,
// which also tells what each has done. The player's own texts are larger.
void ShowRanking(GenericItemList& table, bool isResult);

}
