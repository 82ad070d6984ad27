// How far the player has come: map tiers, daily missions, bounties and results.
#include "engine/core/Settings.h"
#include "game/backend/PlayFabConnection.h"
#include "game/content/AchievementData.h"
#include "game/content/DailyMissionData.h"
#include "game/content/GameDataHolder.h"
#include "game/foundation/Constants.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/ObjectStream.h"
#include "game/level/GameMissionData.h"
#include "game/modes/ExterminationLeaderboard.h"
#include "game/modes/SurvivalLeaderboard.h"
#include "game/player/Lesson.h"
#include "game/player/Period.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

// Also the size of the stored array, so the list of results must not grow past it before it is
// copied there.
constexpr int resultsKept = 10;
constexpr std::string_view resultsKey = "LastMissionsSuccessRate";

// A ring: head is the index of the oldest result, tail the one to be written next, count how many
// are filled.
struct LimitedConcurrentQueue {  // as the settings hold the results
    int Size = resultsKept, head = 0, tail = 0, count = 0, version = 0;
    std::array<bool, resultsKept> items{};

    static constexpr std::string_view streamName = "LimitedConcurrentQueue";
    template<class Visit> void EachMember(Visit visit) {
        // The names passed here differ from the members' own and go with them into the stored
        // form, so they should stay as they are when a member is renamed.
        visit("Size", Size);
        visit("_array", items);
        visit("_head", head);
        visit("_tail", tail);
        visit("_size", count);
        visit("_version", version);
    }
};

// The pointer leads into the saved list, so adding an entry or clearing the list may make it
// invalid. Null until the mission has its first progress.
ProgressData* FindProgress(int dailyNo) {
    auto& progress = PlayerData::Prefs().dailyMissionProgress;
    const auto found = std::ranges::find(progress, dailyNo, &ProgressData::id);
    return found == progress.end() ? nullptr : &*found;
}

// The first progress creates the entry. A claimed one stays frozen until the daily reset clears
// the list.
void AddProgress(int dailyNo, int delta) {
    if (ProgressData* progress = FindProgress(dailyNo)) {
        if (!progress->claimed) progress->progress = GlobalHelper::Sum(progress->progress, delta);
    } else {
        PlayerData::Prefs().dailyMissionProgress.push_back({dailyNo, delta});
    }
}

}

void PlayerData::SetLatestTier(int tier) {
    PrefsContainer& prefs = Prefs();
    // Only ever moves up: with 3 saved, a call with 2 leaves 3. The clamp keeps a number outside
    // the map out of the save.
    prefs.latestTier = std::max(prefs.latestTier, std::clamp(tier, 1, Constants::TIERS_COUNT));
}

// Tiers count from 1. A tier of 0 wraps to a huge index, so at() throws for it as it does for one
// past the end.
TierProgress& PlayerData::GetTierProgress(int tier) { return Prefs().tierProgress.at(std::size_t(tier) - 1); }

// Goes from the highest tier down and stops at the first whose story number is above 1, which
// means that one was completed there. The mission before the current one is the answer; -1 stands
// for none.
int PlayerData::GetLastMissionsCompletedGlobal() {
    if (!global<Lesson>().hasHunted) return -1;
    for (int tier = Constants::TIERS_COUNT; tier > 0; --tier)
        if (GetTierProgress(tier).tierStoryMissionNo > 1) return GetTierProgress(tier).GetMissionID() - 1;
    return -1;
}

void PlayerData::AddMissionProgress(int tier, int missionID) { GetTierProgress(tier).TryAddMissionProgress(missionID); }

void PlayerData::AddLastBossUnlocked(int tier, int bossMissionNo) {
    // A boss mission that the tier doesn't accept ends the call, so a repeat that is turned down
    // opens nothing.
    if (!GetTierProgress(tier).TryAddBossProgress(bossMissionNo)) return;
    if (GetTierProgress(tier).IsBossCompleted()) {
        TryUnlockTier(tier + 1);
        Lesson::Tell(Happened::MapOpened);
    }
}

void PlayerData::TryUnlockTier(int tier) {
    // After the last tier the caller asks for one that doesn't exist; without this return
    // GetTierProgress would throw.
    if (tier > Constants::TIERS_COUNT) return;
    GetTierProgress(tier).unlocked = true;
    SetLatestTier(tier);
}

void PlayerData::SurvivalPlayed(int tier) {
    ++GetTierProgress(tier).survivalTimesPlayed;
    PlayerPrefsController::ForceSavePrefs();
}

void PlayerData::ResetTier(int tier) { GetTierProgress(tier) = TierProgress(tier); }

void PlayerData::ResetSurvival() {
    for (TierProgress& tier : Prefs().tierProgress) tier.survivalTimesPlayed = 0;
    Prefs().survivalResetTime = PlayFabConnection::GetResetDate(1);
}

void PlayerData::ResetDailyMission() {
    // IsOver leaves the old date in place when it returns true, so the reset has to move it on.
    // Otherwise the next RenewDay would clear the progress again.
    Prefs().dailyMissionResetDate = PlayFabConnection::GetResetDate(1);
    Prefs().dailyMissionProgress.clear();
    Prefs().dailyMissionCompleted.clear();
}

// Each period has its own date and is judged alone, so one may start anew while another waits. The
// listeners are told last, when the resets are done.
void PlayerData::RenewDay() {
    PrefsContainer& prefs = Prefs();
    const Date next = PlayFabConnection::GetResetDate(1);
    const bool hasNewMissions = IsOver("DailyMissions", prefs.dailyMissionResetDate, next);
    if (hasNewMissions) ResetDailyMission();
    if (IsOver("Survival", prefs.survivalResetTime, next)) SurvivalLeaderboard::ResetLeaderboard();
    ExterminationLeaderboard::RenewWeek();
    if (IsOver("DailyHunt", prefs.dailyHuntResetDate, next)) {
        // The hunt has no reset method of its own, so its date is moved on here.
        prefs.dailyHuntResetDate = next;
        prefs.dailyHuntCompleted = false;
    }
    if (hasNewMissions) global<PeriodEvents>().onNewDay.Raise();
}

ProgressData PlayerData::GetDailyMissionProgress(int dailyNo) {
    const ProgressData* progress = FindProgress(dailyNo);
    return progress ? *progress : ProgressData();
}

void PlayerData::AddDailyMissionProgress(int dailyNo, int delta) {
    AddProgress(dailyNo, delta);
    // AllOthers counts the other missions completed. Reporting it as well would make it count
    // itself.
    if (dailyNo != DailyMissionData::AllOthers && IsDailyMissionReady(dailyNo)) ReportDailyMissionCompleted(dailyNo);
}

// Reaching the target is enough: 5 of 5 is ready. Without an entry, without content or once
// claimed it isn't.
bool PlayerData::IsDailyMissionReady(int dailyNo) {
    const ProgressData* progress = FindProgress(dailyNo);
    const DailyMissionData* mission = global<GameDataHolder>().dailyMissions.Find(dailyNo);
    return progress && mission && !progress->claimed && progress->progress >= mission->targetQuantity;
}

void PlayerData::SetDailyMissionClaimed(int dailyNo) {
    ProgressData* progress = FindProgress(dailyNo);
    if (!progress) return;
    progress->claimed = true;
    global<PlayerData>().onGoalsChanged.Raise();
}

void PlayerData::ReportDailyMissionCompleted(int missionNo) {
    auto& completed = Prefs().dailyMissionCompleted;
    // A mission stays ready until it is claimed, and further progress reports it again; this list
    // lets it count for AllOthers just once.
    if (std::ranges::find(completed, missionNo) != completed.end()) return;
    AddProgress(DailyMissionData::AllOthers, 1);
    completed.push_back(missionNo);
}

int PlayerData::GetDailyHuntUnlockSecondsLeft() {
    return GlobalHelper::GetSecondsUntil(std::optional(Prefs().dailyHuntResetDate));
}

void PlayerData::SetCurrentDailyHuntingMission(int id) {
    Prefs().currentDailyHuntingMission = id;
    Prefs().lastDailyHuntDate = PlayFabConnection::ServerTime();
}

int PlayerData::GetAchievementProgress(const std::string& key) {
    const AchievementState* state = Prefs().bountiesData.Find(key);
    return state ? state->progress : 0;
}

bool PlayerData::IsAchievementMaxed(const std::string& key) {
    const AchievementState* state = Prefs().bountiesData.Find(key);
    return state && state->maxed;
}

int PlayerData::GetAchievementLevel(const std::string& key) {
    const AchievementState* state = Prefs().bountiesData.Find(key);
    return state ? state->level : 0;
}

// A bounty without saved state is not ready, whatever its first level requires.
bool PlayerData::IsReadyToClaim(const std::string& key) {
    const AchievementState* state = Prefs().bountiesData.Find(key);
    const AchievementData* bounty = global<GameDataHolder>().achievements.Find(key);
    return state && bounty && !state->maxed && state->progress >= bounty->GetRequiredAmount(state->level);
}

void PlayerData::AddBountyProgress(const std::string& key, int delta) {
    SetBountyProgress(key, GlobalHelper::Sum(GetAchievementProgress(key), delta));
}

void PlayerData::SetBountyProgress(const std::string& key, int value) {
    Prefs().bountiesData[key].progress = value;
    global<PlayerData>().onGoalsChanged.Raise();
}

void PlayerData::SaveAchievmentClaim(const std::string& key) {
    Lesson::Tell(Happened::BountyClaimed);
    AchievementState* state = Prefs().bountiesData.Find(key);
    if (!state) return;
    const AchievementData* bounty = global<GameDataHolder>().achievements.Find(key);
    // The level rises before it is compared: from 2 to 3 with a highest level of 3 sets maxed. A
    // bounty no longer in the content has a limit of 0 and so is maxed at once.
    state->maxed = ++state->level >= (bounty ? bounty->GetMaxLevel() : 0);
    global<PlayerData>().onGoalsChanged.Raise();
}

void PlayerData::SaveLastMissionResult(bool isCompleted) {
    auto& results = global<PlayerData>().lastMissionsSuccessRate;
    results.push_back(isCompleted);
    // One result comes in and at most one goes out, which holds the limit because loading keeps to
    // it too.
    if (int(results.size()) > resultsKept) results.pop_front();
    LimitedConcurrentQueue kept;
    std::ranges::copy(results, kept.items.begin());
    kept.count = int(results.size());
    // The results are written from index 0, so head stays 0. Seven results put tail at 7; ten fill
    // the ring and bring it back to 0.
    kept.tail = kept.count % resultsKept;
    global<Settings>().SetText(resultsKey, ObjectStream::ObjectToStr(kept));
}

void PlayerData::LoadLastMissionResults() {
    const std::string text = global<Settings>().GetText(resultsKey);
    auto& results = global<PlayerData>().lastMissionsSuccessRate;
    results.clear();
    // Reads from head around the end: head 8 with a count of 4 takes the items 8, 9, 0 and 1. The
    // limit on count and the unsigned remainder keep a damaged save inside the array. Text in
    // neither form leaves the list empty.
    if (const auto kept = ObjectStream::StrToObject<LimitedConcurrentQueue>(text))
        for (int i = 0; i < std::min(kept->count, resultsKept); ++i)
            results.push_back(kept->items[(unsigned(kept->head) + unsigned(i)) % resultsKept]);
    else if (text.find_first_not_of("01") == text.npos)  // of an earlier version
        for (const char result : text.substr(0, resultsKept)) results.push_back(result == '1');
}

float PlayerData::GetAccuracy() {
    const PrefsContainer& prefs = Prefs();
    // 30 hits in 40 shots give 0.75. Before the first shot it is 0, which avoids a division by
    // zero.
    return prefs.totalShots > 0 ? float(prefs.shotsInTarget) / float(prefs.totalShots) : 0;
}

// The progress comes along to another device, the settings don't.
int PlayerData::GetBossCompleted() {
    int won = 0;
    // The number is that of the next boss mission, so 1 means none won: tiers at 3, 2 and 1 add 2
    // + 1 + 0 = 3. The larger of this sum and the setting counts.
    for (const TierProgress& tier : Prefs().tierProgress) won += std::max(tier.tierBossMissionNo - 1, 0);
    return std::max(global<Settings>().GetInt("bossCompleted"), won);
}
void PlayerData::SetBossCompleted(int count) {
    global<Settings>().SetInt("bossCompleted", count);
    // Both reach the disk together: a stop in between would count a boss twice.
    PlayerPrefsController::ForceSavePrefs();
}

}
