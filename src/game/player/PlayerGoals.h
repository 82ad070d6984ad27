// What the player is set to do: the day's missions, by their numbers, and bounties, by their keys.
#pragma once

#include "engine/core/Event.h"
#include "game/player/ProgressData.h"

#include <string>

namespace game {

using namespace engine;

struct PlayerGoals {
    static void ResetDailyMission();
    static ProgressData GetDailyMissionProgress(int dailyNo);
    static void AddDailyMissionProgress(int dailyNo, int delta);
    static bool IsDailyMissionReady(int dailyNo);  // to be claimed
    static void SetDailyMissionClaimed(int dailyNo);
    static void ReportDailyMissionCompleted(int missionNo);

    static int GetAchievementProgress(const std::string& key);
    static bool IsAchievementMaxed(const std::string& key);
    static int GetAchievementLevel(const std::string& key);
    static bool IsReadyToClaim(const std::string& key);
    static void AddBountyProgress(const std::string& key, int delta);
    static void SetBountyProgress(const std::string& key, int value);
    static void SaveAchievmentClaim(const std::string& key);

    struct Events {
        Event<> onGoalsChanged;  // an achievement has progress, or a goal's reward was claimed
    };
};

}
