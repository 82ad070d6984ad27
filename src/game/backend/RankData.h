// The player's place among the leagues.
#pragma once

#include "engine/core/Type.h"

namespace game {

struct RankData {
    int rankPosition = 0;
    int rankScore = -1;
    int minRankScore = -1;
    int maxRankScore = -1;

    bool Opens(int rankRequired) const { return rankPosition + 1 >= rankRequired; }  // counted from 1
    DESCRIBED(RankData)
};

}
