// The program is paused, left, or ended, for all who are no components: global<AppStateEventDispatcher>().WillPause.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Global.h"

namespace game {

using namespace engine;

struct AppStateEventDispatcher {
    bool isQuiting = false;  // before any handler of WillQuit runs
    Event<> WillPause, WillResume;
    Event<> WillLoseFocus, WillRegainFocus;
    Event<> WillQuit;

    static void Create();  // from now on the events are raised
};

}
