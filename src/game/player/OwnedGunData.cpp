/*
 * Holds the progress of one rifle: six parts with levels of their own, the rifle's level, and the
 * addon slots that come with it. Parts and rifle level are delivered separately, by UpgradeTimer
 * and WeaponLevelTimer, which are found by weapon type, gun id and, for parts, the part. The stats
 * are not stored but summed on demand from the content's part rows and the fitted addons. Work on
 * all parts goes through allParts and GetPartState, so a new part has to be added to both.
 */
#include "game/player/OwnedGunData.h"

#include "engine/core/Describe.h"
#include "game/content/AddonContentData.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/StringManager.h"
#include "game/content/WeaponPart.h"
#include "game/foundation/Constants.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerGoals.h"
#include "game/player/UpgradeTimer.h"

namespace game {

namespace {

constexpr UpgradableParts allParts[] = {UpgradableParts::Scope, UpgradableParts::Ammo,   UpgradableParts::Body,
                                        UpgradableParts::Grip,  UpgradableParts::Barrel, UpgradableParts::Magazine};

}

// Clamped on reading, so that a level outside the range in a saved state can't lead to rows that
// don't exist.
int PartState::GetLevel() const { return std::clamp(level, 0, maxLevel); }

void PartState::UpgradePart() {
    level = std::min(level + 1, maxLevel);
    delivery.state = ImportState::NoImport;
}

void PartState::SetMax() {
    level = maxLevel;
    delivery.state = ImportState::NoImport;
}

std::string PartState::GetName(UpgradableParts part) {
    // Indexed by the part's number, so the names must keep the order of UpgradableParts. A number
    // outside the list gives an empty name.
    constexpr const char* names[] = {"upgrade_part_scope", "upgrade_part_ammo",   "upgrade_part_body",
                                     "upgrade_part_grip",  "upgrade_part_barrel", "upgrade_part_magazine"};
    const auto place = std::size_t(part);
    return place < std::size(names) ? StringManager::Get(names[place]) : "";
}

OwnedGunData::OwnedGunData()
    : scopeUpgradeLvl(UpgradableParts::Scope), ammoUpgradeLvl(UpgradableParts::Ammo),
      bodyUpgradeLvl(UpgradableParts::Body), gripUpgradeLvl(UpgradableParts::Grip),
      barrelUpgradeLvl(UpgradableParts::Barrel), magazineUpgradeLvl(UpgradableParts::Magazine) {}

// Goes through the default constructor, which tells each PartState the part it stands for.
OwnedGunData::OwnedGunData(WeaponType weaponType, int gunID) : OwnedGunData() {
    this->weaponType = weaponType;
    this->gunID = gunID;
    levelDelivery.state = ImportState::ReadyForImport;
}

PartState* OwnedGunData::GetPartState(UpgradableParts part) {
    switch (part) {
    case UpgradableParts::Scope: return &scopeUpgradeLvl;
    case UpgradableParts::Ammo: return &ammoUpgradeLvl;
    case UpgradableParts::Body: return &bodyUpgradeLvl;
    case UpgradableParts::Grip: return &gripUpgradeLvl;
    case UpgradableParts::Barrel: return &barrelUpgradeLvl;
    case UpgradableParts::Magazine: return &magazineUpgradeLvl;
    }
    // Reached only with a value that is none of the enumerators; the methods that take a part from
    // outside check for it.
    return nullptr;
}
const PartState* OwnedGunData::GetPartState(UpgradableParts part) const {
    // Casting const away lets both versions share one switch. Nothing is written, and the result
    // is const again.
    return const_cast<OwnedGunData*>(this)->GetPartState(part);
}

int OwnedGunData::GetUpgradePartLvl(UpgradableParts part) const {
    const PartState* state = GetPartState(part);
    // -1 means no such part, as opposed to 0 for a part not yet upgraded.
    return state ? state->GetLevel() : -1;
}

void OwnedGunData::UpgradePart(UpgradableParts part) {
    PartState* state = GetPartState(part);
    if (!state) return;
    state->UpgradePart();
    // Checked after the upgrade, so the step that brings the last of the six parts to its end
    // counts for the bounty.
    if (CheckFullyUpgrade()) PlayerGoals::AddBountyProgress("upgrade_sniper_rifles", 1);
}

bool OwnedGunData::CheckFullyUpgrade() const {
    // Looks at the parts alone; weaponLevel and status don't matter here.
    return std::ranges::all_of(allParts,
                               [&](UpgradableParts part) { return GetPartState(part)->level == PartState::maxLevel; });
}

void OwnedGunData::StartImport(UpgradableParts part, double seconds) {
    if (PartState* state = GetPartState(part)) state->delivery.Start<UpgradeTimer>(seconds, weaponType, gunID, part);
}

bool OwnedGunData::SkipImport(UpgradableParts part) {
    PartState* state = GetPartState(part);
    return state && state->delivery.Skip<UpgradeTimer>(weaponType, gunID, part);
}

void OwnedGunData::UpgradeWeaponLevel() {
    const Gun* gun = GameDataHolder::GetGun(weaponType, gunID);
    // A rifle has as many levels as addon slots. For one that the content doesn't know, the
    // general limit applies.
    const int lastLevel = gun ? gun->maxAddonSlots : Constants::MOST_WEAPON_LEVELS;
    // Both conditions are needed: a rifle marked FullyUpgraded at level 3 goes on to 4 when the
    // table now allows 5, and its status goes back to Owned below.
    if (IsFullyUpgraded() && weaponLevel >= lastLevel) return;  // newer tables may have more levels
    ++weaponLevel;
    status = weaponLevel >= lastLevel ? ItemStatus::FullyUpgraded : ItemStatus::Owned;
    // The size before the insertion becomes the id, so each new slot's id is its index. The slot
    // methods below rely on that when they index by slotID.
    addonSlots.push_back({.slotID = int(addonSlots.size()), .unlocked = true});
}

void OwnedGunData::StartLevelImport(double seconds) {
    levelDelivery.Start<WeaponLevelTimer>(seconds, weaponType, gunID);
}

bool OwnedGunData::SkipLevelImport() { return levelDelivery.Skip<WeaponLevelTimer>(weaponType, gunID); }

void OwnedGunData::ImportWeaponLevelEnded() {
    // Cleared first, so that whoever hears of the arrival no longer finds a delivery under way.
    // LevelArrived is told with the old level still in place, LevelReached with the new one.
    levelDelivery = {ImportState::ReadyForImport};
    Lesson::Tell(Happened::LevelArrived);
    UpgradeWeaponLevel();
    Lesson::Tell(Happened::LevelReached);
}

void OwnedGunData::CheckImports() {
    const Gun* gun = GameDataHolder::GetGun(weaponType, gunID);
    if (!gun) return;  // a later version's
    // The waiting time is that of the level to come, not of the present one; 0 stands for a level
    // without a row.
    const auto nextLevel = gun->GetNextWeaponLevel(weaponLevel);
    levelDelivery.Continue<WeaponLevelTimer>(nextLevel ? nextLevel->waitTime : 0, weaponType, gunID);
    for (const UpgradableParts part : allParts) {
        PartState& state = *GetPartState(part);
        // Uses the clamped level plus one. Past the last level there may be no row, and then the
        // time passed on is 0.
        const WeaponPart* next = GameDataHolder::GetCurrentPart(weaponType, gunID, part, state.GetLevel() + 1);
        state.delivery.Continue<UpgradeTimer>(next ? next->importTime : 0, weaponType, gunID, part);
    }
}

AddonSlotData OwnedGunData::GetAddonSlot(int slotID) const {
    if (slotID >= 0 && slotID < int(addonSlots.size())) return addonSlots[std::size_t(slotID)];
    // A slot that doesn't exist yet comes back as a default one with the id asked for. The result
    // is a copy, so changing it doesn't change the rifle.
    return {.slotID = slotID};
}

void OwnedGunData::PutAddonInSlot(int slotID, int addonID) {
    // Only slots gained with a level can be filled; any other id is ignored and doesn't count for
    // the bounty. The backpack is not touched here, so the caller has to take the addon out of it.
    if (slotID < 0 || slotID >= int(addonSlots.size())) return;
    addonSlots[std::size_t(slotID)].SetAddon(addonID);
    PlayerGoals::AddBountyProgress("equip_mod", 1);
}

void OwnedGunData::RemoveAddonFromSlot(int slotID) {
    if (slotID < 0 || slotID >= int(addonSlots.size())) return;
    // The addon that this gives back is dropped. A caller that wants it in the backpack has to
    // read the slot beforehand.
    addonSlots[std::size_t(slotID)].RemoveAndReturnAddon();
}

const AddonSlotData* OwnedGunData::FindInstalledAddon(AddonType type) const {
    const auto found = std::ranges::find_if(addonSlots, [&](const auto& slot) { return slot.IsAddonType(type); });
    // Points into addonSlots, so it holds only until the rifle gains a level, which adds a slot
    // and may move them all.
    return found == addonSlots.end() ? nullptr : &*found;
}

AddonContentData OwnedGunData::SumWeaponAddons() const {
    AddonContentData sum;
    for (const AddonSlotData& slot : addonSlots)
        if (const AddonContentData* addon = slot.GetAddon()) sum.Sum(*addon);
    return sum;
}

BaseGunStats OwnedGunData::SumParts() const {
    BaseGunStats sum;
    for (const UpgradableParts part : allParts) {
        const int level = GetUpgradePartLvl(part);
        // Only the row of the present level is added, so each row has to hold the whole gain up to
        // its level: a part at level 3 reads row 3, not rows 1 to 3. Level 0 adds nothing.
        const WeaponPart* row = level > 0 ? GameDataHolder::GetCurrentPart(weaponType, gunID, part, level) : nullptr;
        if (!row) continue;
        sum = sum + BaseGunStats{.maxZoom = row->zoomUpgradeTotal,
                                 .damage = row->damageUpgradeTotal,
                                 .stability = row->stabilityUpgradeTotal,
                                 .magazineSize = row->magazineSizeUpgradeTotal,
                                 .reloadTime = row->reloadTimeUpgradeTotal,
                                 .lifeDetectionTime = row->lifeDetectionUpgradeTotal};
    }
    return sum;
}

int OwnedGunData::GetScopeNo() const {
    const WeaponPart* scope =
        GameDataHolder::GetCurrentPart(weaponType, gunID, UpgradableParts::Scope, scopeUpgradeLvl.GetLevelForScope());
    return scope ? scope->scopeId : 0;
}

void OwnedGunData::MaxGun() {
    for (const UpgradableParts part : allParts) {
        PartState& state = *GetPartState(part);  // a rifle that is lent may also be the player's, who waits for his own
        // Timers are found by type, id and part, not by object, so a lent copy would hit those of
        // the player's own rifle. The copy's own delivery state tells whether the timer can be its
        // own. weaponLevel and status stay as they are.
        if (state.delivery.IsOnItsWay()) GameTimers::Remove<UpgradeTimer>(weaponType, gunID, part);
        state.SetMax();
    }
}

void OwnedGunData::Reset() {
    // Stops all timers whatever the delivery states say, so this is for the player's own rifle,
    // not a lent one. It must come before the assignment, which forgets the deliveries but doesn't
    // stop their timers.
    for (const UpgradableParts part : allParts) GameTimers::Remove<UpgradeTimer>(weaponType, gunID, part);
    GameTimers::Remove<WeaponLevelTimer>(weaponType, gunID);
    *this = OwnedGunData(weaponType, gunID);
}

DESCRIBE(PartState) {
    FIELDS(level, partType);
    // Both parts of the delivery are saved as fields of the part, under names that existing saved
    // states already use.
    SAVED_AS(delivery.state, "importState");
    SAVED_AS(delivery.date, "importDate");
}

DESCRIBE(OwnedGunData) {
    FIELDS(gunID, weaponType);
    // The rifle's own delivery needs other names than those of its parts, which are saved within
    // their PartState.
    SAVED_AS(levelDelivery.state, "levelImportState");
    SAVED_AS(levelDelivery.date, "levelImportDate");
    FIELDS(status, addonSlots, weaponLevel, scopeUpgradeLvl, ammoUpgradeLvl, bodyUpgradeLvl, gripUpgradeLvl,
           barrelUpgradeLvl, magazineUpgradeLvl);
}

}
