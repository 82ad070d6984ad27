// What aims without a button: fingers on the open screen, the mouse, the pad's stick; and what sets the zoom: the
// wheel, W and S, and up and down on the pad's cross. Who holds the pad's trigger looks through the scope as long as he
// does; a short pull leaves it open. The mouse is held only while the player has control, and during films.
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "game/foundation/Phase.h"
#include "game/hud/GameGUI.h"
#include "game/hud/TouchScreenVal.h"
#include "game/level/Level.h"
#include "game/player/Lesson.h"
#include "game/ui/PopupManager.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/GunController.h"

#include <cmath>

namespace game {

constexpr float notchZoom = 1.3f;  // things look so much larger with each notch of the wheel
constexpr float heldZoom = 5;      // notches a second, by what is held down
constexpr float shortPull = 0.4f;  // seconds

class FPSInputController : public Component {
protected:
    void Disabled() override { global<Input>().CaptureMouse(false); }
    void Frame() override {
        Input& input = global<Input>();
        const bool hasControl = Level::HasControl();
        input.CaptureMouse(hasControl || IsFilmShown());
        const Vec2 stroke = touchAim.OnDragDirection();  // also serves the buttons
        const auto aim = Level::Current()->aim;
        aim->SetEnabled(hasControl || aim->Noise);
        if (!hasControl) {
            aim->StandStill();
            opensScope = false;
            return;
        }
        HoldScope(input);
        aim->Aim({stroke.x, -stroke.y});
        if (input.IsMouseCaptured()) aim->AimMouse(input.mouseMoved);
        aim->AimGamePad({input.Axis("pad right x"), input.Axis("pad right y")});

        const bool zoomsIn = input.IsDown("w") || input.IsDown("pad up");
        const bool zoomsOut = input.IsDown("s") || input.IsDown("pad down");
        const float notches = input.wheel.y + float(zoomsIn - zoomsOut) * FrameTime() * heldZoom;
        if (notches == 0) return;
        const float zoom = Level::Current()->rifle->GetCurrentZoom();
        Level::Current()->hands->ZoomWithJoystick(zoom * (std::pow(notchZoom, notches) - 1));
    }

private:
    // Also after what closes the scope meanwhile, as each shot does.
    void HoldScope(const Input& input) {
        const char* const trigger = "pad left trigger";
        const auto gun = Level::Current()->hands;
        const auto weapon = Level::Current()->rifle;
        const bool isIdle = weapon->IsInState(Weapon::WeaponState::Idle);
        if (input.WentDown(trigger)) {
            opensScope = !weapon->IsZoomed();
            pulledFor = 0;
        }
        if (input.IsDown(trigger)) pulledFor += FrameTime();
        if (!opensScope || pulledFor < shortPull) return;
        if (input.IsDown(trigger)) {
            if (isIdle && !weapon->IsZoomAwaited()) gun->Zoom();
            return;
        }
        const bool isOpen = weapon->Scope() == ScopeState::Open;
        const bool staysIn = isOpen && !global<Lesson>().isOver && !GameGUI::GetElementState(GameGUI::Zoom);
        if (staysIn) {  // the lesson goes on in the scope
            opensScope = false;
            return;
        }
        if (isOpen) gun->Zoom();
        else weapon->ResetQueuedZoom();
        opensScope = !isIdle && weapon->CanZoom();
    }

    static bool IsFilmShown() {  // its arrow would stand in the picture
        return Phase::IsGameEnded() && !PopupManager::HasActivePopups();
    }

    TouchScreenVal touchAim;
    bool opensScope = false;  // the trigger's last pull
    float pulledFor = 0;
    DESCRIBED(FPSInputController)
};

DESCRIBE(FPSInputController, Component) {}

}
