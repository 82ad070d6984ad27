// How far the player has come on the map, and how he has fared. Tiers count from 1 to 5.
#pragma once

#include "engine/core/Global.h"

#include <deque>

namespace game {

using namespace engine;

struct TierProgress;

struct PlayerProgress {
    std::deque<bool> lastMissionsSuccessRate;  // of the last ten, the newest last: global<PlayerProgress>()

    static TierProgress& GetTierProgress(int tier);
    static void SetLatestTier(int tier);  // never lower
    static void TryUnlockTier(int tier);
    static void ResetTier(int tier);

    static int GetLastMissionsCompletedGlobal();  // the last story mission won; -1 before any
    static void AddMissionProgress(int tier, int missionID);
    static void AddLastBossUnlocked(int tier, int bossMissionNo);  // after the last one the next tier opens
    static int GetBossCompleted();                                 // how often one was beaten
    static void SetBossCompleted(int count);
    static void SurvivalPlayed(int tier);

    static void SaveLastMissionResult(bool isCompleted);
    static void LoadLastMissionResults();
    static float GetAccuracy();  // 0 to 1
};

}
