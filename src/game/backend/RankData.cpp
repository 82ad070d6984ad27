/*
 * Builds the rank data of a hunter who has just reached a level, from the table of scores at which
 * the levels begin.
 */
#include "game/backend/RankData.h"

#include "engine/core/Describe.h"

namespace game {

RankData RankData::CreateFromLevel(int level, const std::vector<int>& ranking) {
    // Steps past the end use the last entry. With the table {0, 100, 250}, level 1 gives score
    // 100, minimum 100 and maximum 250; at level 2 all three are 250. An empty table or a negative
    // level makes at() throw.
    const auto from = [&](int step) { return ranking.at(std::size_t(std::min(step, int(ranking.size()) - 1))); };
    return {level, from(level), from(level), from(level + 1)};
}

DESCRIBE(RankData) { FIELDS(rankPosition, rankScore, minRankScore, maxRankScore); }

}
