// The small goals of the day.
#include "engine/core/Describe.h"
#include "game/backend/ServerTime.h"
#include "game/content/DailyMissionData.h"
#include "game/content/GameDataHolder.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/level/GameMissionData.h"
#include "game/pages/camp/GoalsPopup.h"
#include "game/player/Period.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerGoals.h"
#include "game/player/PrefsContainer.h"
#include "game/player/ProgressData.h"
#include "game/ui/TimerUpdater.h"

namespace game {

// Lists the missions that can still bring something today. Here a goal's id is the mission's own
// key, so skipping entries does not disturb claiming.
class DailyMissionPopup : public GoalsPopup {
protected:
    // A popup left open past the change of day lists the new missions without being reopened.
    void Created() override { global<PeriodEvents>().onNewDay.Add(this, &DailyMissionPopup::Refresh); }
    void Refresh() override {
        GoalsPopup::Refresh();
        // Restarted with every refresh, since the reset date moves on with the day.
        timer->Run(GetSecondsUntil(std::optional(PlayerData::Prefs().dailyMissionResetDate)));
    }

    std::vector<Goal> GetGoals() const override {
        std::vector<Goal> goals;
        for (const auto& [id, mission] : global<GameDataHolder>().dailyMissions) {
            const ProgressData progress = PlayerGoals::GetDailyMissionProgress(id);
            // Claimed missions vanish from the list. The test for empty rewards also protects the
            // clamp below, whose upper bound must not fall under 1.
            if (progress.claimed || mission.rewardsAmount.empty()) continue;
            // Rewards are listed by tier from 1. With three amounts, tier 5 is held at 3 and reads
            // index 2, while tier 0 is raised to 1 and reads index 0.
            const int tier = std::clamp(PlayerData::Prefs().latestTier, 1, int(mission.rewardsAmount.size()));
            const int amount = mission.rewardsAmount[std::size_t(tier - 1)];
            goals.push_back(
                {.id = id,
                 .key = std::to_string(id),
                 .text = StringManager::GetData("dailyMissionDescription_" + std::to_string(mission.descriptionID),
                                                {mission.targetQuantity}),
                 .progress = progress.progress,
                 .target = mission.targetQuantity,
                 .reward = {.rewardId = mission.rewardId, .amount = amount},
                 .amount = ToStringCurrency(amount),
                 .isReady = PlayerGoals::IsDailyMissionReady(id)});
        }
        return goals;
    }

    // The id goes straight to the player's goals, with no lookup in the mission table.
    void ClaimGoal(const Goal& goal) override { PlayerGoals::SetDailyMissionClaimed(goal.id); }

    const char* GetLessonButton() const override { return "DailyQuestClaim"; }

private:
    Ref<TimerUpdater> timer;
    DESCRIBED(DailyMissionPopup)
};
DESCRIBE(DailyMissionPopup, GoalsPopup) { FIELDS(timer); }

}
