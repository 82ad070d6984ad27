// The backend as the game sees it. So far: the clock by which all real time runs.
#pragma once

#include "engine/core/Date.h"
#include "engine/core/Sequence.h"

namespace game {

using namespace engine;

struct PlayFabConnection {
    static Sequence Init();  // asks for the server's time; over when it has come, failed, or taken too long

    static Date ServerTime();                // the device's until the server has answered
    static Date ServerPlayerTime();          // the same in the player's time zone
    static Date GetResetDate(int days);      // 00:00 of the server's day so many days from now
    static void SetServerTime(Date answer);  // just received
};

}
