/*
 * Keeps the player's daily missions and bounties in the saved state. Both go from progress through
 * a check against the content's target to a claim. A daily mission that reaches its target also
 * adds one to the AllOthers mission, once until the daily reset; a bounty instead climbs a level
 * with each claim until it is maxed. Claims and new bounty progress raise onGoalsChanged, so that
 * listeners can read the state again.
 */
#include "game/player/PlayerGoals.h"

#include "game/backend/ServerTime.h"
#include "game/content/AchievementData.h"
#include "game/content/DailyMissionData.h"
#include "game/content/GameDataHolder.h"
#include "game/foundation/GlobalHelper.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

// Points into the saved list; don't keep it across an added entry or a reset.
ProgressData* FindProgress(int dailyNo) {
    auto& progress = PlayerData::Prefs().dailyMissionProgress;
    const auto found = std::ranges::find(progress, dailyNo, &ProgressData::id);
    return found == progress.end() ? nullptr : &*found;
}

void AddProgress(int dailyNo, int delta) {
    if (ProgressData* progress = FindProgress(dailyNo)) {
        // Progress after the claim is dropped, so the entry keeps the value it was claimed with.
        if (!progress->claimed) progress->progress = GlobalHelper::Sum(progress->progress, delta);
    } else {
        PlayerData::Prefs().dailyMissionProgress.push_back({dailyNo, delta});
    }
}

// Gives a copy, with default values for a bounty not yet begun, so changes to it don't reach the
// save.
AchievementState GetBounty(const std::string& key) {
    const AchievementState* state = PlayerData::Prefs().bountiesData.Find(key);
    return state ? *state : AchievementState();
}

}

void PlayerGoals::ResetDailyMission() {
    // Must move on with the reset: IsOver compares this date, and an old one would have RenewDay
    // clear the lists again.
    PlayerData::Prefs().dailyMissionResetDate = GetResetDate(1);
    PlayerData::Prefs().dailyMissionProgress.clear();
    PlayerData::Prefs().dailyMissionCompleted.clear();
}

ProgressData PlayerGoals::GetDailyMissionProgress(int dailyNo) {
    const ProgressData* progress = FindProgress(dailyNo);
    return progress ? *progress : ProgressData();
}

void PlayerGoals::AddDailyMissionProgress(int dailyNo, int delta) {
    AddProgress(dailyNo, delta);
    // AllOthers is left out because it would otherwise add to its own count.
    if (dailyNo != DailyMissionData::AllOthers && IsDailyMissionReady(dailyNo)) ReportDailyMissionCompleted(dailyNo);
}

bool PlayerGoals::IsDailyMissionReady(int dailyNo) {
    const ProgressData* progress = FindProgress(dailyNo);
    const DailyMissionData* mission = global<GameDataHolder>().dailyMissions.Find(dailyNo);
    return progress && mission && !progress->claimed && progress->progress >= mission->targetQuantity;
}

void PlayerGoals::SetDailyMissionClaimed(int dailyNo) {
    ProgressData* progress = FindProgress(dailyNo);
    if (!progress) return;
    progress->claimed = true;
    global<Events>().onGoalsChanged.Raise();
}

void PlayerGoals::ReportDailyMissionCompleted(int missionNo) {
    auto& completed = PlayerData::Prefs().dailyMissionCompleted;
    // Progress past the target reports the mission again, as it is ready until claimed. Only the
    // first report may count.
    if (std::ranges::find(completed, missionNo) != completed.end()) return;
    AddProgress(DailyMissionData::AllOthers, 1);
    completed.push_back(missionNo);
}

int PlayerGoals::GetAchievementProgress(const std::string& key) { return GetBounty(key).progress; }
bool PlayerGoals::IsAchievementMaxed(const std::string& key) { return GetBounty(key).maxed; }
int PlayerGoals::GetAchievementLevel(const std::string& key) { return GetBounty(key).level; }

// A bounty without saved state is judged by the default values, against what that level requires.
bool PlayerGoals::IsReadyToClaim(const std::string& key) {
    const AchievementState state = GetBounty(key);
    const AchievementData* bounty = global<GameDataHolder>().achievements.Find(key);
    return bounty && !state.maxed && state.progress >= bounty->GetRequiredAmount(state.level);
}

void PlayerGoals::AddBountyProgress(const std::string& key, int delta) {
    SetBountyProgress(key, GlobalHelper::Sum(GetAchievementProgress(key), delta));
}

void PlayerGoals::SetBountyProgress(const std::string& key, int value) {
    PlayerData::Prefs().bountiesData[key].progress = value;
    global<Events>().onGoalsChanged.Raise();
}

void PlayerGoals::SaveAchievmentClaim(const std::string& key) {
    Lesson::Tell(Happened::BountyClaimed);
    AchievementState& state = PlayerData::Prefs().bountiesData[key];
    const AchievementData* bounty = global<GameDataHolder>().achievements.Find(key);
    state.level = GlobalHelper::Sum(state.level, 1);
    // Compared after the step up, so a claim that brings level 3 of 3 sets maxed. Without content
    // the limit is 0, which ends the bounty.
    state.maxed = state.level >= (bounty ? bounty->GetMaxLevel() : 0);
    global<Events>().onGoalsChanged.Raise();
}

}
