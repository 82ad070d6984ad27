/*
 * Rolls the content of a crate into a list of rewards and gives nothing to the player itself.
 * Items are drawn first, then perks, then mods, the last two with limits that their draws use up.
 * Kind and level are folded into a single id. The bonus for a video is drawn apart and appended to
 * the caller's list.
 */
#include "game/economy/LootboxDraw.h"

#include "engine/core/Log.h"
#include "game/content/LootboxData.h"
#include "game/foundation/Constants.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/Lists.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

constexpr int perkTypes = 12, permanentLevels = 15, temporaryLevels = 5, addonKinds = 6, addonQualities = 5;

// The levels of one kind lie side by side, with kinds counted from 1: level 3 of kind 2, at 15
// levels a kind, is 3 + 15 = 18.
int IdOf(int level, int kind, int levels) { return level + (kind - 1) * levels; }

RewardedItem RandomMod(int quality, int amount) {
    // RandomWhole leaves out its upper end, so the + 1 lets the last kind be drawn, too.
    return {RewardType::Mod, IdOf(quality, RandomWhole(1, addonKinds + 1), addonQualities), amount};
}

RewardedItem RandomTemporaryPerk(int level, int amount) {
    return {RewardType::TemporaryPerk, IdOf(level, RandomWhole(1, perkTypes + 1), temporaryLevels), amount};
}

// A perk of a type that the player can still improve, if there is one.
RewardedItem RandomPermanentPerk(int level, int amount) {
    std::vector<int> types;
    for (int type = 1; type <= perkTypes; ++type) types.push_back(type);
    int type = 0;
    const OwnedPerk* owned = nullptr;
    // Types are taken out as they are tried, so this ends after twelve at the latest; if all are
    // maxed, the last one tried is given all the same.
    do {
        type = PopRandom(types);
        owned = PlayerData::Prefs().itemsBackPack.FindPerk(PerkCategory::Permanent, PerkTypes(type));
    } while (owned && owned->IsMaxed() && !types.empty());
    return {RewardType::PermanentPerk, IdOf(level, type, permanentLevels), amount};
}

// Of the twelve weights, the first six lead to permanent perks and the last six to temporary ones, of level 1 to 5;
// the first of each six is 0.
RewardedItem DrawPerk(const LootboxData::LevelReward& reward, DropRandom& draw, int index) {
    constexpr int firstTemporary = 6;
    if (reward.isRandom) {
        // Index 8 is a temporary perk of level 2 and counts against limit 2, which it shares with
        // index 2, the permanent one.
        draw.DecreaseAmount(index % firstTemporary);
        return index < firstTemporary ? RandomPermanentPerk(index, reward.amount)
                                      : RandomTemporaryPerk(index - firstTemporary, reward.amount);
    }
    const int level = reward.itemLevel + 1;
    draw.DecreaseAmount(reward.itemLevel - 1);
    // An itemLevel of 2 gives level 3, permanent or temporary at even odds; 5 gives level 6, which
    // only permanent perks have.
    return level > temporaryLevels || RandomReal(0, 1) > 0.5f ? RandomPermanentPerk(level, reward.amount)
                                                              : RandomTemporaryPerk(level, reward.amount);
}

RewardedItem DrawMod(const LootboxData::LevelReward& reward, DropRandom& draw, int index) {
    const int quality = reward.isRandom ? index : reward.itemLevel;
    draw.DecreaseAmount(quality);
    return RandomMod(quality, reward.amount);
}

}

std::vector<RewardedItem> DrawRewards(const LootboxData& box) {
    std::vector<RewardedItem> rewards;
    for (const LootboxData::ItemReward& entry : box.itemRewards) {
        if (entry.chance < 1 || RandomWhole(0, 100) > entry.chance) continue;
        // With minAmount 5 and maxAmount 3 the range shrinks to 5 alone.
        const int amount = RandomWhole(entry.minAmount, std::max(entry.minAmount, entry.maxAmount) + 1);
        rewards.push_back({RewardType::Item, entry.rewardID, amount});
    }
    // `limits` is a copy: what one entry uses up is missing for the next entry, but the box's own
    // data stays whole for the next opening.
    const auto draw = [&](const std::vector<LootboxData::LevelReward>& entries, DropRandom limits, auto drawOne) {
        for (const LootboxData::LevelReward& entry : entries) {
            const int index = entry.isRandom ? limits.RandomItem() : 0;
            if (index < 0 || (!entry.isRandom && entry.itemLevel < 0))
                global<Log>().Write("lootbox " + std::to_string(box.id) + " has nothing left to draw");
            else rewards.push_back(drawOne(entry, limits, index));
        }
    };
    draw(box.perkRewards, box.perkDraw, DrawPerk);
    draw(box.modRewards, box.modDraw, DrawMod);
    // Removed only now, so an entry with an amount of 0 still uses up its limit.
    std::erase_if(rewards, [](const RewardedItem& reward) { return reward.amount == 0; });
    if (box.id == Constants::TUTORIAL_BOX)  // the lesson goes on with this very addon
        for (RewardedItem& reward : rewards)
            if (reward.type == RewardType::Mod) reward.rewardId = Constants::TUTORIAL_MAGAZINE_MOD;
    return rewards;
}

// Makes adBonusItemAmount tries, some of which may come to nothing, so the list can grow by less.
void DrawForVideo(const Freebox& box, std::vector<RewardedItem>& videoRewards, int randomedBP) {
    enum { Diamonds, Mod, Blueprints };
    // In the order of the enum, as the drawn index is compared with it. Without blueprints in the
    // crate their weight is 0, since there would be nothing to multiply.
    const std::vector<float> weights = {box.adPremiumChance, box.adModChance,
                                        randomedBP > 0 ? box.adBlueprintChance : 0};
    for (int i = 0; i < box.adBonusItemAmount; ++i) {
        const int outcome = DropRandom::RandomItemWithProbalility(weights);
        if (outcome == Diamonds) {
            const int amount = RandomWhole(box.adPremiumLootAmountMin, box.adPremiumLootAmountMax + 1);
            videoRewards.push_back({RewardType::Item, Constants::DIAMOND_ID, amount});
        } else if (outcome == Mod) {
            const int quality = DropRandom::RandomItemWithProbalility(box.adModDropChances);
            if (quality >= 0) videoRewards.push_back(RandomMod(quality, 1));
        } else if (outcome == Blueprints && DropRandom::RandomItemWithProbalility(box.adBlueprintChances) == 0) {
            // A randomedBP of 10 with a multiplier of 2 gives 20 more.
            const int amount = GlobalHelper::Multiply(randomedBP, box.adBlueprintMultiplier);
            videoRewards.push_back({RewardType::Item, Constants::SNIPER_RIFLE_BLUEPRINT, amount});
        }
    }
}

}
