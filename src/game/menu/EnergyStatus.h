// The energy in the top bar: how much there is, or, where there is none, how long the next point takes.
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
    float normalFontSize = 26, timerFontSize = 20;

    void SetCurrentEnergyType(EnergyType energyType);
    void RefreshEnergyVisibility();
    DESCRIBED(EnergyStatus)

protected:
    void Created() override;

private:
    int GetEnergy() const;
    void ShowTimeLeft(float seconds);

    EnergyType currentEnergy = EnergyType::Normal;
};

}
