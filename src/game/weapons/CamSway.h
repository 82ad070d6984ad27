// The slow wandering of a held gun.
#pragma once

#include "engine/core/Component.h"
#include "game/foundation/TimeManager.h"

namespace game {

// Holds the settings of the sway and its present offset, which FPSController reads. While enabled
// it follows the Global timeline through speedMult, so stopping that timeline freezes the offset
// where it is.
class CamSway : public Component, public ITime {
public:
    float swaySpeed = 0;          // 0: it stands still
    float baseSwayAmount = 0.5f;  // degrees
    // An offset from the middle, not a step since the last frame.
    Vec2 noise;

    void StopTime(Timelines) override { speedMult = 0; }
    void StartTime(Timelines, float scale) override { speedMult = scale; }
    void SetTime(Timelines, float scale) override { speedMult = scale; }

protected:
    void Enabled() override { TimeManager::RegisterItem(Timelines::Global, *this, true); }
    void Disabled() override { TimeManager::UnregisterItem(Timelines::Global, *this); }
    void Frame() override;

private:
    float time = 0, speedMult = 1;
    DESCRIBED(CamSway)
};

}
