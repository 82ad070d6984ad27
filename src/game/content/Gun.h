// The content row of one weapon: what it costs, what it can do at first and with every part upgraded.
#pragma once

#include "engine/core/Dictionary.h"
#include "game/content/TSVData.h"
#include "game/content/WeaponType.h"

namespace game {

// One weapon level above the first.
struct WeaponLevel {
    int blueprintsCost = 0;  // blueprints of the weapon's class
    int waitTime = 0;        // seconds
    int skipCost = 0;        // the most diamonds that skipping the wait can cost; 0: free
};

struct BaseGunStats;

class Gun {
public:
    int gunID = 0;
    bool premiumGun = false;
    bool waterRessistance = false;
    int mapLockMin = 0, mapLockMax = 0;
    int cost1Id = 0, cost1Quant = -1;  // the soft price without the remote multiplier; -1: not for sale
    int cost2Id = 0, cost2Quant = -1;
    int gunTier = 0;
    float damage = 0, damageUnderwater = 0;
    float maxZoom = 0;
    float lifeDetectionTime = 0;
    float stability = 0;  // percent
    float magazineSize = 0;
    float reloadTime = 0, boltTime = 0;
    float boltSpeed = 0, shootSpeed = 0;
    float reloadZoomedSpeed = 0, reloadUnzoomedSpeed = 0;
    int gunOrder = 0;  // within its weapon type
    WeaponType weaponType = {};
    int maxAddonSlots = 0;  // as many as it has weapon levels
    int projectiles = 0;
    float shotAccuracy = 0;
    float recoilRiseSpeed = 0, recoilCalmSpeed = 0, maxRecoil = 0;
    int maxedMaxZoom = 0;
    float maxedInfravisionTime = 0;
    int maxedDamage = 0, maxedStability = 0, maxedMagazineSize = 0;
    float maxedReloadTime = 0;
    std::vector<WeaponLevel> weaponLevels;  // entry 0 leads to level 2

    void LoadData(const TSVRow& row);

    using Guns = Dictionary<int, Gun>;
    static void LoadGuns(const TSVData& table, Guns& sniperRifles, Guns& shotguns, Guns& assaultRifles);
    static void LoadBlueprints(const TSVData& table, Guns& sniperRifles, Guns& shotguns, Guns& assaultRifles);

    static float CalculatePvPDamage(float damage) { return (damage - 15) * 13 / 85 + 147; }
    float GetMaxedPvPDamage() const { return CalculatePvPDamage(float(maxedDamage)); }
    bool IsFromTier(int tierReq) const { return tierReq == 0 || tierReq == gunTier; }
    std::optional<WeaponLevel> GetNextWeaponLevel(int currentLevel) const;  // none at the last one

    int GetSoftPrice() const;  // with the remote multiplier; -1: not for gold
    int GetHardPrice() const { return cost2Quant; }
    BaseGunStats GetStats() const;                  // as bought
    std::vector<std::string> GetStatTexts() const;  // the same in full, in the order of allGunStats
    BaseGunStats GetMaxedStats() const;             // with every part upgraded
    int GetScopeNo(int scopeUpgradeLevel) const;    // of the scope's model

    std::string GetGunName() const;
    std::string GetWeaponTierName() const;
};

}
