#include "game/modes/ExterminationEnergyManager.h"

#include "game/foundation/Global.h"
#include "game/player/PlayerData.h"

namespace game {

ExterminationEnergyManager::ExterminationEnergyManager()
    : EnergyRefill({"ExterminationRefillStartTimePrefs", "ExterminationEnergyRefillTime",
                    &PlayerData::GetExterminationEnergy, &Global::MaximumExterminationEnergy,
                    &PlayerData::SetExterminationEnergy,
                    []() -> Event<>& { return global<PlayerData>().onExterminationEnergyChanged; }}) {}

}
