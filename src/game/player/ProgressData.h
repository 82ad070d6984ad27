// What the player has done today for one daily mission.
#pragma once

#include "engine/core/Type.h"

namespace game {

struct ProgressData {
    int id = 0;  // of the mission
    int progress = 0;
    bool claimed = false;
    DESCRIBED(ProgressData)
};

}
