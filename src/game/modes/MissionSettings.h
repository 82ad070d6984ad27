// What the survival or extermination mission being played gives for each hit.
#pragma once

#include "game/modes/ExterminationMission.h"
#include "game/modes/SurvivalMission.h"

namespace game {

struct MissionSettings {
    SurvivalMission survival;
    ExterminationMission extermination;
};

}
