/*
 * Finds the record of a gun in the saved state and buys, equips or upgrades through it.
 * GetOwnedWeaponData is the gate for the others: for an unknown type or number it gives null, and
 * the record work is skipped. BuyWeapon neither takes a price nor equips the gun; both are up to
 * the caller.
 */
#include "game/player/PlayerWeapons.h"

#include "game/content/GameDataHolder.h"
#include "game/content/SpecialOffer.h"
#include "game/player/GameTimers.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/player/ShopTimers.h"

namespace game {

// Gun 3 is the record at index 2, which holds because CompleteGuns puts the records in order. The
// pointer leads into the saved state and is stale once the guns are completed anew.
OwnedGunData* PlayerWeapons::GetOwnedWeaponData(WeaponType type, int gunID) {
    auto* guns = PlayerData::Prefs().GetGuns(type);
    return guns && gunID > 0 && gunID <= int(guns->size()) ? &(*guns)[std::size_t(gunID) - 1] : nullptr;
}

bool PlayerWeapons::IsOwned(WeaponType type, int gunID) {
    const OwnedGunData* gun = GetOwnedWeaponData(type, gunID);
    return gun && gun->IsOwned();
}

// Types count from 1 and the equipped guns from index 0. A type without guns of its own has no
// place there, hence the check before the index.
int PlayerWeapons::GetEquipedWeapon(WeaponType type) {
    PrefsContainer& prefs = PlayerData::Prefs();
    return prefs.GetGuns(type) ? prefs.equipedWeapons[std::size_t(type) - 1] : 0;
}

void PlayerWeapons::EquipWeapon(WeaponType type, int gunID) {
    if (GetOwnedWeaponData(type, gunID)) PlayerData::Prefs().equipedWeapons[std::size_t(type) - 1] = gunID;
}

void PlayerWeapons::BuyWeapon(WeaponType type, int gunID) {
    OwnedGunData* gun = GetOwnedWeaponData(type, gunID);
    // Buying a gun again leaves its level as it is.
    if (gun && !gun->IsOwned()) {
        gun->status = ItemStatus::Owned;
        gun->UpgradeWeaponLevel();
    }
    // Nobody is offered what he has just bought.
    const int offered = PlayerData::Prefs().specialOfferPrefs.currentOfferId;
    const SpecialOffer* offer = global<GameDataHolder>().specialOffers.Find(offered);
    if (offer && IsOwned(WeaponType::SniperRifle, offer->GetOfferedGun())) GameTimers::End<SpecialOfferTimer>();
}

void PlayerWeapons::ResetOwnedGuns() {
    for (OwnedGunData& gun : PlayerData::Prefs().ownedSniperRifles) gun.Reset();
}

// The result of GetGuns is used unchecked, so a type may stand in this list only if GetGuns has a
// case for it.
void PlayerWeapons::CheckUpgradeImports() {
    for (const WeaponType type : {WeaponType::SniperRifle, WeaponType::Shotgun, WeaponType::AssaultRifle})
        for (OwnedGunData& gun : *PlayerData::Prefs().GetGuns(type)) gun.CheckImports();
}

void PlayerWeapons::ImportWeaponLevelEnded(WeaponType type, int gunID) {
    if (OwnedGunData* gun = GetOwnedWeaponData(type, gunID)) gun->ImportWeaponLevelEnded();
    global<Events>().onWeaponLevelImported.Raise(type, gunID);
}

void PlayerWeapons::ImportPartEnded(WeaponType type, int gunID, UpgradableParts part) {
    if (OwnedGunData* gun = GetOwnedWeaponData(type, gunID)) gun->UpgradePart(part);
    global<Events>().onPartImported.Raise(type, gunID, part);
}

}
