// One level of one part of a weapon: what it costs, how long its delivery takes and what it adds to the weapon.
#pragma once

#include "game/content/TSVData.h"
#include "game/content/UpgradableParts.h"
#include "game/content/WeaponType.h"

namespace game {

struct WeaponPart {
    int id = 0;  // (gun - 1) * 6 + level
    WeaponType weaponType = {};
    UpgradableParts partType = {};
    int gunID = 0;
    int upgradeLvl = 0;
    int softUpgradeCost = -1;  // gold, before the remote multiplier; -1: not for gold
    int hardUpgradeCost = -1;  // diamonds; -1: not for diamonds
    int importTime = 0;        // seconds; 0: at once
    int skipCost = 0;          // the most diamonds that skipping the delivery can cost; 0: free
    int scopeId = 0;           // the scope model, of a scope

    // All that the part gives at this level, and what this level adds to the one before.
    float damageUpgradeTotal = 0, damageUpgrade = 0;
    float stabilityUpgradeTotal = 0, stabilityUpgrade = 0;
    float zoomUpgradeTotal = 0, zoomUpgrade = 0;
    float reloadTimeUpgradeTotal = 0, reloadTimeUpgrade = 0;
    float magazineSizeUpgradeTotal = 0, magazineSizeUpgrade = 0;
    float lifeDetectionUpgradeTotal = 0, lifeDetectionUpgrade = 0;

    void LoadData(const TSVRow& row);
    int GetSoftUpgradeCost() const;  // -1: not for gold
};

}
