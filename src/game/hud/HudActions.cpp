// What the buttons of the level's display do.
#include "game/Precompiled.h"
#include "game/hud/InfraVisionHelper.h"
#include "game/ui/EscapeButtonHandler.h"
#include "game/weapons/GunController.h"
#include "game/weapons/PlayerMoveController.h"

namespace game {

class HudActions : public Component {
    void Shoot() {
        if (const auto gun = GunController::Instance()) gun->Shoot();
    }
    void Zoom() {
        if (const auto gun = GunController::Instance()) gun->Zoom();
    }
    void Reload() {
        if (const auto gun = GunController::Instance()) gun->Reload();
    }
    void MoveLeft() {
        if (const auto player = PlayerMoveController::Instance()) player->MoveLeft();
    }
    void MoveRight() {
        if (const auto player = PlayerMoveController::Instance()) player->MoveRight();
    }
    void MoveStop() {
        if (const auto player = PlayerMoveController::Instance()) player->MoveStop();
    }
    void ThermalVision() {
        if (const auto vision = InfraVisionHelper::Instance()) vision->Click();
    }
    void Pause() { EscapeButtonHandler::EscapePressed(); }
    DESCRIBED(HudActions)
};

DESCRIBE(HudActions, Component) {
    OPERATIONS(Shoot, Zoom, Reload, MoveLeft, MoveRight, MoveStop, ThermalVision, Pause);
}

}
