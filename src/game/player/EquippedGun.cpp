/*
 * Hands out the stats of the rifle in use. A lent rifle goes first; otherwise those of the
 * equipped one are worked out anew at each call. Lend keeps its own copy until TakeBack or another
 * Lend.
 */
#include "game/player/EquippedGun.h"

#include "game/player/OwnedGunData.h"
#include "game/player/PlayerWeapons.h"

namespace game {

namespace {

struct LentGun {
    std::shared_ptr<const WeaponStats> gun;
};

}

std::shared_ptr<const WeaponStats> EquippedGun::Get() {
    if (const auto& lent = global<LentGun>().gun) return lent;
    constexpr WeaponType rifles = WeaponType::SniperRifle;
    const OwnedGunData* own = PlayerWeapons::GetOwnedWeaponData(rifles, PlayerWeapons::GetEquipedWeapon(rifles));
    return own ? std::make_shared<WeaponStats>(WeaponStats::GetOwnedWeaponStats(*own)) : nullptr;
}

void EquippedGun::Lend(const WeaponStats& gun) { global<LentGun>().gun = std::make_shared<WeaponStats>(gun); }
void EquippedGun::TakeBack() { global<LentGun>().gun.reset(); }

}
