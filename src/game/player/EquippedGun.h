// The rifle that the player takes along: his own, as its parts and addons make it now, or one that is lent to him.
#pragma once

#include "game/player/WeaponStats.h"

#include <memory>

namespace game {

struct EquippedGun {
    static std::shared_ptr<const WeaponStats> Get();  // none: he has none
    static void Lend(const WeaponStats& gun);         // until the menu opens
    static void TakeBack();
};

}
