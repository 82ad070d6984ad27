// What levels cost. See EnergyRefill for its operations: global<EnergyManager>().GetTimeLeft().
#pragma once

#include "game/economy/EnergyRefill.h"

namespace game {

struct EnergyManager : EnergyRefill {
    EnergyManager();
};

}
