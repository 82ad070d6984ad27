// What the player has reached on the boards with prizes. The saved state has it at once; a board that could not be told
// is told later.
#pragma once

#include "engine/core/Sequence.h"
#include "game/backend/ErrorType.h"

namespace game {

using namespace engine;

struct RankedScores {
    static void Changed(const std::string& board);  // there is a new score to tell
    static Answer<Outcome> Send(const std::string& board);  // logs in first when it must
    static void SendWaiting();
};

}
