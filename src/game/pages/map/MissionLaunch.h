// From a hunt that the menu shows to its level.
#pragma once

#include "engine/core/Global.h"

#include <memory>

namespace game {

using namespace engine;

struct GameMissionData;

struct MissionLaunch {
    // Asks first when the energy or the rifle will not do.
    static void Hunt(const std::shared_ptr<GameMissionData>& mission);
    static bool CheckEnergy(const GameMissionData& mission);
    // Only this selects what is played. A test doesn't bring the next advertisement nearer.
    static void LoadMapLevel(const std::shared_ptr<GameMissionData>& mission, bool isTest = false);

    static void StartFirst();   // a new player's hunt, with a rifle on loan
    static bool StartWanted();  // the mission of the command line; false when none was asked for

    int wantedMission = 0;  // --mission
};

}
