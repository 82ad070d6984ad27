#include "game/backend/RankData.h"

#include "engine/core/Describe.h"

namespace game {

DESCRIBE(RankData) { FIELDS(rankPosition, rankScore, minRankScore, maxRankScore); }

}
