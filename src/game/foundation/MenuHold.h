// Closes the menu while it lives: neither a button nor the back key answers.
//
//     const MenuHold hold;            // to the end of this block
//     std::optional<MenuHold> hold;   // as a field: hold.emplace(), hold.reset()
//
// A component resets it in Destroyed() too: what is destroyed stays in memory for a while.
#pragma once

#include "game/foundation/Global.h"

namespace game {

class MenuHold {
    std::shared_ptr<void> mine = global<Global>().menuHolds;
};

}
