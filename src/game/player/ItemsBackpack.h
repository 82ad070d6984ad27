// What the player owns and has not placed: addons, perk cards and unopened lootboxes.
#pragma once

#include "game/content/AddonType.h"
#include "game/content/Quality.h"
#include "game/content/WeaponType.h"
#include "game/player/OwnedPerk.h"

#include <functional>
#include <vector>

namespace game {

struct PerkSlotPrefs;

struct ItemsBackpack {
    struct OwnedAddon {
        int id = 0;
        WeaponType weaponType = {};
        Quality quality = {};
        AddonType addonType = {};
        DESCRIBED(OwnedAddon)
    };
    struct PrefsLootbox {
        int id = 0;
        int amount = 0;
        DESCRIBED(PrefsLootbox)
    };

    std::vector<OwnedAddon> ownedAddons;  // each copy, in the order acquired
    std::vector<OwnedPerk> perks;         // one permanent card of a type, one stack of a temporary one
    std::vector<PrefsLootbox> lootboxes;

    int GetBackpackLootbox(int lootboxId) const;
    void AddLootbox(int lootboxId, int amount);  // a negative amount takes boxes out

    std::vector<OwnedAddon> GetAllAddons() const;  // the best first
    std::vector<OwnedAddon> GetAllAddonsFiltered(const std::function<bool(const OwnedAddon&)>& mask) const;
    void AddAddon(int addonID, int amount);
    void UseAddon(int addonID);                  // takes one out
    void DestroyAddon(const OwnedAddon& addon);  // and all its equals

    OwnedPerk* FindPerk(PerkCategory category, PerkTypes type);
    OwnedPerk* FindPerk(PerkCategory category, int id);
    OwnedPerk* FindPerk(const PerkSlotPrefs& slot);  // the card that lies there; of a temporary one its stack
    std::vector<OwnedPerk> GetNonUsedPerks() const;  // permanent ones first, then by level
    OwnedPerk GetBackpackPerkByOrder(int index) const;
    void AddPermanentPerk(int perkId);  // merged into a card of its type
    void AddTemporaryPerk(int perkId, int amount);
    void PerkUsed(const OwnedPerk& card, int slotNo);
    void RemovePerkFromSlot(PerkCategory category, int perkId);
    DESCRIBED(ItemsBackpack)
};

}
