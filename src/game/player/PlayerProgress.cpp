/*
 * Records how far each tier has been played and how recent missions ended. Tier records belong to
 * the saved state, while the last results and a count of beaten bosses stand in the settings.
 * Beating the last boss of a tier leads from AddLastBossUnlocked through TryUnlockTier to
 * SetLatestTier. The results have to be loaded before the first one is saved, since saving writes
 * the whole list from memory over the stored one.
 */
#include "game/player/PlayerProgress.h"

#include "engine/core/Settings.h"
#include "game/foundation/Constants.h"
#include "game/foundation/ObjectStream.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

constexpr int resultsKept = 10;
constexpr std::string_view resultsKey = "LastMissionsSuccessRate";

// A ring: head is the place of the oldest result, tail the place for the next one, and count tells
// how many places are filled.
struct LimitedConcurrentQueue {  // as the settings hold the results
    int Size = resultsKept, head = 0, tail = 0, count = 0, version = 0;
    std::array<bool, resultsKept> items{};

    static constexpr std::string_view streamName = "LimitedConcurrentQueue";
    template<class Visit> void EachMember(Visit visit) {
        visit("Size", Size);
        visit("_array", items);
        visit("_head", head);
        visit("_tail", tail);
        visit("_size", count);
        visit("_version", version);
    }
};

}

// With five tiers, a request for 7 counts as 5, and one for 2 changes nothing once tier 3 was
// reached.
void PlayerProgress::SetLatestTier(int tier) {
    PrefsContainer& prefs = PlayerData::Prefs();
    prefs.latestTier = std::max(prefs.latestTier, std::clamp(tier, 1, Constants::TIERS_COUNT));
}

// Tier 1 stands at index 0. A tier outside the range throws: for 0 the index wraps round to a huge
// number, which at() refuses.
TierProgress& PlayerProgress::GetTierProgress(int tier) {
    return PlayerData::Prefs().tierProgress.at(std::size_t(tier) - 1);
}

// The tier's story number is that of the next mission, so above 1 means that one was won there.
// The search goes from the highest tier down, and the first such tier gives the answer.
int PlayerProgress::GetLastMissionsCompletedGlobal() {
    if (!global<Lesson>().hasHunted) return -1;
    for (int tier = Constants::TIERS_COUNT; tier > 0; --tier)
        if (GetTierProgress(tier).tierStoryMissionNo > 1) return GetTierProgress(tier).GetMissionID() - 1;
    return -1;
}

void PlayerProgress::AddMissionProgress(int tier, int missionID) {
    GetTierProgress(tier).TryAddMissionProgress(missionID);
}

// Goes on only when the boss brought new progress and completed the tier, so beating an earlier
// boss again opens nothing. After the last tier there is none to unlock, but the lesson is still
// told.
void PlayerProgress::AddLastBossUnlocked(int tier, int bossMissionNo) {
    if (!GetTierProgress(tier).TryAddBossProgress(bossMissionNo) || !GetTierProgress(tier).IsBossCompleted()) return;
    TryUnlockTier(tier + 1);
    Lesson::Tell(Happened::MapOpened);
}

void PlayerProgress::TryUnlockTier(int tier) {
    if (tier > Constants::TIERS_COUNT) return;
    GetTierProgress(tier).unlocked = true;
    SetLatestTier(tier);
}

void PlayerProgress::SurvivalPlayed(int tier) {
    ++GetTierProgress(tier).survivalTimesPlayed;
    PlayerPrefsController::ForceSavePrefs();
}

void PlayerProgress::ResetTier(int tier) { GetTierProgress(tier) = TierProgress(tier); }

void PlayerProgress::SaveLastMissionResult(bool isCompleted) {
    auto& results = global<PlayerProgress>().lastMissionsSuccessRate;
    results.push_back(isCompleted);
    if (int(results.size()) > resultsKept) results.pop_front();
    LimitedConcurrentQueue kept;
    std::ranges::copy(results, kept.items.begin());
    kept.count = int(results.size());
    // The list is always written from place 0, so head stays 0. Three results give a tail of 3;
    // ten fill the ring and the tail is back at 0.
    kept.tail = kept.count % resultsKept;
    global<Settings>().SetText(resultsKey, ObjectStream::ObjectToStr(kept));
}

// Replaces what is in memory, oldest result first. A text that is no ring is taken as a row of 0
// and 1, one for each mission; anything else leaves the list empty.
void PlayerProgress::LoadLastMissionResults() {
    const std::string text = global<Settings>().GetText(resultsKey);
    auto& results = global<PlayerProgress>().lastMissionsSuccessRate;
    results.clear();
    if (const auto kept = ObjectStream::StrToObject<LimitedConcurrentQueue>(text))
        for (int i = 0; i < std::min(kept->count, resultsKept); ++i)
            results.push_back(kept->items[(unsigned(kept->head) + unsigned(i)) % resultsKept]);
    else if (text.find_first_not_of("01") == text.npos)  // of an earlier version
        for (const char result : text.substr(0, resultsKept)) results.push_back(result == '1');
}

float PlayerProgress::GetAccuracy() {
    const PrefsContainer& prefs = PlayerData::Prefs();
    return prefs.totalShots > 0 ? float(prefs.shotsInTarget) / float(prefs.totalShots) : 0;
}

// The progress comes along to another device, the settings don't.
int PlayerProgress::GetBossCompleted() {
    // Each tier's boss number is that of the next boss, so 3 stands for two beaten. The sum is a
    // lower bound for when the settings hold less.
    int won = 0;
    for (const TierProgress& tier : PlayerData::Prefs().tierProgress) won += std::max(tier.tierBossMissionNo - 1, 0);
    return std::max(global<Settings>().GetInt("bossCompleted"), won);
}
void PlayerProgress::SetBossCompleted(int count) {
    global<Settings>().SetInt("bossCompleted", count);
    // Both reach the disk together: a stop in between would count a boss twice.
    PlayerPrefsController::ForceSavePrefs();
}

}
