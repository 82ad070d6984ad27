// A daily hunt: a mission of another mode, played with a premium rifle that is then offered at a discount.
#pragma once

#include "game/content/MissionModes.h"
#include "game/content/TSVData.h"

namespace game {

struct DailyHunting {
    int id = 0;
    int gunID = 0;
    int missionID = 0;
    MissionModes type = MissionModes::Mission;  // of that mission
    int targetsToKill = -1, timeForKill = -1;   // -1: those of the mission
    int rewardID = 0, rewardQuant = 0;
    int winXP = 0, loseXP = 0;
    int gunDiscount = 0;  // percent
    int energyCost = 0;   // it is free

    void LoadData(const TSVRow& row);
};

}
