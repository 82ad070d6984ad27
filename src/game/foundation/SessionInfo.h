// How the player fares since the program has started: global<SessionInfo>().
#pragma once

#include "engine/core/Global.h"

namespace game {

using namespace engine;

struct SessionInfo {
    int GameBalance = 0;  // levels won less levels lost, never below 0
    int WonInARow = 0;
    bool WasGameLost = false;
};

}
