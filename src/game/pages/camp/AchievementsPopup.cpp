// Long-running goals: each level asks for more and gives more.
#include "engine/core/Describe.h"
#include "game/content/AchievementData.h"
#include "game/content/GameDataHolder.h"
#include "game/content/StringManager.h"
#include "game/pages/camp/GoalsPopup.h"
#include "game/player/PlayerGoals.h"
#include "game/player/PlayerProgress.h"
#include "game/player/TierProgress.h"

namespace game {

class AchievementsPopup : public GoalsPopup {
protected:
    std::vector<Goal> GetGoals() const override {
        std::vector<Goal> goals;
        for (const auto& [key, bounty] : global<GameDataHolder>().achievements) {
            const int level = PlayerGoals::GetAchievementLevel(key), target = bounty.GetRequiredAmount(level);
            goals.push_back({.id = int(goals.size()),
                             .key = key,
                             .text = StringManager::GetData("achievDesc_" + bounty.descriptionID, {target}),
                             .progress = std::min(PlayerGoals::GetAchievementProgress(key), target),
                             .target = target,
                             .reward = {.rewardId = bounty.rewardID, .amount = bounty.GetReward(level)},
                             .isReady = PlayerGoals::IsReadyToClaim(key),
                             .isDone = PlayerGoals::IsAchievementMaxed(key),
                             .closed = WhatOpens(key)});
        }
        return goals;
    }

    void ClaimGoal(const Goal& goal) override {
        const auto bounty = std::next(global<GameDataHolder>().achievements.begin(), goal.id);
        PlayerGoals::SaveAchievmentClaim(bounty->GetKey());
    }

    const char* GetLessonButton() const override { return "AchievementsClaim"; }

private:
    static StringData WhatOpens(const std::string& key) {  // of a map that can't be reached yet
        constexpr std::string_view ofMap = "complete_map_";
        const int map = key.starts_with(ofMap) ? std::atoi(key.c_str() + ofMap.size()) : 0;
        if (map < 2 || PlayerProgress::GetTierProgress(map).unlocked) return {};
        return StringManager::GetData("tier_locked", {StringManager::Get("mapName_" + std::to_string(map - 2))});
    }
    DESCRIBED(AchievementsPopup)
};
DESCRIBE(AchievementsPopup, GoalsPopup) {}

}
