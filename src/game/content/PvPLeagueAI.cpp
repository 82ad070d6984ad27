#include "game/pvp/PvPLeagueAI.h"

#include "game/economy/DropRandom.h"

namespace game {

int PvPLeagueAI::RandomDifficulty() const {
    return std::max(DropRandom::RandomItemWithProbalility(spawnChance), 0) + 1;
}

}
