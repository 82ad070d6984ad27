// The day's board of each map's survivals. Maps count from 1, as their boards do.
#pragma once

#include <string>

namespace game {

struct TierProgress;

struct SurvivalLeaderboard {
    static constexpr int triesPerDay = 3;

    static std::string GetLeaderBoardName(int tier);
    static bool IsRewardToClaim();   // of any map
    static void ResetLeaderboard();  // a new day: tries and points begin anew
    static void ResetTries();
    static int GetSurvivalPoints(int index);  // the day's best, by map from 0
    static void SetSurvivalPoints(int index, int amount);
    static double GetSecondsLeft();                             // of the day
    static std::string GetTriesLeft(const TierProgress& tier);  // "2/3"
};

}
