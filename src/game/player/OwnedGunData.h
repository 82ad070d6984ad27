// One weapon of the player: bought or not, its level with the addon slots that it opens, and its six parts, with the
// deliveries under way. Who changes a record saves the state.
#pragma once

#include "engine/core/Date.h"
#include "game/content/BaseGunStats.h"
#include "game/content/UpgradableParts.h"
#include "game/content/WeaponType.h"
#include "game/player/AddonSlotData.h"
#include "game/player/Delivery.h"

#include <deque>

namespace game {

using namespace engine;

struct PartState {
    static constexpr int maxLevel = 6;

    PartState() = default;
    explicit PartState(UpgradableParts partType) : partType(partType) {}

    int level = 0;
    UpgradableParts partType = {};
    Delivery delivery;  // of its next level

    int GetLevel() const;
    int GetLevelForScope() const { return std::max(GetLevel(), 1); }  // an old scope looks like one of level 1
    bool IsMaxed() const { return level >= maxLevel; }
    int SecondsToImport() const { return delivery.SecondsLeft(); }
    void UpgradePart();
    void SetMax();
    static std::string GetName(UpgradableParts part);  // in the player's language
    DESCRIBED(PartState)
};

struct OwnedGunData {
    OwnedGunData();
    OwnedGunData(WeaponType weaponType, int gunID);

    int gunID = 0;
    WeaponType weaponType = {};
    Delivery levelDelivery;  // of its next level
    ItemStatus status = ItemStatus::NotOwned;
    std::deque<AddonSlotData> addonSlots;  // one for each weapon level
    int weaponLevel = 0;
    PartState scopeUpgradeLvl, ammoUpgradeLvl, bodyUpgradeLvl, gripUpgradeLvl, barrelUpgradeLvl, magazineUpgradeLvl;

    bool IsOwned() const { return status != ItemStatus::NotOwned; }
    bool IsFullyUpgraded() const { return status == ItemStatus::FullyUpgraded; }

    PartState* GetPartState(UpgradableParts part);  // none for an unknown part
    const PartState* GetPartState(UpgradableParts part) const;
    int GetUpgradePartLvl(UpgradableParts part) const;  // -1 for an unknown part
    void UpgradePart(UpgradableParts part);
    void StartImport(UpgradableParts part, double seconds);
    bool SkipImport(UpgradableParts part);  // it comes now. False when none is on its way

    void UpgradeWeaponLevel();
    void StartLevelImport(double seconds);
    bool SkipLevelImport();
    void ImportWeaponLevelEnded();
    int SecondsToLevelImport() const { return levelDelivery.SecondsLeft(); }
    void CheckImports();  // after a start

    AddonSlotData GetAddonSlot(int slotID) const;  // a locked one beyond the weapon's level
    void PutAddonInSlot(int slotID, int addonID);
    void RemoveAddonFromSlot(int slotID);
    const AddonSlotData* FindInstalledAddon(AddonType type) const;  // none when there is none
    AddonContentData SumWeaponAddons() const;

    BaseGunStats SumParts() const;  // what they add to the gun
    int GetScopeNo() const;         // of the scope's model

    void MaxGun();
    void Reset();
    DESCRIBED(OwnedGunData)

private:
    bool CheckFullyUpgrade() const;
};

}
