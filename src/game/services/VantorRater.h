// Asks who has played for a while to rate the game. There is no place to rate it yet, so it never asks.
#pragma once

#include "game/ui/Popup.h"

namespace game {

struct VantorRater {
    static bool CanShow() { return false; }
    static Ref<Popup> Show() { return nullptr; }  // none when it isn't due
};

}
