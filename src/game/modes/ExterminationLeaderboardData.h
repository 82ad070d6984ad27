// How far the player's badges of this week have come through the badge levels.
#pragma once

#include "engine/core/Type.h"

namespace game {

struct ExterminationLeaderboardData {
    int totalBadges = 0;
    int levelBadges = 0;              // within the present level
    int totalBadgesForNextLevel = 0;  // from the first level on
    int badgesForNextLevel = 0;
    int currentLevel = 1;  // one past the last when all are done
    DESCRIBED(ExterminationLeaderboardData)
};

}
