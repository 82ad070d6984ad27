/*
 * Keeps the lists of unplaced addons, perk cards and lootboxes, and changes them as things are
 * gained, placed or used up. Addons are stored copy by copy, while lootboxes and temporary perks
 * are counted in one entry per id. A permanent perk is one card per type, which grows by merging
 * and stays in the list while it lies in a slot. The finders give pointers into these lists, which
 * hold only until the list next grows or shrinks.
 */
#include "game/player/ItemsBackpack.h"

#include "engine/core/Describe.h"
#include "game/content/AddonContentData.h"
#include "game/content/PerkContentData.h"
#include "game/content/PerkLevelsContentData.h"
#include "game/foundation/GlobalHelper.h"
#include "game/player/PerkSlotPrefs.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

// Works for const and mutable lists alike; the pointer is const when the list is.
template<class List, class Condition> auto FindIn(List& list, Condition condition) {
    const auto found = std::ranges::find_if(list, condition);
    return found == list.end() ? nullptr : &*found;
}

}

int ItemsBackpack::GetBackpackLootbox(int lootboxId) const {
    const PrefsLootbox* box = FindIn(lootboxes, [&](const auto& owned) { return owned.id == lootboxId; });
    return box ? box->amount : 0;
}

void ItemsBackpack::AddLootbox(int lootboxId, int amount) {
    // Taking out more than there are leaves 0: 2 boxes and an amount of -5 give 0, not -3. The
    // entry itself stays. A negative amount for a box that isn't listed does nothing.
    if (PrefsLootbox* box = FindIn(lootboxes, [&](const auto& owned) { return owned.id == lootboxId; }))
        box->amount = std::max(GlobalHelper::Sum(box->amount, amount), 0);
    else if (amount > 0) lootboxes.push_back({lootboxId, amount});
}

// Things that the content doesn't know come from another version. They are kept, but nobody can use them here.
std::vector<ItemsBackpack::OwnedAddon> ItemsBackpack::GetAllAddons() const {
    auto sorted = ownedAddons;
    // Erases from the copy only, so the unknown addons stay in ownedAddons.
    std::erase_if(sorted, [](const OwnedAddon& addon) { return !AddonContentData::Get(addon.id); });
    // Negating the quality puts the highest first, while equal qualities still go by rising id.
    std::ranges::sort(sorted, {}, [](const OwnedAddon& addon) { return std::pair(-int(addon.quality), addon.id); });
    return sorted;
}

std::vector<ItemsBackpack::OwnedAddon>
ItemsBackpack::GetAllAddonsFiltered(const std::function<bool(const OwnedAddon&)>& mask) const {
    auto sorted = GetAllAddons();
    std::erase_if(sorted, [&](const OwnedAddon& addon) { return !mask(addon); });
    return sorted;
}

void ItemsBackpack::AddAddon(int addonID, int amount) {
    const AddonContentData* content = AddonContentData::Get(addonID);
    // Without content the loop doesn't run at all, because quality and type have to come from
    // there.
    for (int i = 0; content && i < amount; ++i)
        ownedAddons.push_back({addonID, WeaponType::All, content->quality, content->addonType});
}

void ItemsBackpack::UseAddon(int addonID) {
    // Copies with one id are interchangeable here, so the first, which is the oldest, goes.
    const auto found = std::ranges::find(ownedAddons, addonID, &OwnedAddon::id);
    if (found != ownedAddons.end()) ownedAddons.erase(found);
}

void ItemsBackpack::DestroyAddon(const OwnedAddon& addon) {
    // The addon is captured by value: the caller may pass an element of this very list, and
    // erase_if moves other elements over it while it compares.
    std::erase_if(ownedAddons, [addon](const OwnedAddon& other) {
        return other.id == addon.id && other.quality == addon.quality && other.addonType == addon.addonType;
    });
}

OwnedPerk* ItemsBackpack::FindPerk(PerkCategory category, PerkTypes type) {
    return FindIn(perks, [&](const auto& perk) { return perk.category == category && perk.type == type; });
}

OwnedPerk* ItemsBackpack::FindPerk(const PerkSlotPrefs& slot) { return FindPerk(slot.category, slot.perkId); }

OwnedPerk* ItemsBackpack::FindPerk(PerkCategory category, int id) {
    return FindIn(perks, [&](const auto& perk) { return perk.category == category && perk.id == id; });
}

std::vector<OwnedPerk> ItemsBackpack::GetNonUsedPerks() const {
    std::vector<OwnedPerk> unused;
    std::ranges::copy_if(perks, std::back_inserter(unused),
                         [](const auto& perk) { return !perk.perkSlotNo && GetPerkContent(perk.category, perk.id); });
    // Sorts downwards by category and then level. Being stable, it leaves cards that are equal in
    // both in the order of the backpack.
    std::ranges::stable_sort(unused, std::greater(),
                             [](const auto& perk) { return std::pair(perk.category, perk.GetLevel()); });
    return unused;
}

OwnedPerk ItemsBackpack::GetBackpackPerkByOrder(int index) const {
    // Any index outside the list gives a default card, so callers needn't check the size first.
    return index >= 0 && index < int(perks.size()) ? perks[std::size_t(index)] : OwnedPerk();
}

void ItemsBackpack::AddPermanentPerk(int perkId) {
    const auto* content = PermanentPerkContentData::Get(perkId);
    if (!content) return;
    // Looked up by type, not id, because Merge can change the id of the card that is owned.
    OwnedPerk* owned = FindPerk(PerkCategory::Permanent, content->type);
    if (!owned) {
        perks.push_back({true, perkId, PerkCategory::Permanent, 1, 0, {}, content->type});
        return;
    }
    const auto* level = PerkLevelsContentData::Get(content->levelId);
    const int oldId = owned->id;
    // The XP comes from the level of the card that was added, not of the one that takes it in.
    // Without a row for that level it is 0.
    owned->Merge(level ? level->mergeXP : 0);
    // A slot refers to its card by id, so the character has to learn of both the old and the new
    // one; hence oldId is read before the merge.
    if (owned->perkSlotNo) PlayerData::Prefs().characterPrefs.OnPerkMerged(PerkCategory::Permanent, oldId, owned->id);
}

void ItemsBackpack::AddTemporaryPerk(int perkId, int amount) {
    const auto* content = TemporaryPerkContentData::Get(perkId);
    if (!content || amount < 1) return;
    // Temporary perks stack by id, so two of the same type but with different ids make two stacks.
    if (OwnedPerk* stack = FindPerk(PerkCategory::Temporary, perkId))
        stack->amount = GlobalHelper::Sum(stack->amount, amount);
    else perks.push_back({true, perkId, PerkCategory::Temporary, amount, 0, {}, content->type});
}

void ItemsBackpack::PerkUsed(const OwnedPerk& card, int slotNo) {
    // The card may be a copy, such as GetNonUsedPerks gives, so the change is made to the entry in
    // the list.
    OwnedPerk* owned = card.valid ? FindPerk(card.category, card.id) : nullptr;
    if (!owned) return;
    // A permanent card stays and notes its slot. A temporary one is spent: a stack of 2 becomes 1,
    // and a stack of 1 is erased, its index found from the pointer.
    if (owned->category == PerkCategory::Permanent) owned->perkSlotNo = slotNo;
    else if (--owned->amount < 1) perks.erase(perks.begin() + (owned - perks.data()));
}

void ItemsBackpack::RemovePerkFromSlot(PerkCategory category, int perkId) {
    // Temporary perks never note a slot in PerkUsed, so there is nothing to undo for them.
    OwnedPerk* owned = category == PerkCategory::Permanent ? FindPerk(category, perkId) : nullptr;
    if (owned) owned->perkSlotNo.reset();
}

DESCRIBE(ItemsBackpack::OwnedAddon) { FIELDS(id, weaponType, quality, addonType); }
DESCRIBE(ItemsBackpack::PrefsLootbox) { FIELDS(id, amount); }
DESCRIBE(ItemsBackpack) { FIELDS(ownedAddons, perks, lootboxes); }

}
