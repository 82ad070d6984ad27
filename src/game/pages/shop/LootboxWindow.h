// The opening of a crate. What is in it belongs to the player and is saved before the show begins, which can be left at
// any time.
#pragma once

#include "engine/core/Event.h"

#include <vector>

namespace game {

using namespace engine;

struct LootboxWindow {
    static void OpenLootbox(int lootboxId);          // the caller has taken what it costs
    static void OpenOwned(int lootboxId);            // one out of the backpack; nothing when there is none
    static void OpenInTurn(std::vector<int> owned);  // the next when one has been closed
    static void OpenFreebox();                       // nothing when it has to wait
    static bool IsShown();

    struct Events {
        Event<> onClosed;
    };
};

}
