// State that the whole game shares and that belongs to no single area: global<Global>().prefsLoaded.
#pragma once

#include "engine/core/Global.h"
#include "engine/core/Sequence.h"

#include <memory>
#include <string>

namespace game {

using namespace engine;

struct Global {
    enum class MenuPages {
        Main,
        Shop,
        ShopGold,
        ShopEnergy,
        ShopFreeResources,
        ShopDiamonds,
        Daily,
        Gun,
        Map,
        Bounties,
        Items,
        PostGame,
        DailyMissions,
        Ingame,
        None
    };

    // How far the start has come.
    bool prefsLoaded = false;  // the saved state
    bool dataLoaded = false;   // content, store and item timers too

    std::string levelToLoad = "MenuCanvas";  // the scene after the blank one

    float firstRayLenght = 500;  // metres that a shot is followed
    float qteRayLenght = 30;
    float fpsCameraFOV = 48;

    Event<bool> OnNetworkStateChanged;  // whether it is there now
    Event<> OnPageChanged;
    Event<> onMenuPageChanged;  // not on the pages of a level

    static void Init();  // from now on the network is looked at every half a minute

    static std::string GetMapName(int mapGroupID);  // empty for an unknown group

    static int MaximumEnergy();
    static int MaximumExterminationEnergy();

    MenuPages GetActivePage() const { return activePage; }
    void SetActivePage(MenuPages page);
    bool IsInMenu() const { return activePage != MenuPages::Ingame && activePage != MenuPages::PostGame; }

    // Whether the menu answers, and how many keep it from that: see foundation/MenuHold.h.
    bool InputEnabled() const { return GetAnimationCounter() == 0; }
    int GetAnimationCounter() const { return int(menuHolds.use_count()) - 1; }
    const std::shared_ptr<void> menuHolds = std::make_shared<char>();

private:
    MenuPages activePage = MenuPages::Main;
};

}

extern template game::Global& engine::global<game::Global>();
