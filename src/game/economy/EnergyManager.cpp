/*
 * Sets up the refill of energy with its keys and item.
 */
#include "game/economy/EnergyManager.h"

#include "game/foundation/Constants.h"

namespace game {

EnergyManager::EnergyManager() : EnergyRefill({"RefillStartTimePrefs", "EnergyRefillTime", Constants::ENERGY_ID}) {}

}
