// Long-running goals: each level asks for more and gives more.
#include "engine/core/Describe.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/AchievementData.h"
#include "game/content/GameDataHolder.h"
#include "game/content/StringManager.h"
#include "game/pages/camp/GoalsPopup.h"
#include "game/player/PlayerGoals.h"

namespace game {

// Lists every achievement, finished ones too, and claims by position: a goal's id is its place in
// the achievements table.
class AchievementsPopup : public GoalsPopup {
protected:
    std::vector<Goal> GetGoals() const override {
        std::vector<Goal> goals;
        for (const auto& [key, bounty] : global<GameDataHolder>().achievements) {
            // The level reached so far picks both the amount asked for and the reward, so a claim
            // that raises the level changes both on the next listing.
            const int level = PlayerGoals::GetAchievementLevel(key), target = bounty.GetRequiredAmount(level);
            // The size before the push gives ids 0, 1, 2 in table order. Progress is capped at the
            // target: 130 of 100 is shown as 100 of 100.
            goals.push_back({.id = int(goals.size()),
                             .key = key,
                             .text = StringManager::GetData("achievDesc_" + bounty.descriptionID, {target}),
                             .progress = std::min(PlayerGoals::GetAchievementProgress(key), target),
                             .target = target,
                             .reward = {.rewardId = bounty.rewardID, .amount = bounty.GetReward(level)},
                             .amount = std::to_string(bounty.GetReward(level)),
                             .isReady = PlayerGoals::IsReadyToClaim(key),
                             .isDone = PlayerGoals::IsAchievementMaxed(key)});
        }
        return goals;
    }

    // Steps from the table's start to goal.id. This holds because GetGoals skips no entry; leaving
    // one out there would make later goals claim the wrong achievement.
    void ClaimGoal(const Goal& goal) override {
        const auto bounty = std::next(global<GameDataHolder>().achievements.begin(), goal.id);
        PlayerGoals::SaveAchievmentClaim(bounty->GetKey());
        SoundManager::Play("AchievementClaim");
    }

    const char* GetLessonButton() const override { return "AchievementsClaim"; }

private:
    DESCRIBED(AchievementsPopup)
};
DESCRIBE(AchievementsPopup, GoalsPopup) {}

}
