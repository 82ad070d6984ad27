// A hunter's rank: a step that opens garments and patterns, and how far he has come to the next.
#pragma once

#include "engine/core/Type.h"

namespace game {

struct RankData {
    int rankPosition = 0;
    int rankScore = -1;
    int minRankScore = -1;
    int maxRankScore = -1;

    bool Opens(int rankRequired) const { return rankPosition + 1 >= rankRequired; }  // counted from 1
    static RankData CreateFromLevel(int level, const std::vector<int>& ranking);     // at its beginning
    DESCRIBED(RankData)
};

}
