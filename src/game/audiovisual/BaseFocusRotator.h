// Turns a model about the vertical axis: slowly by itself, faster when it is pushed. Each time it is shown it begins with
// its front. When a part of it is looked at, it comes back there.
#pragma once

#include "engine/core/Component.h"

namespace game {

using namespace engine;

class BaseFocusRotator : public Component {
public:
    bool autoRotate = true;
    bool restsAtParts = true;  // while one is looked at it stands still, and nobody can turn it
    float speed = 1;           // degrees a second, by itself
    float dragMod = 0.1f;      // of force for each unit of a drag
    float slowDownMod = 5;     // of force a second

    void StartRotation();
    void StopRotation() { enableRotation = false; }
    void RotateToInitPos();
    void CancelRotationToInit();

    void TouchDragStarted();
    void TouchDrag(float units);  // to the right
    void TouchDragEnded() { dragged = false; }
    DESCRIBED(BaseFocusRotator)

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Frame() override;

private:
    Sequence RotateToInitPosC();

    bool enableRotation = false;  // by itself
    bool dragged = false;
    float currentSpeed = 0;  // degrees a second
    float force = 0;         // degrees in a sixtieth of a second
    Quat initRotation;
};

}
