/*
 * Tracks how far the player is on one map and turns that into mission ids. Story and boss numbers
 * start at 1 and name the next one to play, so they pass the map's count once all are done. Wanted
 * missions are drawn at random from a saved list of ids, which is refilled when nothing in it can
 * be used.
 */
#include "game/player/TierProgress.h"

#include "engine/core/Describe.h"
#include "game/content/GameDataHolder.h"
#include "game/content/WantedMission.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Lists.h"
#include "game/player/Lesson.h"

namespace game {

namespace {

bool IsWantedMission(int id) { return global<GameDataHolder>().wantedMissions.Has(id); }

}

TierProgress::TierProgress(int tier)
    : unlocked(tier == 1), tier(tier), tierBossMissionNo(1), tierStoryMissionNo(1), lastPlayedWantedMissionID(-1),
      wantedMissionID(-1), lastSelectedSurvivalDifficulty(Difficulty::Easy) {
    LoadPossibleWanted();
}

bool TierProgress::Locks(const Opening& opening) const {
    // Passing either mark opens it: with afterStory 3 and afterBoss 1, story number 4 is enough
    // even while the boss number is 1. Maps after the first lock nothing.
    return tier == 1 && tierStoryMissionNo <= opening.afterStory && tierBossMissionNo <= opening.afterBoss;
}

bool TierProgress::IsStoryCompleted() const { return tierStoryMissionNo > Constants::MISSIONS_PER_TIER; }
bool TierProgress::IsBossCompleted() const { return tierBossMissionNo > Constants::BOSSES_PER_TIER; }
// Ids run on across maps: if a map had 10 missions, number 3 on map 2 would be 13.
int TierProgress::GetMissionID() const { return tierStoryMissionNo + (tier - 1) * Constants::MISSIONS_PER_TIER; }
int TierProgress::GetBossID() const { return tierBossMissionNo + (tier - 1) * Constants::BOSSES_PER_TIER; }

int TierProgress::GetSurvivalID() const {
    return int(lastSelectedSurvivalDifficulty) + (tier - 1) * Constants::SURVIVALS_PER_TIER;
}

int TierProgress::GetWantedMissionID() {
    // Draws only when the held id isn't in the table, as with the initial -1; otherwise repeated
    // calls give the same mission.
    if (!IsWantedMission(wantedMissionID)) RandomNewWantedMission();
    return wantedMissionID;
}

MissionModes TierProgress::GetDefaultMode() const {
    // The lesson comes first, so it leads to the boss even on a locked map.
    if (global<Lesson>().leadsToBoss) return MissionModes::Boss;
    if (!unlocked) return MissionModes::None;
    if (!IsStoryCompleted()) return MissionModes::Mission;
    return IsBossCompleted() ? MissionModes::Wanted : MissionModes::Boss;
}

// Takes the number within the map, not the id from GetMissionID. Progress only rises: at 4, a 3 or
// 4 changes nothing and gives false.
bool TierProgress::TryAddMissionProgress(int missionID) {
    if (missionID <= tierStoryMissionNo) return false;
    tierStoryMissionNo = missionID;
    return true;
}

bool TierProgress::TryAddBossProgress(int bossID) {
    if (bossID <= tierBossMissionNo) return false;
    tierBossMissionNo = bossID;
    return true;
}

void TierProgress::LoadPossibleWanted() {
    wantedPossibleMissions.clear();
    for (int i = 1; i <= Constants::WANTED_MISSIONS_PER_TIER; ++i)
        wantedPossibleMissions.push_back((tier - 1) * Constants::WANTED_MISSIONS_PER_TIER + i);
}

void TierProgress::RandomNewWantedMission() {
    std::vector<int>& left = wantedPossibleMissions;
    std::erase_if(left, [this](int id) { return id == lastPlayedWantedMissionID || !IsWantedMission(id); });
    if (left.empty()) {
        LoadPossibleWanted();
        std::erase_if(left, [](int id) { return !IsWantedMission(id); });
        // After a refill the last mission is left out only if another remains, so a map with a
        // single one can repeat it.
        if (left.size() > 1) std::erase(left, lastPlayedWantedMissionID);
    }
    wantedMissionID = left.empty() ? -1 : PopRandom(left);  // the table may have none
    // Set at the draw, not after play, so the next draw already avoids this mission.
    lastPlayedWantedMissionID = wantedMissionID;
}

DESCRIBE(TierProgress) {
    FIELDS(unlocked, tier, tierBossMissionNo, tierStoryMissionNo, lastPlayedWantedMissionID, wantedMissionID,
           wantedPossibleMissions, survivalTimesPlayed, lastSelectedSurvivalDifficulty);
}

}
