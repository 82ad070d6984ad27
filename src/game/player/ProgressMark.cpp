#include "game/player/ProgressMark.h"

#include "engine/core/SafeFile.h"
#include "engine/core/Saved.h"
#include "game/foundation/Constants.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

bool ComesWithTime(int item) {
    using namespace Constants;
    return item == ENERGY_ID || item == EXTERMINATION_ENERGY_ID || item == EXTERMINATION_TOKEN_ID;
}

}

std::string MarkOf(const PrefsContainer& progress) {
    std::string all = Save(progress.itemsBackPack);
    const auto add = [&all](int number) { all += " " + std::to_string(number); };
    for (const int total : {progress.totalGoldGained, progress.softSpent, progress.hardSpent}) add(total);
    for (int item = 0; item < int(progress.items.size()); ++item)
        if (const int amount = progress.GetItem(item); amount != 0 && !ComesWithTime(item)) add(item), add(amount);
    for (const TierProgress& tier : progress.tierProgress) add(tier.tierStoryMissionNo), add(tier.tierBossMissionNo);
    for (const OwnedGunData* rifle : progress.OwnedRifles()) add(rifle->gunID);
    for (const LootboxSlot& slot : progress.pvpLootboxes.pvpLootboxSlots) {
        using enum LootboxSlot::SlotState;
        add(slot.state == Empty ? 0 : slot.lootboxId);
        add(slot.state == Unlocking || slot.state == ReadyToOpen);  // the hours between come by themselves
    }
    return engine::SumOf(all);
}

bool IsNoFurther(const PrefsContainer& copy, const PrefsContainer& other) {
    constexpr int experience = Constants::XP_ID;
    return copy.totalGoldGained <= other.totalGoldGained && copy.softSpent <= other.softSpent &&
           copy.hardSpent <= other.hardSpent && copy.GetItem(experience) <= other.GetItem(experience);
}

}
