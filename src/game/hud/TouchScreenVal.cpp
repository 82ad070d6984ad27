/*
 * Shares the touches of a frame between buttons and the aim. Press decides on coming down who gets
 * a finger; OnDragDirection then passes its moves to the held button or adds them to the turn of
 * the view, and frees it when it lifts.
 */
#include "game/hud/TouchScreenVal.h"

#include "game/hud/AbstractButton.h"

#include "engine/canvas/Touching.h"
#include "engine/program/Device.h"

namespace game {

Vec2 TouchScreenVal::OnDragDirection() {
    Vec2 sum;
    for (const Finger& finger : global<Input>().fingers) {
        const auto held = std::ranges::find(buttons, finger.id, &Held::finger);
        switch (finger.phase) {
        case Finger::Began: Press(finger); break;
        case Finger::Moved:
        case Finger::Still:
            if (finger.id == rotationFingerId) {
                // Half of the way that is left in each frame, so that the view follows smoothly.
                controllerPositionNext = finger.at;
                // A jump of 40 pixels gives 20, then 10, then 5, which is why a finger that lies
                // still is handled too.
                const Vec2 way = (controllerPositionNext - controllerPositionTemp) * 0.5f;
                controllerPositionTemp = controllerPositionTemp + way;
                sum = sum + way;
            } else if (held != buttons.end() && held->button && finger.phase == Finger::Moved) {
                const bool wantsWay = held->button->holding == AbstractButton::Holding::Movement;
                held->button->OnTouchDrag(wantsWay ? finger.moved : finger.at);
            }
            break;
        case Finger::Ended:
        case Finger::Cancelled:
            if (finger.id == rotationFingerId) rotationFingerId = none;
            if (held == buttons.end()) break;
            const Ref<AbstractButton> button = held->button;
            // Erased before Released is called, with the button copied first, since held is no
            // longer valid afterwards.
            buttons.erase(held);
            if (button) button->Released(finger.at, finger.id);
            break;
        }
    }
    // Divided by the density, so that an inch of finger gives 0.1 on any screen.
    return sum * (0.1f / global<Device>().dotsPerInch);
}

void TouchScreenVal::Press(const Finger& finger) {
    const Ref<Object> front = ObjectUnder(finger.at);
    const Ref<AbstractButton> button = front ? front->GetAbove<AbstractButton>() : nullptr;
    if (button) {
        const bool keepsFinger = button->holding != AbstractButton::Holding::Tap;
        if (keepsFinger) {
            std::erase_if(buttons, [&](const Held& held) { return held.finger == finger.id; });
            buttons.push_back({finger.id, button});
        }
        button->Clicked(finger.at, finger.id);
        if (keepsFinger) return;
    }
    // A button that is only tapped doesn't keep its finger, which may go on to aim.
    const bool takesOver = restsOnButton && !button;
    if (rotationFingerId != none && !takesOver) return;
    rotationFingerId = finger.id;
    restsOnButton = bool(button);
    // Both start at the finger, so the view doesn't jump when another one takes over.
    controllerPositionNext = controllerPositionTemp = finger.at;
}

}
