// Kills of a survival that follow each other quickly make a streak, which earns points of its own.
#pragma once

#include "game/content/MissionModes.h"

namespace engine {
class Label;
}

namespace game {

class BaseSlider;

class SurvivalCombo : public Component {
public:
    void Init(MissionModes mode);  // only where points are paid
    void EnemyKilled();
    void ResetCombo();
    DESCRIBED(SurvivalCombo)

protected:
    void Created() override;
    void Frame() override;

private:
    void RefreshUI();
    Sequence Jump();

    Ref<Object> panel;
    Ref<Label> comboTMP;
    Ref<BaseSlider> comboProgress;  // what is left of the time
    int currentCombo = 0;
    float timer = 0;
};

}
