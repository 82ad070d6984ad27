// The small tutorials of a level, each told when the player first meets its subject. Time stands still meanwhile.
#pragma once

#include "game/content/MissionModes.h"

namespace game {

struct LevelTutorials {
    static void Begin(MissionModes mode);  // play has begun
    static void ScopeOpened();             // what is told at the top would hide what it shows
    static void LifeDetectionRanOut();
    static void End();  // with the level
};

}
