// How far the player's badges of this week have come through the badge levels.
#pragma once

#include "engine/core/Type.h"

namespace game {

struct ExterminationLeaderboardData {
    int totalBadges = 0;              // that counted towards a level
    int levelBadges = 0;              // within the present level
    int totalBadgesForNextLevel = 0;  // from the first level on
    int badgesForNextLevel = 0;
    int currentLevel = 1;  // one past the last when all are done

    // Adds them level by level. Gives the levels completed: the caller credits their rewards.
    std::vector<int> AddBadges(int collected);
    int GetNextLevelBadges();  // 0 when all levels are done
    DESCRIBED(ExterminationLeaderboardData)

private:
    void LoadLevel();
};

}
