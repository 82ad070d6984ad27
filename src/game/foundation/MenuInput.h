// Whether the menu listens to the back key.
#pragma once

#include "game/foundation/Global.h"

namespace game {

struct MenuInput {
    bool EscapeSupressedByTutorial = false;  // the back key alone
    static bool InputEnabled() { return global<Global>().InputEnabled(); }
};

}
