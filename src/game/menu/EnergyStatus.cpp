/*
 * Keeps an icon and a label in step with one of two kinds of energy. Created listens to the
 * amounts of both kinds, to their refill timers and to the language; apart from the timers, these
 * events lead to RefreshEnergyVisibility, which reads everything anew. The label has two states,
 * each with its own font size: the amount against the most there can be, or at zero the time left.
 */
#include "game/menu/EnergyStatus.h"

#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/EnergyManager.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/modes/ExterminationEnergyManager.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/ui/ItemLook.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

DESCRIBE(EnergyStatus, Component) {
    FIELDS(energyIcon, energyTMP, normalFontSize, timerFontSize);
    OPERATIONS(RefreshEnergyVisibility);
}

namespace {

EnergyRefill& Manager(EnergyType kind) {
    if (kind == EnergyType::Normal) return global<EnergyManager>();
    return global<ExterminationEnergyManager>();
}

}

void EnergyStatus::Created() {
    PlayerItems::Changed(Constants::ENERGY_ID).Add(this, &EnergyStatus::RefreshEnergyVisibility);
    PlayerItems::Changed(Constants::EXTERMINATION_ENERGY_ID).Add(this, &EnergyStatus::RefreshEnergyVisibility);
    for (const EnergyType kind : {EnergyType::Normal, EnergyType::Extermination})
        Manager(kind).onTimeChange.Add(this, [this, kind](float seconds) {
            // Both timers are heard whichever kind is shown, so times of the other kind, or those
            // that come while there is still energy, must be dropped here.
            if (kind == currentEnergy && GetEnergy() == 0) ShowTimeLeft(seconds);
        });
    global<LangChangeHandler>().onRefresh.Add(this, &EnergyStatus::RefreshEnergyVisibility);
    // The events tell of changes only, so the first state is set by hand.
    RefreshEnergyVisibility();
}

void EnergyStatus::SetCurrentEnergyType(EnergyType energyType) {
    currentEnergy = energyType;
    RefreshEnergyVisibility();
}

int EnergyStatus::GetEnergy() const {
    return currentEnergy == EnergyType::Normal ? PlayerItems::Get(Constants::ENERGY_ID)
                                               : PlayerItems::Get(Constants::EXTERMINATION_ENERGY_ID);
}

void EnergyStatus::RefreshEnergyVisibility() {
    const bool isNormal = currentEnergy == EnergyType::Normal;
    const int most = isNormal ? PlayerItems::GetMost(Constants::ENERGY_ID)
                              : PlayerItems::GetMost(Constants::EXTERMINATION_ENERGY_ID);
    const int item = isNormal ? Constants::ENERGY_ID : Constants::EXTERMINATION_ENERGY_ID;
    if (energyIcon) energyIcon->SetSprite(ItemIcon(item));
    if (!energyTMP) return;
    energyTMP->SetColor(NamedColour(isNormal ? "text" : "extermination"));
    // Shows the time at once instead of waiting for the timer's next report. The return keeps the
    // amount from replacing it.
    if (GetEnergy() == 0) return ShowTimeLeft(Manager(currentEnergy).GetTimeLeft());
    energyTMP->RefreshText(ToProgress(GetEnergy(), most));
    energyTMP->SetFontSize(normalFontSize);
}

void EnergyStatus::ShowTimeLeft(float seconds) {
    if (!energyTMP) return;
    energyTMP->RefreshText(FormatTime(seconds));
    energyTMP->SetFontSize(timerFontSize);
}

}
