// The first shot alarms the level. Each animal then gets a way to run and a moment to react, so that none runs into
// another: hunters first, then the prey.
#pragma once

#include "game/foundation/ResetHandler.h"

#include "engine/core/Object.h"

namespace game {

class NavPointEnemyController;

class AlertManager : public Component, public IReset {
public:
    static Ref<AlertManager> Instance();  // made when the scene has none

    void Alert();
    void Stun();  // a stun grenade
    bool IsAlerted() const { return isAlerted; }
    float StunTime() const { return stunTime; }
    void ResetToDefault() override { isAlerted = false; }

protected:
    void Created() override;
    void Enabled() override { ResetHandler::Register(*this); }
    void Disabled() override { ResetHandler::Unregister(*this); }

private:
    bool isAlerted = false;
    float stunTime = 0;  // seconds left
    DESCRIBED(AlertManager)
};

}
