// Starts the level of the selected mission from the menu.
#pragma once

#include "engine/core/Global.h"

namespace game {

using namespace engine;

struct MissionLaunch {
    static bool CheckEnergy();  // enough for the selected mission
    static void LoadMapLevel();
    static void ReturnEnergy();  // what the level cost, since it could not be played

    static bool StartWanted();  // the mission of the command line; false when none was asked for

    int wantedMission = 0;  // --mission
};

}
