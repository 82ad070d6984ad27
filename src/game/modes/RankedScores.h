// What the player has reached on the boards with prizes, and what he wins there. The saved state has a score at once; a
// board that could not be told is told later. A prize is given out once: who never hears the answer gets it too.
#pragma once

#include "engine/core/Sequence.h"
#include "game/backend/ErrorType.h"

namespace game {

using namespace engine;

struct RankedScores {
    static void Changed(const std::string& board);          // there is a new score to tell
    static Answer<Outcome> Send(const std::string& board);  // logs in first when it must
    static void SendWaiting();
    static Answer<Outcome> ClaimPrize(const std::string& board);  // he has it when the outcome is good
    static void AskAgain();                                       // for prizes whose answer was never heard
};

}
