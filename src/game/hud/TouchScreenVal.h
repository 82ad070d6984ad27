// All touches of a level. A finger that comes down on a button belongs to that button until it lifts; one other finger
// aims. A thumb that still rests where it tapped leaves the aim to the next finger on the open screen.
#pragma once

#include "engine/input/Input.h"
#include "game/Precompiled.h"

namespace game {

class AbstractButton;

class TouchScreenVal {
public:
    // Once a frame. How far the aiming finger asks to turn the view, in tenths of an inch; up is positive.
    Vec2 OnDragDirection();

private:
    void Press(const Finger& finger);

    struct Held {
        int finger;
        Ref<AbstractButton> button;
    };
    static constexpr int none = -100;
    std::vector<Held> buttons;
    int rotationFingerId = none;
    bool restsOnButton = false;  // the aiming finger came down on one
    Vec2 controllerPositionNext, controllerPositionTemp;
};

}
