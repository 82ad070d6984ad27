// What a level hands to the menu that follows it: global<TemporaryData>().
#pragma once

#include "engine/core/Global.h"
#include "game/content/MissionModes.h"

namespace game {

using namespace engine;

struct TemporaryData {
    bool levelUp = false;          // the player has reached a new level
    bool hasWatchedVideo = false;  // which has doubled what the level paid
    MissionModes lastPlayedMission = MissionModes::None;

    static void ResetIngameLoad() { global<TemporaryData>().levelUp = global<TemporaryData>().hasWatchedVideo = false; }
    static void ResetMenuLoad() { global<TemporaryData>().lastPlayedMission = MissionModes::None; }
};

}
