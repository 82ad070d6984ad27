// The player's scores on the boards with prizes, and his prizes. A score is saved at once, and sent again later when a
// board could not be reached. A prize is given out once, also when the server's answer is lost.
#pragma once

#include "engine/core/Sequence.h"
#include "game/backend/ErrorType.h"

namespace game {

using namespace engine;

struct RankedScores {
    static void Init();  // from now on boards load with each login, and what waits is sent when the network returns

    static void Changed(const std::string& board);          // there is a new score to tell
    static Answer<Outcome> Send(const std::string& board);  // logs in first when it must
    static void SendWaiting();
    static Answer<Outcome> ClaimPrize(const std::string& board);  // he has it when the outcome is good
    static void AskAgain();                                       // for prizes whose answer was never heard
};

}
