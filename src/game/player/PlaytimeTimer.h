// Counts the time that the player spends in the game; pauses of the game don't count.
#pragma once

#include "game/foundation/SingleInstances.h"

namespace game {

class PlaytimeTimer : public PersistentComponent<PlaytimeTimer> {
public:
    static void Keep();  // makes it a part of the saved state

protected:
    void Frame() override;

private:
    DESCRIBED(PlaytimeTimer)
};

}
