/*
 * Spreads collected badges over the levels in the content and remembers where the player stands.
 * LoadLevel refreshes both requirement fields from the content for currentLevel, and it runs
 * before each use of them here, so changed content takes effect at once.
 */
#include "game/player/ExterminationLeaderboardData.h"

#include "engine/core/Describe.h"
#include "game/content/ExterminationLocalRewards.h"
#include "game/content/GameDataHolder.h"

namespace game {

void ExterminationLeaderboardData::LoadLevel() {
    const auto* level = global<GameDataHolder>().exterminationModeRewards.Find(currentLevel);
    totalBadgesForNextLevel = level ? level->totalBadgeRequirement : totalBadges;
    // 0 marks that there is no such level; it ends the loop in AddBadges.
    badgesForNextLevel = level ? level->badgeRequirement : 0;
}

int ExterminationLeaderboardData::GetNextLevelBadges() {
    LoadLevel();
    return badgesForNextLevel;
}

std::vector<int> ExterminationLeaderboardData::AddBadges(int collected) {
    std::vector<int> completed;
    for (LoadLevel(); collected > 0 && badgesForNextLevel > 0; LoadLevel()) {
        // Takes no more than the level still lacks. With 3 of 5 badges and 4 collected, 2 complete
        // the level and the other 2 go to the next. Badges left after the last level are dropped,
        // not added to totalBadges.
        const int counted = std::min(collected, badgesForNextLevel - levelBadges);
        totalBadges += counted;
        levelBadges += counted;
        collected -= counted;
        if (levelBadges < badgesForNextLevel) break;
        completed.push_back(currentLevel++);
        levelBadges = 0;
        const bool isLast = !global<GameDataHolder>().exterminationModeRewards.Has(currentLevel);
        // totalBadgesForNextLevel still belongs to the level just completed, since LoadLevel runs
        // again only after this.
        if (isLast) totalBadges = totalBadgesForNextLevel;  // also when the levels have changed within the week
    }
    return completed;
}

DESCRIBE(ExterminationLeaderboardData) {
    FIELDS(totalBadges, levelBadges, totalBadgesForNextLevel, badgesForNextLevel, currentLevel);
}

}
