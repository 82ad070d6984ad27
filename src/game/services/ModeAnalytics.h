// What is reported of each level: its start, its end, and how often the player has tried. The counters stand in the
// saved state, so that they survive between levels and sessions.
#pragma once

#include "game/content/MissionModes.h"

namespace game {

struct GameMissionData;

struct ModeAnalytics {
    static void SendFirstExtermination();                   // once ever, when the player orders one
    static void SendGameStart(MissionModes mode);           // of any level, from the menu
    static void SendStart(const GameMissionData& mission);  // a level begins to load: also counts the attempt
    static void SendEnd(const GameMissionData& mission);    // its result stands in GameStatusHolder
    static void SendPoints(MissionModes mode, int gained, int wavesCompleted);  // of a survival or extermination
    static void KeepExtermination();  // how far the player has come this week, for next week's report
    static void SendDailyReset();     // on a new day: yesterday's wanted and daily hunts
    static void CountTutorialRestart(const GameMissionData& mission);
    static void ShootEvent();  // of the player's rifle

    // The gold of a story or boss level has been paid: the next one reports it as that of the stage before.
    static void ResetVariables(MissionModes mode, int softAmount);
};

}
