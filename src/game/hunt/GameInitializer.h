// The set-up that a hunt and a match share, one part a frame, so that the loading screen goes on smoothly.
#pragma once

#include "game/Precompiled.h"

namespace game {

struct WeaponStats;

struct GameInitializer {
    static Sequence InitScene();                      // player, display, cameras and hits, for what is played now
    static Sequence InitGun(const WeaponStats& gun);  // into the player's hands; throws when nobody can hold it
};

}
