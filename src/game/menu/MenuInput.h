// What keeps the menu from listening: global<MenuInput>().InputSuppressedByLoader = true.
#pragma once

#include "engine/core/Global.h"

namespace game {

using namespace engine;

struct MenuInput {
    bool InputSuppressed = false;            // while panes change
    bool InputSuppressedByLoader = false;    // while a loading screen runs
    bool EscapeSupressedByTutorial = false;  // the back key alone
    bool InputEnabled() const { return !InputSuppressed && !InputSuppressedByLoader; }
};

}
