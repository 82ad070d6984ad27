// A route of upgrades for equipment: fifteen levels with price, time and rating.
#pragma once

#include "engine/core/Dictionary.h"
#include "game/content/TSVData.h"

namespace game {

struct EquipmentUpgrade {
    int level = 0;
    int price = -1;        // PvP currency
    int UpgradeTime = -1;  // seconds
    int rating = -1;       // all that the equipment has gained at this level
};

struct EquipmentUpgradeContent {
    static constexpr int maxLevel = 15;

    int routeId = 0;
    Dictionary<int, EquipmentUpgrade> routes;  // by level, from 1

    // Each row is one level of all routes.
    static void Load(const TSVData& table, Dictionary<int, EquipmentUpgradeContent>& upgrades);
    static const EquipmentUpgrade* Get(int routeId, int level);  // none when there is no such
};

}
