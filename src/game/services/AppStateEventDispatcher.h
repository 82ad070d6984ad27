// Tells code that is no component when the program is paused, left or ended:
// global<AppStateEventDispatcher>().WillPause.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Global.h"

namespace game {

using namespace engine;

struct AppStateEventDispatcher {
    bool isQuiting = false;  // before any handler of WillQuit runs
    Event<> WillPause, WillResume;
    Event<> WillLoseFocus, WillLoseFocusLate, WillRegainFocus;  // late: after all other handlers
    Event<> WillQuit;

    static void Create();  // from now on the events are raised
};

}
