// Counts the time that the player spends in the game; pauses of the game don't count.
#pragma once

#include "game/foundation/SingleInstances.h"

namespace game {

class PlaytimeTimer : public PersistentComponent<PlaytimeTimer> {
protected:
    void Frame() override;

private:
    float time = 0;  // not yet part of the saved state
    DESCRIBED(PlaytimeTimer)
};

}
