// What the player fights with: weapons, addons, perk cards and the character.
#include "game/armory/WeaponStats.h"
#include "game/character/CharacterStats.h"
#include "game/content/GameDataHolder.h"
#include "game/content/SpecialOffer.h"
#include "game/foundation/Phase.h"
#include "game/player/GameTimers.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/player/ShopTimers.h"

namespace game {

// Gun numbers start at 1, so gun 1 is at index 0. A number of 0, a negative one, one past the end
// or a type without a list gives null, which callers must check.
OwnedGunData* PlayerData::GetOwnedWeaponData(WeaponType type, int gunID) {
    auto* guns = Prefs().GetGuns(type);
    return guns && gunID > 0 && gunID <= int(guns->size()) ? &(*guns)[std::size_t(gunID) - 1] : nullptr;
}

// 0 for a type without guns, a number that GetOwnedWeaponData answers with null.
int PlayerData::GetEquipedWeapon(WeaponType type) {
    return Prefs().GetGuns(type) ? Prefs().equipedWeapons[std::size_t(type) - 1] : 0;
}

// Saves the number of the gun and builds its stats anew from the record as it is now. Null or a
// type without guns changes nothing.
void PlayerData::EquipWeapon(WeaponType type, const OwnedGunData* ownedGun) {
    if (!ownedGun || !Prefs().GetGuns(type)) return;
    Prefs().equipedWeapons[std::size_t(type) - 1] = ownedGun->gunID;
    global<PlayerData>().equippedGun = std::make_shared<WeaponStats>(WeaponStats::GetOwnedWeaponStats(*ownedGun));
}

void PlayerData::LoadEquippedGun(WeaponType type) {
    // Cleared first because EquipWeapon returns early when no gun is found, and the old stats
    // would then stay in use.
    global<PlayerData>().equippedGun.reset();  // perhaps one that was lent
    EquipWeapon(type, GetOwnedWeaponData(type, GetEquipedWeapon(type)));
}

// Outside the menu the gun in hand stays as it is, whatever has changed in its record.
void PlayerData::TryUpdateEquippedGun() {
    if (Phase::Now() == LevelPhase::Menu) LoadEquippedGun(WeaponType::SniperRifle);
}

// Only a gun not yet owned gets the status and its level step, so a repeated call can't raise it
// again. The offer is checked in either case.
void PlayerData::BuyWeapon(WeaponType type, int gunID) {
    OwnedGunData* gun = GetOwnedWeaponData(type, gunID);
    if (gun && !gun->IsOwned()) {
        gun->status = ItemStatus::Owned;
        gun->UpgradeWeaponLevel();
    }
    // Nobody is offered what he has just bought.
    const SpecialOffer* offer = global<GameDataHolder>().specialOffers.Find(Prefs().specialOfferPrefs.currentOfferId);
    // An offer's gun number is looked up among the sniper rifles; without a current offer this is
    // null and no timer ends.
    const OwnedGunData* offered = offer ? GetOwnedWeaponData(WeaponType::SniperRifle, offer->GetGun()) : nullptr;
    if (offered && offered->IsOwned()) GameTimers::End<SpecialOfferTimer>();
}

void PlayerData::ImportWeaponLevelEnded(WeaponType type, int gunID) {
    if (OwnedGunData* gun = GetOwnedWeaponData(type, gunID)) gun->ImportWeaponLevelEnded();
    global<PlayerData>().onWeaponLevelImported.Raise(type, gunID);
}

void PlayerData::ImportPartEnded(WeaponType type, int gunID, UpgradableParts part) {
    if (OwnedGunData* gun = GetOwnedWeaponData(type, gunID)) gun->UpgradePart(part);
    global<PlayerData>().onPartImported.Raise(type, gunID, part);
}

// The list is used without a null check, so GetGuns must know each type named here.
void PlayerData::CheckUpgradeImports() {
    for (const WeaponType type : {WeaponType::SniperRifle, WeaponType::Shotgun, WeaponType::AssaultRifle})
        for (OwnedGunData& gun : *Prefs().GetGuns(type)) gun.CheckImports();
}

void PlayerData::ResetOwnedGuns() {
    for (OwnedGunData& gun : Prefs().ownedSniperRifles) gun.Reset();
}

void PlayerData::PutAddonInSlot(WeaponType type, int gunID, int slotID, int addonID) {
    if (OwnedGunData* gun = GetOwnedWeaponData(type, gunID)) gun->PutAddonInSlot(slotID, addonID);
}
void PlayerData::RemoveAddonFromSlot(WeaponType type, int gunID, int slotID) {
    if (OwnedGunData* gun = GetOwnedWeaponData(type, gunID)) gun->RemoveAddonFromSlot(slotID);
}
void PlayerData::AddonUsed(int addonID) { Prefs().itemsBackPack.UseAddon(addonID); }
void PlayerData::AddAddon(int addonID, int amount) { Prefs().itemsBackPack.AddAddon(addonID, amount); }
void PlayerData::AddPermamentPerk(int perkId) { Prefs().itemsBackPack.AddPermanentPerk(perkId); }
void PlayerData::AddTemporaryPerk(int perkId, int amount) { Prefs().itemsBackPack.AddTemporaryPerk(perkId, amount); }

void PlayerData::CharacterPartImportEnded(CharacterEqPart type, int orderId) {
    // The part is upgraded before the rating is worked out, and listeners come last, so they find
    // both up to date.
    if (auto* element = Prefs().characterPrefs.GetCharacterEquipment(type, orderId)) element->Upgrade();
    UpdateEquipment();
    global<PlayerData>().onCharacterPartImported.Raise(type, orderId);
}

// The reference stays good until the next call replaces the object, unless another shared pointer
// still holds it.
const CharacterStats& PlayerData::CalculateCharacterStats() {
    auto& stats = global<PlayerData>().characterStats;
    stats = std::make_shared<CharacterStats>(CharacterStats::LoadFromPrefs());
    return *stats;
}

void PlayerData::UpdateEquipment() { Prefs().characterPrefs.UpdateEquipmentRating(); }
void PlayerData::UpdateDecalEqRating() { Prefs().characterPrefs.UpdateDecalEqRating(); }

int PlayerData::GetDecalsEquipmentRating() {
    const CharacterPrefs& character = Prefs().characterPrefs;
    // A rating of 240 with a modifier of 15 gives 0.15 * 240 = 36, and 276 with the base added.
    // The division is done in float, as whole numbers would make it 0 below 100.
    return RoundToInt(float(character.decalEquipmentMod) / 100 * float(character.equipmentRating));
}
int PlayerData::GetEquipmentRatingWithDecals() {
    return Prefs().characterPrefs.equipmentRating + GetDecalsEquipmentRating();
}

}
