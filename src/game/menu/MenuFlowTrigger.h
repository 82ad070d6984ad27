// Hints from one screen to the next: global<MenuFlowTrigger>().forcePane = PaneType::WeaponUpgrades. Who reads one
// takes it away, so each acts once.
#pragma once

#include "engine/core/Global.h"
#include "game/content/MissionModes.h"
#include "game/content/ShopItemTypes.h"
#include "game/content/UpgradableParts.h"
#include "game/menu/PaneType.h"

#include <optional>

namespace game {

using namespace engine;

struct MenuFlowTrigger {
    std::optional<PaneType> forcePane;         // the menu opens with it
    std::optional<ShopItemTypes> shopSubType;  // the shop's tab
    std::optional<int> forcePerkSlotId;        // selected among the equipment
    std::optional<int> forcedGunID;            // shown in the armory
    std::optional<UpgradableParts> forcedPartType;
    bool isLevelForced = false;                     // there, the rifle's own
    std::optional<MissionModes> forcedMissionMode;  // selected on the stage map
};

}
