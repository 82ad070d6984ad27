// A mission drawn at random from the pool of its tier.
#pragma once

#include "game/content/BasicMission.h"

namespace game {

struct WantedMission : BasicMission {
    void LoadData(const TSVRow& row) {
        LoadBaseData(row, MissionModes::Wanted);
        spawns.LoadSingleTargets(row);
        spawns.LoadWaves(row, false, 1);
    }
};

}
