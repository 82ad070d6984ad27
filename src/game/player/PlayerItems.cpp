/*
 * Keeps the counts of the player's items within their limits and tells listeners when one changes.
 * Add and Spend look up the item's rule and both end in Change, which sends lootboxes to the
 * backpack, adds to the running totals and stores the new count in the saved state. Set goes
 * straight to the count, without totals or lootboxes, and Refill is a Set to the limit.
 */
#include "game/player/PlayerItems.h"

#include "game/content/ModificatorsManager.h"
#include "game/foundation/Constants.h"
#include "game/foundation/GlobalHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

#include <limits>
#include <map>

namespace game {

namespace {

using Totals = std::vector<int PrefsContainer::*>;

// The defaults suit an item with no row in the table: no totals, no limit, and its event raised at
// once.
struct Rule {
    int item = 0;
    Totals gained = {}, spent = {};
    const char* most = nullptr;  // the tuning value that limits it
    bool canBeTold = false;      // later, by the screen that counts it up
};

const Rule& RuleOf(int item) {
    using Prefs = PrefsContainer;
    static const Rule rules[] = {
        {.item = Constants::GOLD_ID,
         .gained = {&Prefs::totalGoldGained, &Prefs::softSinceLastBoss, &Prefs::softSinceLastStory,
                    &Prefs::softEarnedNoAds},
         .spent = {&Prefs::softSpent},
         .canBeTold = true},
        {.item = Constants::DIAMOND_ID,
         .gained = {&Prefs::hardEarnedNoAds},
         .spent = {&Prefs::hardSpent},
         .canBeTold = true},
        {.item = Constants::PVP_CURRENCY, .canBeTold = true},
        {.item = Constants::ENERGY_ID, .most = "MaximumEnergy"},
        {.item = Constants::EXTERMINATION_ENERGY_ID, .most = "MaximumExterminationEnergy"},
    };
    static const Rule others;
    const auto* const found = std::ranges::find(rules, item, &Rule::item);
    return found == std::end(rules) ? others : *found;
}

struct ItemEvents {
    std::map<int, Event<>> changed;  // by item
};

// The amount is signed and moves the count, while by is what the totals grow by: spending 50 gold
// passes -50 and 50, so the count falls and softSpent rises.
void Change(int item, int amount, const Totals& totals, int by, Told told) {
    if (item == Constants::SURVIVAL_POINTS_ID) return;  // those are kept for each map
    if (const int lootbox = Constants::GetLootboxOfItem(item))
        return PlayerData::Prefs().itemsBackPack.AddLootbox(lootbox, amount);
    for (const auto total : totals) {
        int& sum = PlayerData::Prefs().*total;
        sum = GlobalHelper::Sum(sum, by);
    }
    const int owned = GlobalHelper::Sum(PlayerItems::Get(item), amount);
    // With a limit of 20 and 18 owned, adding 5 leaves 20; spending 50 of 30 leaves 0.
    PlayerData::Prefs().SetItem(item, std::clamp(owned, 0, PlayerItems::GetMost(item)));
    // A request to tell later holds only for items whose rule allows it; for the others no screen
    // would raise the event.
    if (told == Told::Now || !RuleOf(item).canBeTold) PlayerItems::Changed(item).Raise();
}

}

int PlayerItems::Get(int item) { return PlayerData::Prefs().GetItem(item); }

void PlayerItems::Add(int item, int amount, Told told) {
    if (amount < 0) return Spend(item, amount, told);
    Change(item, amount, RuleOf(item).gained, amount, told);
}

void PlayerItems::Spend(int item, int amount, Told told) {
    Change(item, amount < 0 ? amount : -amount, RuleOf(item).spent, amount, told);
}

void PlayerItems::Set(int item, int amount) {
    PlayerData::Prefs().SetItem(item, std::clamp(amount, 0, GetMost(item)));
    Changed(item).Raise();
}

int PlayerItems::GetMost(int item) {
    const char* const most = RuleOf(item).most;
    return most ? ModificatorsManager::GetInt(most) : std::numeric_limits<int>::max();
}

void PlayerItems::Refill(int item) { Set(item, GetMost(item)); }

// The entry is made at the first request. Map entries don't move, so the reference stays good when
// other items are added.
Event<>& PlayerItems::Changed(int item) { return global<ItemEvents>().changed[item]; }

int BlueprintsOf(WeaponType type) {
    switch (type) {
    case WeaponType::SniperRifle: return Constants::SNIPER_RIFLE_BLUEPRINT;
    case WeaponType::Shotgun: return Constants::SHOTGUN_RIFLE_BLUEPRINT;
    case WeaponType::AssaultRifle: return Constants::ASSAULT_RIFLE_BLUEPRINT;
    case WeaponType::All: break;
    }
    return -1;
}

}
