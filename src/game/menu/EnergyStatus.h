// The energy in the top bar: how much there is, and at none how long the next point takes.
#pragma once

#include "engine/canvas/Graphics.h"

namespace game {

using namespace engine;

class StringLabelTMP;

enum class EnergyType { Normal, Extermination };

class EnergyStatus : public Component {
public:
    Ref<Image> energyIcon;
    Ref<StringLabelTMP> energyTMP;
    Ref<StringLabelTMP> timeTMP;  // the time to the next point, while there is room for one

    void SetCurrentEnergyType(EnergyType energyType);
    void RefreshEnergyVisibility();
    DESCRIBED(EnergyStatus)

protected:
    void Created() override;

private:
    void ShowTimeLeft(float seconds);

    EnergyType currentEnergy = EnergyType::Normal;
};

}
