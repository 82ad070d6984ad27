/*
 * Shows one of two energies as icon, amount and maximum. A change of either energy or of the
 * chosen type leads to RefreshEnergyVisibility, which redraws everything but the seconds; those
 * come from the caller of ShowTimeLeft.
 */
#include "game/ui/EnergyStatus.h"

#include "engine/core/Describe.h"
#include "game/foundation/Global.h"
#include "game/foundation/GlobalHelper.h"
#include "game/player/PlayerData.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

DESCRIBE(EnergyStatus, Component) {
    FIELDS(energyIcon, energyTMP, timeTMP);
    OPERATIONS(RefreshEnergyVisibility);
}

void EnergyStatus::Created() {
    PlayerData& player = global<PlayerData>();
    // Both events are needed, since the chosen type can change later.
    player.onEnergyChanged.Add(this, &EnergyStatus::RefreshEnergyVisibility);
    player.onExterminationEnergyChanged.Add(this, &EnergyStatus::RefreshEnergyVisibility);
    // The events tell of changes only, so the first values are drawn here.
    RefreshEnergyVisibility();
}

void EnergyStatus::SetCurrentEnergyType(EnergyType energyType) {
    currentEnergy = energyType;
    RefreshEnergyVisibility();
}

void EnergyStatus::RefreshEnergyVisibility() {
    const bool isNormal = currentEnergy == EnergyType::Normal;
    const int energy = isNormal ? PlayerData::GetEnergy() : PlayerData::GetExterminationEnergy();
    const int most = isNormal ? Global::MaximumEnergy() : Global::MaximumExterminationEnergy();
    if (energyIcon) energyIcon->SetSprite(Resource<Sprite>(isNormal ? "icons/energy" : "icons/energy-extermination"));
    if (energyTMP) energyTMP->RefreshText(std::to_string(energy) + "/" + std::to_string(most));
    // At 4/5 the time is visible, at 5/5 or above it is hidden.
    if (timeTMP) timeTMP->Owner().SetActive(energy < most);
}

void EnergyStatus::ShowTimeLeft(float seconds) {
    if (timeTMP) timeTMP->RefreshText(GlobalHelper::FormatSeconds(std::max(seconds, 0.0f)));
}

}
