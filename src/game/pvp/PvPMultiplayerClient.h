// The connection to the service through which players meet.
#pragma once

#include "online/realtime/Realtime.h"

namespace game {

struct PvPMultiplayerClient {
    static void Init() { engine::global<online::Realtime>().connect.Begin(); }
    static bool IsConnected() { return engine::global<online::Realtime>().connect.HasSucceeded(); }
};

}
