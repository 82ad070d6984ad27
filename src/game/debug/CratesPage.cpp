// Draws crates and merges perk cards without giving anything: those of the game, and one made by hand. What has several
// numbers takes them between semicolons.
#include "game/content/LootboxData.h"
#include "game/content/TSVData.h"
#include "game/debug/DebugPages.h"
#include "game/economy/LootboxDraw.h"
#include "game/player/ItemsBackpack.h"

namespace game {

namespace {

// The page is drawn anew in each frame, so what was entered and drawn has to outlast it. The
// backpack is separate from the player's.
struct Tried {
    LootboxData crate;
    ItemsBackpack backpack;
    std::string drawn;
};

// Null stands for a crate number that wasn't found, which reads differently from a crate that gave
// nothing.
std::string Draw(const LootboxData* crate) {
    if (!crate) return "there is none";
    std::string text;
    for (const RewardedItem& reward : DrawRewards(*crate))
        text +=
            NameOf(reward.type) + " " + std::to_string(reward.rewardId) + " x " + std::to_string(reward.amount) + "\n";
    return text.empty() ? "nothing" : text;
}

// Gives nothing until the button is pressed, and nothing for text that doesn't parse. Otherwise
// there are exactly count numbers, so callers may index freely: with a count of 4, "50;1" becomes
// 50, 1, 0, 0, and a fifth number is dropped.
std::optional<std::vector<int>> Numbers(const std::string& label, std::size_t count) {
    std::vector<int> numbers;
    const std::optional<std::string> text = DebugInput(label);
    if (!text || !ParseCell(*text, numbers)) return {};
    numbers.resize(count);
    return numbers;
}

void ShowOwnCrate(LootboxData& crate) {
    const std::string addItem = "Add Item: chance;min;max;id";
    if (const auto item = Numbers(addItem, 4)) {
        crate.itemRewards.push_back({(*item)[0], (*item)[1], (*item)[2], (*item)[3]});
        // Reached only once the item is added; text that didn't parse stays in the field to be
        // corrected.
        ClearDebugInput(addItem);
    }
    // Levels are typed from 1 but stored from 0: 3 gives itemLevel 2. With 0, a negative number or
    // no number at all, the perk is random.
    if (const auto level = DebugNumber("Add Perk: level", 0))
        crate.perkRewards.push_back(
            {.type = RewardType::Perk, .itemLevel = *level - 1, .isRandom = *level <= 0, .amount = 1});
    DebugRow();
    if (const auto chances = Numbers("Perk Chances", 12))
        crate.perkDraw.chance.assign(chances->begin(), chances->end());
    if (const auto limits = Numbers("Perk Limits", 6)) crate.perkDraw.limit = *limits;
    // Empties the two reward lists only; the chances and limits stay.
    if (DebugButton("Clear Data")) {
        crate.itemRewards.clear();
        crate.perkRewards.clear();
    }
    DebugLabel(std::to_string(crate.itemRewards.size()) + " items, " + std::to_string(crate.perkRewards.size()) +
               " perks");
}

}

void CratesPage() {
    auto& tried = global<Tried>();
    ShowOwnCrate(tried.crate);
    if (DebugButton("Test Custom")) tried.drawn = Draw(&tried.crate);
    DebugRow();
    // The result stays in view until the next draw, by either button, replaces it.
    if (const auto id = DebugNumber("Draw Crate", 0)) tried.drawn = Draw(LootboxData::Get(*id));
    DebugLabel(tried.drawn);
    DebugRow();
    // Text that is no number counts as perk 1.
    if (const auto id = DebugNumber("Merge Perm Perk", 1)) tried.backpack.AddPermanentPerk(*id);
    if (const auto id = DebugNumber("Merge Temp Perk", 1)) tried.backpack.AddTemporaryPerk(*id, 1);
    for (const OwnedPerk& perk : tried.backpack.perks)
        DebugLabel("perk " + std::to_string(perk.id) + " x " + std::to_string(perk.amount) + ", xp " +
                   std::to_string(perk.xp));
}

}
