// The arrow that floats over a target when it enters play, blinks after a while and goes.
#pragma once

#include "engine/core/Curve.h"
#include "engine/core/Object.h"

namespace engine {
class SpriteRenderer;
}

namespace game {

using namespace engine;

class ArrowPointer : public Component {
public:
    void SetupArrow(const Ref<Object>& target);  // over which it stands
    void StartTimer();                           // for as long as the mission says
    void HideArrow();
    float GetDistanceToPlayer() const;

protected:
    void FixedStep() override;
    void Disabled() override;

private:
    enum class ArrowPhase { Hidden, Normal, Blinking };
    Sequence Oscilate();

    Ref<SpriteRenderer> arrow;  // the part that is seen
    Curve oscilateCurve;        // its way up and down
    float baseTime = 0, blinkTime = 0, timeElapsed = 0;
    ArrowPhase phase = ArrowPhase::Hidden;
    Run oscilateCoro;
    DESCRIBED(ArrowPointer)
};

}
