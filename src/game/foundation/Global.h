// State that the whole game shares and that belongs to no single area: global<Global>().prefsLoaded.
#pragma once

#include "engine/core/Global.h"
#include "engine/core/Sequence.h"

#include <memory>
#include <string>

namespace game {

using namespace engine;

struct Global {
    // How far the start has come.
    bool prefsLoaded = false;  // the saved state
    bool dataLoaded = false;   // content, store and item timers too

    std::string levelToLoad = "MenuCanvas";  // the scene after the blank one

    float firstRayLenght = 500;  // metres that a shot is followed
    float qteRayLenght = 30;
    float fpsCameraFOV = 48;

    Event<bool> OnNetworkStateChanged;  // whether it is there now

    static void Init();  // from now on the network is looked at every half a minute

    static std::string GetMapName(int mapGroupID);  // empty for an unknown group

    // Whether the menu answers, and how many keep it from that: see foundation/MenuHold.h.
    bool InputEnabled() const { return GetAnimationCounter() == 0; }
    int GetAnimationCounter() const { return int(menuHolds.use_count()) - 1; }
    const std::shared_ptr<void> menuHolds = std::make_shared<char>();
};

}

extern template game::Global& engine::global<game::Global>();
