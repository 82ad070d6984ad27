/*
 * Turns a table with one row per level and numbered columns per route into routes that hold their
 * levels. Load fills the dictionary, and Get later searches the one in the global GameDataHolder.
 */
#include "game/content/EquipmentUpgradeContent.h"

#include "game/content/GameDataHolder.h"

namespace game {

void EquipmentUpgradeContent::Load(const TSVData& table, Dictionary<int, EquipmentUpgradeContent>& upgrades) {
    upgrades = {};
    for (const TSVRow& row : table) {
        int level = 0;
        if (!row.Read("upgrade_level", level)) continue;
        if (level < 1 || level > maxLevel) {
            row.Report("upgrade_level", "must be 1 to " + std::to_string(maxLevel));
            continue;
        }
        EquipmentUpgrade upgrade{.level = level};
        int minutes = -1;
        for (int route = 1;; ++route) {
            const std::string number = std::to_string(route);
            // The number of routes is not fixed: the first route without a readable price ends the
            // row, so routes must be numbered from 1 without gaps.
            if (!row.Read("upgrade_cost_" + number, upgrade.price)) break;
            row.Read({{"upgrade_time_" + number, minutes}, {"upgrade_bonus_" + number, upgrade.rating}});
            // The table counts minutes, the game seconds: 90 becomes 5400.
            upgrade.UpgradeTime = minutes * 60;
            EquipmentUpgradeContent& content = upgrades[route];
            content.routeId = route;
            // The first row for a level wins; a later one is reported and dropped for that route.
            if (content.routes.Find(level)) row.Report("upgrade_level", "stands here a second time");
            else content.routes[level] = upgrade;
        }
    }
}

const EquipmentUpgrade* EquipmentUpgradeContent::Get(int routeId, int level) {
    const auto* route = global<GameDataHolder>().equipmentUpgrades.Find(routeId);
    return route ? route->routes.Find(level) : nullptr;
}

}
