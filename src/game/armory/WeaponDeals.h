// What the armory sells: rifles, the levels of their parts and of the rifles themselves, and skipping their deliveries.
// A deal is about the level that comes next when it is made: once that one is there, nothing is left to buy.
#pragma once

#include "game/content/UpgradableParts.h"
#include "game/content/WeaponType.h"
#include "game/economy/Deal.h"

namespace game {

struct WeaponPart;

struct WeaponDeals {
    static int PriceInGold(const WeaponPart& part);  // free in the lesson about it; -1: not for gold

    static Deal Weapon(WeaponType type, int gunID, int itemID);  // for gold or diamonds; equips a better one
    static Deal NextPart(WeaponType type, int gunID, UpgradableParts part, int itemID);  // diamonds bring it at once
    static Deal SkipPart(WeaponType type, int gunID, UpgradableParts part);
    static Deal NextLevel(WeaponType type, int gunID);  // for blueprints
    static Deal SkipLevel(WeaponType type, int gunID);
    static Deal TakeOutAddon(WeaponType type, int gunID, int slotID);  // back into the backpack
};

}
