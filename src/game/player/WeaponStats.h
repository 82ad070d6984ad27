// A gun ready for play: what its content row says, the scope that it carries and its numbers.
#pragma once

#include "game/content/BaseGunStats.h"
#include "game/content/WeaponType.h"

namespace game {

struct OwnedGunData;

struct WeaponStats {
    WeaponType type = {};
    int gunID = 0;
    int gunTier = 0;
    int scopeID = 0;     // of the scope's model
    int scopeSlot = 0;   // the mount that carries it
    float boltTime = 0;  // seconds between two shots at least
    float boltSpeed = 0, shootSpeed = 0, reloadZoomedSpeed = 0, reloadUnzoomedSpeed = 0;  // of the animations
    BaseGunStats gunStats;

    std::string GetGunName() const;
    std::string GetPvPMaxDamageString() const;  // with all its parts at their end
    void SetFromBaseGunData(const Gun& gun);
    static WeaponStats GetOwnedWeaponStats(const OwnedGunData& ownedGun);
    static int GetScopeSlot(int scopeUpgradeLevel);
};

}
