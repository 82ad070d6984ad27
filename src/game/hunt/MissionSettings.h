// What the mission being played gives for each hit. All 0 where it is of another mode, and outside of levels.
#pragma once

namespace game {

struct ExterminationMission;
struct SurvivalMission;

struct MissionSettings {
    static const SurvivalMission& Survival();
    static const ExterminationMission& Extermination();
};

}
