// The first shot alarms all animals of the level, however far away. Each then gets a way to run and a moment to react,
// so that none runs into another: hunters first, then the prey.
#pragma once

#include "engine/core/SharedEvent.h"
#include "game/Precompiled.h"
#include "game/foundation/ResetHandler.h"

namespace game {

class AlertManager : public Component, public IReset {
public:
    struct Events {             // global<AlertManager::Events>()
        SharedEvent<> alarmed;  // the first shot of the level
    };

    void Alert();  // by a shot
    void Stun();   // a stun grenade
    bool IsAlerted() const { return isAlerted; }
    float StunTime() const { return stunTime; }
    void ResetToDefault() override { isAlerted = false; }

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;

private:
    void Cry();  // one for the whole herd
    Sequence EndStun();

    bool isAlerted = false;
    float stunTime = 0;  // seconds left
    Run endingStun;
    DESCRIBED(AlertManager)
};

}
