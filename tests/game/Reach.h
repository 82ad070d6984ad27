// Leads to a phase by the way that play takes: Reach(LevelPhase::Result).
#pragma once

#include "game/Reach.h"
#include "game/foundation/Phase.h"

namespace tests {

inline void Reach(game::LevelPhase wanted) {
    using enum game::LevelPhase;
    if (wanted == Menu) return void(game::Phase::Enter(Menu));
    for (const game::LevelPhase next : {LookOut, Hunt, Ending, Result}) {
        game::Phase::Enter(next);
        if (next == wanted) return;
    }
}

}
