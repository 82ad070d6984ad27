/*
 * Draws a difficulty by weight; a negative draw counts as index 0, hence difficulty 1.
 */
#include "game/content/PvPLeagueAI.h"

#include "game/content/DropRandom.h"

namespace game {

int PvPLeagueAI::RandomDifficulty() const {
    return std::max(DropRandom::RandomItemWithProbalility(spawnChance), 0) + 1;
}

}
