/*
 * Makes the deals for weapons, their parts, levels and addons. Each deal is a pair of functions:
 * the first gives the price, or none when the deal can't be made now, the second carries it out.
 * Both look up the weapon afresh when called. Deals for parts and levels remember the level at
 * which they were made, so an old one has no price once that level has risen. The second function
 * relies on the checks of the first and must run only after a price was given.
 */
#include "game/armory/WeaponDeals.h"

#include "game/content/AddonContentData.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/WeaponPart.h"
#include "game/economy/Deal.h"
#include "game/foundation/Constants.h"
#include "game/player/Lesson.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

// A negative amount means not for sale; 0 is a price like any other.
std::optional<Price> PriceOf(int itemID, int amount) {
    return amount >= 0 ? std::optional(Price{itemID, amount, true}) : std::nullopt;
}

// The part's state while `level` is what it has; none once it has risen.
PartState* PartAt(WeaponType type, int gunID, UpgradableParts part, int level) {
    OwnedGunData* gun = PlayerWeapons::GetOwnedWeaponData(type, gunID);
    // A weapon that isn't owned has no state to deal with, even if there is a record of it.
    PartState* state = gun && gun->IsOwned() ? gun->GetPartState(part) : nullptr;
    return state && state->level == level ? state : nullptr;
}

int LevelOf(WeaponType type, int gunID, UpgradableParts part) {
    const OwnedGunData* gun = PlayerWeapons::GetOwnedWeaponData(type, gunID);
    return gun ? gun->GetUpgradePartLvl(part) : 0;
}

// The step to the weapon's next level; none once it has been taken.
std::optional<WeaponLevel> NextLevelAt(WeaponType type, int gunID, int level) {
    const Gun* row = GameDataHolder::GetGun(type, gunID);
    const OwnedGunData* gun = PlayerWeapons::GetOwnedWeaponData(type, gunID);
    // The level must still be the one that the deal was made for, so the same step can't be paid
    // for twice.
    const bool isNext = row && gun && gun->IsOwned() && gun->weaponLevel == level;
    return isNext ? row->GetNextWeaponLevel(level) : std::nullopt;
}

void EquipIfBetter(WeaponType type, int gunID) {
    const Gun* equipped = GameDataHolder::GetGun(type, PlayerWeapons::GetEquipedWeapon(type));
    // The order of the guns decides what is better; at an equal order the equipped one stays.
    if (equipped && equipped->gunOrder >= GameDataHolder::GetGun(type, gunID)->gunOrder) return;
    PlayerWeapons::EquipWeapon(type, gunID);
}

}

int WeaponDeals::PriceInGold(const WeaponPart& part) {
    // The one place where the lesson makes parts free. Deals and plans both ask here, so that they
    // name the same price.
    return global<Lesson>().partsAreFree ? 0 : part.GetSoftUpgradeCost();
}

Deal WeaponDeals::Weapon(WeaponType type, int gunID, int itemID) {
    return {[=]() -> std::optional<Price> {
                const Gun* row = GameDataHolder::GetGun(type, gunID);
                const OwnedGunData* gun = PlayerWeapons::GetOwnedWeaponData(type, gunID);
                // A weapon not yet bought must have a record, but one that isn't marked as owned.
                if (!row || !gun || gun->IsOwned()) return {};
                const int price = itemID == Constants::GOLD_ID ? row->GetSoftPrice() : row->GetHardPrice();
                // Unlike with parts, 0 means that the weapon isn't sold for this item.
                return price > 0 ? PriceOf(itemID, price) : std::nullopt;
            },
            [=] {
                PlayerWeapons::BuyWeapon(type, gunID);
                // Comes after the purchase, so that the weapon is the player's when it is
                // equipped.
                EquipIfBetter(type, gunID);
            }};
}

Deal WeaponDeals::NextPart(WeaponType type, int gunID, UpgradableParts part, int itemID) {
    // Read when the deal is made, not when it is paid: if the part is at level 2, this deal is for
    // level 3 only.
    const int level = LevelOf(type, gunID, part);
    const auto next = [=] { return GameDataHolder::GetCurrentPart(type, gunID, part, level + 1); };
    return {[=]() -> std::optional<Price> {
                const PartState* state = PartAt(type, gunID, part, level);
                // The row is checked last, and the price below relies on its being there.
                if (!state || state->IsMaxed() || state->delivery.IsOnItsWay() || !next()) return {};
                return PriceOf(itemID, itemID == Constants::GOLD_ID ? PriceInGold(*next()) : next()->hardUpgradeCost);
            },
            [=] {
                OwnedGunData& gun = *PlayerWeapons::GetOwnedWeaponData(type, gunID);
                // Only parts bought for gold have to be waited for; any other payment, or an
                // import time of 0, raises the level at once.
                const int time = itemID == Constants::GOLD_ID ? next()->importTime : 0;
                if (time > 0) gun.StartImport(part, time);
                else gun.UpgradePart(part);
            }};
}

Deal WeaponDeals::SkipPart(WeaponType type, int gunID, UpgradableParts part) {
    const int level = LevelOf(type, gunID, part);
    return {[=]() -> std::optional<Price> {
                const PartState* state = PartAt(type, gunID, part, level);
                // The part under way is the one above the present level, so its row holds the cost
                // of skipping.
                const WeaponPart* next = GameDataHolder::GetCurrentPart(type, gunID, part, level + 1);
                return state ? GetSkipPrice(state->delivery, next ? next->skipCost : 0) : std::nullopt;
            },
            [=] { PlayerWeapons::GetOwnedWeaponData(type, gunID)->SkipImport(part); }};
}

Deal WeaponDeals::NextLevel(WeaponType type, int gunID) {
    const OwnedGunData* owned = PlayerWeapons::GetOwnedWeaponData(type, gunID);
    const int level = owned ? owned->weaponLevel : 0;
    return {
        [=]() -> std::optional<Price> {
            const auto next = NextLevelAt(type, gunID, level);
            // NextLevelAt gives a step only for an owned weapon, so its record can be used here
            // without another check.
            if (!next || PlayerWeapons::GetOwnedWeaponData(type, gunID)->levelDelivery.IsOnItsWay()) return {};
            return PriceOf(BlueprintsOf(type), next->blueprintsCost);
        },
        [=] {
            PlayerWeapons::GetOwnedWeaponData(type, gunID)->StartLevelImport(NextLevelAt(type, gunID, level)->waitTime);
        }};
}

Deal WeaponDeals::SkipLevel(WeaponType type, int gunID) {
    const OwnedGunData* owned = PlayerWeapons::GetOwnedWeaponData(type, gunID);
    const int level = owned ? owned->weaponLevel : 0;
    return {[=]() -> std::optional<Price> {
                const auto next = NextLevelAt(type, gunID, level);
                const OwnedGunData* gun = PlayerWeapons::GetOwnedWeaponData(type, gunID);
                // The record is touched only if there is a next step, which proves that it exists.
                return next ? GetSkipPrice(gun->levelDelivery, next->skipCost) : std::nullopt;
            },
            [=] {
                Lesson::Tell(Happened::LevelSkipped);
                PlayerWeapons::GetOwnedWeaponData(type, gunID)->SkipLevelImport();
            }};
}

Deal WeaponDeals::TakeOutAddon(WeaponType type, int gunID, int slotID) {
    return {[=]() -> std::optional<Price> {
                const OwnedGunData* gun = PlayerWeapons::GetOwnedWeaponData(type, gunID);
                // An empty slot gives no price, so the deal ends by itself once the addon is out.
                const AddonContentData* addon = gun ? gun->GetAddonSlot(slotID).GetAddon() : nullptr;
                return addon ? std::optional(Price{Constants::DIAMOND_ID, addon->diamondCost}) : std::nullopt;
            },
            [=] { PlayerWeapons::GetOwnedWeaponData(type, gunID)->RemoveAddonFromSlot(slotID); }};
}

}
