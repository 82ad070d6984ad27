/*
 * Fills one upgrade level of a weapon part from a table row and prices it in gold. LoadData copies
 * the cells as they stand; the gold price is worked out anew at each call from the stored base
 * cost and the gun's tier.
 */
#include "game/content/WeaponPart.h"

#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/RemoteConfigHelper.h"

namespace game {

void WeaponPart::LoadData(const TSVRow& row) {
    // The weapon type and gun number read here are the pair by which the gun is looked up later.
    // partType has no column, so loading leaves it as it was.
    row.Read({{"id", id},
              {"gun_type", weaponType},
              {"gun", gunID},
              {"upgr_lvl", upgradeLvl},
              {"cost_id1", softUpgradeCost},
              {"cost_id2", hardUpgradeCost},
              {"upgr_time", importTime},
              {"skip_upgr_cost_id2", skipCost},
              {"scope_id", scopeId},
              {"upgr_dmg_total", damageUpgradeTotal},
              {"upgr_dmg", damageUpgrade},
              {"upgr_stability_total", stabilityUpgradeTotal},
              {"upgr_stability", stabilityUpgrade},
              {"upgr_max_zoom_total", zoomUpgradeTotal},
              {"upgr_max_zoom", zoomUpgrade},
              {"upgr_reload_time_total", reloadTimeUpgradeTotal},
              {"upgr_reload_time", reloadTimeUpgrade},
              {"upgr_magazine_size_total", magazineSizeUpgradeTotal},
              {"upgr_magazine_size", magazineSizeUpgrade},
              {"upgr_max_life_detection_total", lifeDetectionUpgradeTotal},
              {"upgr_max_life_detection", lifeDetectionUpgrade}});
}

int WeaponPart::GetSoftUpgradeCost() const {
    // An unknown gun is no error here: the multiplier then gets tier -1.
    const Gun* gun = GameDataHolder::GetGun(weaponType, gunID);
    return RemoteConfigHelper::MultiplyWeaponPrice(softUpgradeCost, gun ? gun->gunTier : -1);
}

}
