#include "game/economy/EnergyManager.h"

#include "game/foundation/Global.h"
#include "game/player/PlayerData.h"

namespace game {

EnergyManager::EnergyManager()
    : EnergyRefill({"RefillStartTimePrefs", "EnergyRefillTime", &PlayerData::GetEnergy, &Global::MaximumEnergy,
                    &PlayerData::SetEnergy, []() -> Event<>& { return global<PlayerData>().onEnergyChanged; }}) {}

}
