// What an item does in a hunt, once the player has used one.
#pragma once

namespace game {

struct ItemsActivateHelper {
    static void UseItem(int no);  // by the item's id; nothing happens for others

    static void UseStunGrenade();
};

}
