// What aims without a button: fingers on the open screen, the mouse, the pad's stick; and what sets the zoom: the
// wheel, and up and down on the pad's cross. The mouse is held only while the player has control, and during films.
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "game/hud/TouchScreenVal.h"
#include "game/level/GameController.h"
#include "game/ui/PopupManager.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/GunController.h"

namespace game {

constexpr float padZoomSpeed = 4;  // a second

class FPSInputController : public Component {
protected:
    void Disabled() override { global<Input>().CaptureMouse(false); }
    void Frame() override {
        Input& input = global<Input>();
        const bool hasControl = GameController::InGameControlActive();
        input.CaptureMouse(hasControl || IsFilmShown());
        const Vec2 stroke = touchAim.OnDragDirection();  // also serves the buttons
        const auto aim = FPSController::Instance();
        if (aim) aim->SetEnabled(hasControl);
        if (!hasControl || !aim) return;
        aim->Aim({stroke.x, -stroke.y});
        if (input.IsMouseCaptured()) aim->AimMouse(input.mouseMoved);
        aim->AimGamePad({input.Axis("pad right x"), input.Axis("pad right y")});

        const float held = float(input.IsDown("pad up")) - float(input.IsDown("pad down"));
        const float zoom = input.wheel.y * 0.5f + held * FrameTime() * padZoomSpeed;
        const auto gun = GunController::Instance();
        if (gun && zoom != 0) gun->ZoomWithJoystick(zoom);
    }

private:
    static bool IsFilmShown() {  // its arrow would stand in the picture
        const auto popups = PopupManager::Instance();
        return GameController::IsGameEnded() && !(popups && popups->HasActivePopups());
    }

    TouchScreenVal touchAim;
    DESCRIBED(FPSInputController)
};

DESCRIBE(FPSInputController, Component) {}

}
