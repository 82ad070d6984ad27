#include "game/hunt/MissionSettings.h"

#include "game/hunt/MissionInitializer.h"

namespace game {

namespace {

const GameMissionData& Played() {
    static const GameMissionData none;
    const GameMissionData* mission = MissionInitializer::Mission();
    return mission ? *mission : none;
}

}

const SurvivalMission& MissionSettings::Survival() { return Played().survival; }
const ExterminationMission& MissionSettings::Extermination() { return Played().extermination; }

}
