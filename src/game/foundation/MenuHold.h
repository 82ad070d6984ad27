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

// Where a press brings another button into the place of its own: who presses twice doesn't press that one too.
inline Sequence IgnoreSecondPress() {
    const MenuHold hold;
    co_await Seconds(0.4f);
}

}
