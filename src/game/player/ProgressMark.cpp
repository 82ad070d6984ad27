/*
 * Boils a player's state down to a short string, so that two copies can be compared without their
 * documents, and orders two copies by totals. MarkOf begins with the saved backpack, appends
 * numbers in a fixed order, from totals and items through guns and clothes to crates, and hashes
 * the whole text. A change to what is appended, or to its order, can give an unchanged state
 * another mark.
 */
#include "game/player/ProgressMark.h"

#include "engine/core/SafeFile.h"
#include "engine/core/Saved.h"
#include "game/foundation/Constants.h"
#include "game/player/PrefsContainer.h"

#include <set>

namespace game {

namespace {

bool ComesWithTime(int item) {
    using namespace Constants;
    return item == ENERGY_ID || item == EXTERMINATION_ENERGY_ID || item == EXTERMINATION_TOKEN_ID;
}

}

std::string MarkOf(const PrefsContainer& progress) {
    // Addons and cards are the same wherever he has put them.
    ItemsBackpack bag = progress.itemsBackPack;
    // Addons from the bag and from the guns share this sorted pool, so moving one to a gun leaves
    // the text as it was; duplicates are kept and count.
    std::multiset<int> addons;
    // The exchange also empties the list in the copied bag, so Save doesn't write the addons a
    // second time by place.
    for (const auto& addon : std::exchange(bag.ownedAddons, {})) addons.insert(addon.id);
    for (OwnedPerk& card : bag.perks) card.perkSlotNo.reset();
    std::string all = Save(bag);
    const auto add = [&all](long long number) { all += " " + std::to_string(number); };
    // A level on its way counts as reached: level 2 with a delivery gives 3, just like level 3
    // without one.
    const auto addLevel = [&](int level, const Delivery& next) { add(level + next.IsOnItsWay()); };
    for (const int total : {progress.totalGoldGained, progress.softSpent, progress.hardSpent}) add(total);
    // Amounts of zero are skipped, so a longer list with empty entries gives the same mark.
    for (int item = 0; item < int(progress.items.size()); ++item)
        if (const int amount = progress.GetItem(item); amount != 0 && !ComesWithTime(item)) add(item), add(amount);
    for (const TierProgress& tier : progress.tierProgress) add(tier.tierStoryMissionNo), add(tier.tierBossMissionNo);
    // Many things have the same price: what he has left doesn't tell which he has bought.
    for (const OwnedGunData* rifle : progress.OwnedRifles()) {
        add(rifle->gunID), addLevel(rifle->weaponLevel, rifle->levelDelivery);
        for (const PartState* part : {&rifle->scopeUpgradeLvl, &rifle->ammoUpgradeLvl, &rifle->bodyUpgradeLvl,
                                      &rifle->gripUpgradeLvl, &rifle->barrelUpgradeLvl, &rifle->magazineUpgradeLvl})
            addLevel(part->level, part->delivery);
        for (const AddonSlotData& slot : rifle->addonSlots)
            if (!slot.IsEmpty()) addons.insert(slot.addonPlaced);
    }
    for (const int addon : addons) add(addon);
    const CharacterPrefs& hunter = progress.characterPrefs;
    for (const auto* garments : {&hunter.ownedSkin, &hunter.ownedHead, &hunter.ownedMask, &hunter.ownedBackpack,
                                 &hunter.ownedBody, &hunter.ownedPants, &hunter.ownedShoes})
        for (const OwnedCharacterEquipment& garment : *garments)
            if (garment.IsOwned())
                add(int(garment.partType)), add(garment.orderId), addLevel(garment.upgradeLevel, garment.delivery);
    const auto addPatterns = [&](const auto& slots) {
        for (const TimedSlot& slot : slots)
            if (slot.endDateEpoch) add(*slot.endDateEpoch);  // which stays
    };
    addPatterns(hunter.camouflageSlots), addPatterns(hunter.decalSlots);
    for (const LootboxSlot& slot : progress.pvpLootboxes.pvpLootboxSlots) {
        using enum LootboxSlot::SlotState;
        add(slot.state == Empty ? 0 : slot.lootboxId);
        // Full gives 0, while Unlocking and ReadyToOpen both give 1.
        add(slot.state == Unlocking || slot.state == ReadyToOpen);  // the hours between come by themselves
    }
    return engine::SumOf(all).substr(8);  // short: a thousand of them go with the account
}

// Equal totals give true both ways, and mixed ones false both ways: 500 gold with 50 spent against
// 700 with 40.
bool IsNoFurther(const PrefsContainer& copy, const PrefsContainer& other) {
    constexpr int experience = Constants::XP_ID;
    return copy.totalGoldGained <= other.totalGoldGained && copy.softSpent <= other.softSpent &&
           copy.hardSpent <= other.hardSpent && copy.GetItem(experience) <= other.GetItem(experience);
}

}
