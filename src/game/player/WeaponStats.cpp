/*
 * Joins a player's own gun with its content row into the numbers used in play. GetOwnedWeaponStats
 * takes the scope from the owned gun, the fixed values from the row, and has BaseGunStats work out
 * the rest from the sums of addons and parts.
 */
#include "game/player/WeaponStats.h"

#include "game/content/AddonContentData.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/player/OwnedGunData.h"

namespace game {

std::string WeaponStats::GetGunName() const {
    const Gun* gun = GameDataHolder::GetGun(type, gunID);
    return gun ? gun->GetGunName() : "";
}

std::string WeaponStats::GetPvPMaxDamageString() const {
    // Looks among the sniper rifles, whatever type says. The fraction is cut off, not rounded:
    // 104.9 is shown as 104.
    const Gun* gun = GameDataHolder::GetGun(WeaponType::SniperRifle, gunID);
    return gun ? std::to_string(int(gun->GetMaxedPvPDamage())) : "";
}

void WeaponStats::SetFromBaseGunData(const Gun& gun) {
    type = gun.weaponType;
    gunID = gun.gunID;
    gunTier = gun.gunTier;
    boltTime = gun.boltTime;
    boltSpeed = gun.boltSpeed;
    shootSpeed = gun.shootSpeed;
    reloadZoomedSpeed = gun.reloadZoomedSpeed;
    reloadUnzoomedSpeed = gun.reloadUnzoomedSpeed;
}

WeaponStats WeaponStats::GetOwnedWeaponStats(const OwnedGunData& ownedGun) {
    WeaponStats stats;
    stats.type = ownedGun.weaponType;
    stats.gunID = ownedGun.gunID;
    stats.scopeSlot = GetScopeSlot(ownedGun.scopeUpgradeLvl.GetLevel());
    stats.scopeID = ownedGun.GetScopeNo();
    const Gun* gun = GameDataHolder::GetGun(ownedGun.weaponType, ownedGun.gunID);
    // A gun without a content row still comes back with its ids and scope; the other values keep
    // their defaults.
    if (!gun) return stats;
    stats.SetFromBaseGunData(*gun);
    stats.gunStats = BaseGunStats::CalculateGunStats(*gun, ownedGun.SumWeaponAddons(), ownedGun.SumParts());
    return stats;
}

// Up to level 4 it is mount 0, at level 5 mount 1, from level 6 on mount 2.
int WeaponStats::GetScopeSlot(int scopeUpgradeLevel) {
    if (scopeUpgradeLevel < 5) return 0;
    return scopeUpgradeLevel == 5 ? 1 : 2;
}

}
