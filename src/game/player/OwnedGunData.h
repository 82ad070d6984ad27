// One weapon of the player: bought or not, its level with the addon slots that it opens, and its six parts, with the
// deliveries under way. Who changes a record saves the state.
#pragma once

#include "engine/core/Date.h"
#include "game/armory/AddonSlotData.h"
#include "game/armory/UpgradableParts.h"
#include "game/player/ItemStatus.h"
#include "game/weapons/BaseGunStats.h"
#include "game/weapons/WeaponType.h"

#include <deque>

namespace game {

using namespace engine;

struct PartState {
    static constexpr int maxLevel = 6;

    PartState() = default;
    explicit PartState(UpgradableParts partType) : partType(partType) {}

    int level = 0;
    UpgradableParts partType = {};
    ImportState importState = ImportState::NoImport;
    std::optional<Date> importDate;

    int GetLevel() const;
    int GetLevelForScope() const { return std::max(GetLevel(), 1); }  // an old scope looks like one of level 1
    bool IsMaxed() const { return level >= maxLevel; }
    int SecondsToImport() const;  // below 0 once it is due
    void TrySetImport();          // the next level can be ordered with a delivery time
    void UpgradePart();
    void SetMax();
    void Reset();
    static std::string GetName(UpgradableParts part);  // in the player's language
    DESCRIBED(PartState)
};

struct OwnedGunData {
    OwnedGunData();
    OwnedGunData(WeaponType weaponType, int gunID);

    int gunID = 0;
    WeaponType weaponType = {};
    ImportState levelImportState = ImportState::NoImport;
    std::optional<Date> levelImportDate;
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
    bool SkipImport(UpgradableParts part);  // true when one ran: the caller charges it and upgrades the part

    void UpgradeWeaponLevel();
    void StartLevelImport(double seconds);
    bool SkipLevelImport();  // true when one ran, which this ends; the caller has charged it
    void ImportWeaponLevelEnded();
    int SecondsToLevelImport() const;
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
