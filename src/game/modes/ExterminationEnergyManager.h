// What extermination levels cost. See EnergyRefill for its operations.
#pragma once

#include "game/economy/EnergyRefill.h"

namespace game {

struct ExterminationEnergyManager : EnergyRefill {
    ExterminationEnergyManager();
};

}
