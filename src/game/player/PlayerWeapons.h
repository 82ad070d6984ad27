// The player's weapons: which he owns, which he takes along, and what comes for them. Guns count from 1.
//
//     PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, 3);
//     PlayerWeapons::EquipWeapon(WeaponType::SniperRifle, 3);
#pragma once

#include "engine/core/Event.h"
#include "game/content/UpgradableParts.h"
#include "game/content/WeaponType.h"

namespace game {

using namespace engine;

struct OwnedGunData;

struct PlayerWeapons {
    static OwnedGunData* GetOwnedWeaponData(WeaponType type, int gunID);  // none for an unknown gun
    static bool IsOwned(WeaponType type, int gunID);
    static int GetEquipedWeapon(WeaponType type);  // 0: none
    static void EquipWeapon(WeaponType type, int gunID);
    static void BuyWeapon(WeaponType type, int gunID);
    static void ResetOwnedGuns();

    static void CheckUpgradeImports();  // after a start: what is on its way comes
    static void ImportWeaponLevelEnded(WeaponType type, int gunID);
    static void ImportPartEnded(WeaponType type, int gunID, UpgradableParts part);

    struct Events {  // a delivery has come
        Event<WeaponType, int, UpgradableParts> onPartImported;
        Event<WeaponType, int> onWeaponLevelImported;
    };
};

}
