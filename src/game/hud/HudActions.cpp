// What the buttons of the level's display do.
#include "game/Precompiled.h"
#include "game/hud/InfraVisionHelper.h"
#include "game/level/Level.h"
#include "game/ui/EscapeButtonHandler.h"
#include "game/weapons/GunController.h"
#include "game/weapons/PlayerMoveController.h"

namespace game {

// Hands the presses of the display's buttons on to the level's hands, steps and heat vision, and
// Pause to EscapeButtonHandler. It keeps no state: Level::Current() is asked at each press, so
// apart from Pause the handlers need a running level. Whether a press has any effect is left to
// the receiver.
class HudActions : public Component {
    void Shoot() { Level::Current()->hands->Shoot(); }
    void Zoom() { Level::Current()->hands->Zoom(); }
    void Reload() { Level::Current()->hands->Reload(); }
    void MoveLeft() { Level::Current()->steps->MoveLeft(); }
    void MoveRight() { Level::Current()->steps->MoveRight(); }
    void MoveStop() { Level::Current()->steps->MoveStop(); }
    void ThermalVision() { Level::Current()->heatVision->Click(); }
    void Pause() { EscapeButtonHandler::EscapePressed(); }
    DESCRIBED(HudActions)
};

DESCRIBE(HudActions, Component) {
    OPERATIONS(Shoot, Zoom, Reload, MoveLeft, MoveRight, MoveStop, ThermalVision, Pause);
}

}
