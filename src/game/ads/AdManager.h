// Advertisements between levels and videos for a reward. None can be shown yet: buttons for videos are greyed.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Global.h"

#include <string_view>

namespace game {

using namespace engine;

struct AdManager {
    Event<bool> AdStateChangedEvent;  // whether a video for a reward is ready

    static void Init();
    static bool IsInitFinished();
    static bool IsRewardedVideoReady() { return false; }
    static int CounterValue(std::string_view name);  // "session" is 1 in the first run

private:
    int session = 0;
};

}
