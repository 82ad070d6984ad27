// The program's run, and how the player fares in it: global<SessionInfo>().
#pragma once

#include "engine/core/Global.h"

namespace game {

using namespace engine;

struct SessionInfo {
    int number = 0;       // 1 in the first run on this device
    int GameBalance = 0;  // levels won less levels lost, never below 0
    int WonInARow = 0;
    bool WasGameLost = false;
};

}
