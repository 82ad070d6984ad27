// What aims without a button: fingers on the open screen, the mouse, the pad's stick; and the wheel, which sets the
// zoom. The mouse is held only while the player has control.
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "game/hud/TouchScreenVal.h"
#include "game/level/GameController.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/GunController.h"

namespace game {

class FPSInputController : public Component {
protected:
    void Disabled() override { global<Input>().CaptureMouse(false); }
    void Frame() override {
        Input& input = global<Input>();
        const bool hasControl = GameController::InGameControlActive();
        input.CaptureMouse(hasControl);
        const Vec2 stroke = touchAim.OnDragDirection();  // also serves the buttons
        const auto aim = FPSController::Instance();
        if (!hasControl || !aim) return;
        aim->Aim({stroke.x, -stroke.y});
        if (input.IsMouseCaptured()) aim->AimMouse(input.mouseMoved);
        aim->AimGamePad({input.Axis("pad right x"), input.Axis("pad right y")});

        const auto gun = GunController::Instance();
        if (gun && input.wheel.y != 0) gun->ZoomWithJoystick(input.wheel.y * 0.5f);
    }

private:
    TouchScreenVal touchAim;
    DESCRIBED(FPSInputController)
};

DESCRIBE(FPSInputController, Component) {}

}
