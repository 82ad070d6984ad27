/*
 * Sets up EnergyRefill for extermination: the two names and the item id it works with.
 */
#include "game/modes/ExterminationEnergyManager.h"

#include "game/foundation/Constants.h"

namespace game {

ExterminationEnergyManager::ExterminationEnergyManager()
    : EnergyRefill(
          {"ExterminationRefillStartTimePrefs", "ExterminationEnergyRefillTime", Constants::EXTERMINATION_ENERGY_ID}) {}

}
