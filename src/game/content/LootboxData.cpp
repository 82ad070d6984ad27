#include "game/content/LootboxData.h"

#include "engine/core/Log.h"
#include "game/content/Catalogue.h"
#include "game/content/GameDataHolder.h"
#include "game/content/StringManager.h"
#include "game/foundation/Constants.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/Lists.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

constexpr int perkTypes = 12, permanentLevels = 15, temporaryLevels = 5, addonKinds = 6, addonQualities = 5;

int IdOf(int level, int kind, int levels) { return level + (kind - 1) * levels; }

RewardedItem RandomMod(int quality, int amount) {
    return {RewardType::Mod, IdOf(quality, RandomWhole(1, addonKinds + 1), addonQualities), amount};
}

RewardedItem RandomTemporaryPerk(int level, int amount) {
    return {RewardType::TemporaryPerk, IdOf(level, RandomWhole(1, perkTypes + 1), temporaryLevels), amount};
}

// Of a type that the player can still improve, if there is one.
RewardedItem RandomPermanentPerk(int level, int amount) {
    std::vector<int> types;
    for (int type = 1; type <= perkTypes; ++type) types.push_back(type);
    int type = 0;
    const OwnedPerk* owned = nullptr;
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
        draw.DecreaseAmount(index % firstTemporary);
        return index < firstTemporary ? RandomPermanentPerk(index, reward.amount)
                                      : RandomTemporaryPerk(index - firstTemporary, reward.amount);
    }
    const int level = reward.itemLevel + 1;
    draw.DecreaseAmount(reward.itemLevel - 1);
    return level > temporaryLevels || RandomReal(0, 1) > 0.5f ? RandomPermanentPerk(level, reward.amount)
                                                              : RandomTemporaryPerk(level, reward.amount);
}

RewardedItem DrawMod(const LootboxData::LevelReward& reward, DropRandom& draw, int index) {
    const int quality = reward.isRandom ? index : reward.itemLevel;
    draw.DecreaseAmount(quality);
    return RandomMod(quality, reward.amount);
}

}

void LootboxData::LoadData(const TSVRow& row) {
    row.Read({{"id", id},
              {"lootbox_sprite_id", lootboxSpriteId},
              {"lootbox_league", pvpLeague},
              {"lootbox_name", lootboxNameId},
              {"lootbox_chance", chance},
              {"lootbox_price", cost},
              {"lootbox_time", lootboxTime},
              {"video_time_reduction", videoTimeReduction}});

    for (int n = 1; row.HasColumn("random_item_type_" + std::to_string(n)); ++n) {
        const std::string number = std::to_string(n);
        RewardType type = RewardType::Item;
        if (!row.Read("random_item_type_" + number, type)) continue;
        DropRandom& draw = type == RewardType::Perk ? perkDraw : modDraw;
        row.Read({{"random_item_chance_" + number, draw.chance}, {"random_item_limit_" + number, draw.limit}});
    }
    for (int n = 1; row.HasColumn("reward_id_" + std::to_string(n)); ++n) {
        const std::string number = std::to_string(n);
        ItemReward reward;
        if (!row.Read("reward_id_" + number, reward.rewardID)) continue;
        row.Read({{"reward_chance_" + number, reward.chance},
                  {"reward_amount_min_" + number, reward.minAmount},
                  {"reward_amount_max_" + number, reward.maxAmount}});
        if (reward.chance > 0) itemRewards.push_back(reward);
    }
    for (int n = 1; row.HasColumn("item_type_" + std::to_string(n)); ++n) {
        const std::string number = std::to_string(n);
        LevelReward reward;
        if (!row.Read("item_type_" + number, reward.type)) continue;
        int level = 0;
        row.Read({{"item_id_" + number, level},
                  {"item_is_random_" + number, reward.isRandom},
                  {"item_amount_" + number, reward.amount}});
        reward.itemLevel = level - 1;
        if (reward.type == RewardType::Perk) perkRewards.push_back(reward);
        if (reward.type == RewardType::Mod) modRewards.push_back(reward);
    }
}

const LootboxData* LootboxData::Get(int id) { return global<GameDataHolder>().lootboxData.Find(id); }
const Freebox* Freebox::Get(int id) { return global<GameDataHolder>().freebox.Find(id); }

std::vector<RewardedItem> LootboxData::GetRewards() const {
    std::vector<RewardedItem> rewards;
    for (const ItemReward& entry : itemRewards) {
        if (RandomWhole(0, 100) > entry.chance) continue;
        const int amount = RandomWhole(entry.minAmount, std::max(entry.minAmount, entry.maxAmount) + 1);
        rewards.push_back({RewardType::Item, entry.rewardID, amount});
    }
    const auto draw = [&](const std::vector<LevelReward>& entries, DropRandom limits, auto drawOne) {
        for (const LevelReward& entry : entries) {
            const int index = entry.isRandom ? limits.RandomItem() : 0;
            if (index < 0 || (!entry.isRandom && entry.itemLevel < 0))
                global<Log>().Write("lootbox " + std::to_string(id) + " has nothing left to draw");
            else rewards.push_back(drawOne(entry, limits, index));
        }
    };
    draw(perkRewards, perkDraw, DrawPerk);
    draw(modRewards, modDraw, DrawMod);
    std::erase_if(rewards, [](const RewardedItem& reward) { return reward.amount == 0; });
    if (id == Constants::TUTORIAL_BOX)  // the lesson goes on with this very addon
        for (RewardedItem& reward : rewards)
            if (reward.type == RewardType::Mod) reward.rewardId = Constants::TUTORIAL_MAGAZINE_MOD;
    return rewards;
}

StringData LootboxData::GetLooboxName() const { return StringManager::GetData(lootboxNameId); }

Resource<Sprite> LootboxData::GetPicture() const {
    return Catalogue<SpriteReferencerSO>("CrateSprites").GetSprite(std::to_string(lootboxSpriteId));
}

Quality LootboxData::GetQuality() const {
    return lootboxSpriteId < 4 ? Quality(lootboxSpriteId + int(Quality::Uncommon)) : Quality::All;
}

void Freebox::LoadData(const TSVRow& row) {
    LootboxData::LoadData(row);
    row.Read({{"freebox_wait_time", freeboxWaitTime},
              {"ad_bonus_gold", adGoldMultiplier},
              {"ad_bonus_item_amount", adBonusItemAmount},
              {"ad_premium_chance", adPremiumChance},
              {"ad_premium_loot_amount_min", adPremiumLootAmountMin},
              {"ad_premium_loot_amount_max", adPremiumLootAmountMax},
              {"ad_blueprint_chance", adBlueprintChance},
              {"ad_blueprint_sniper_chance", adBlueprintChances[0]},
              {"ad_blueprint_shotgun_chance", adBlueprintChances[1]},
              {"ad_blueprint_rifle_chance", adBlueprintChances[2]},
              {"ad_bluepprint_multiplier", adBlueprintMultiplier},
              {"ad_mod_chance", adModChance},
              {"ad_common_mod_drop_chance", adModDropChances[0]},
              {"ad_uncommon_mod_drop_chance", adModDropChances[1]},
              {"ad_rare_mod_drop_chance", adModDropChances[2]},
              {"ad_epic_mod_drop_chance", adModDropChances[3]},
              {"ad_legendary_mod_drop_chance", adModDropChances[4]}});
}

void Freebox::RandomAdditionalRewards(std::vector<RewardedItem>& videoRewards, int randomedBP,
                                      int randomItemAmount) const {
    enum { Diamonds, Mod, Blueprints };
    const std::vector<float> weights = {adPremiumChance, adModChance, randomedBP > 0 ? adBlueprintChance : 0};
    for (int i = 0; i < randomItemAmount; ++i) {
        const int outcome = DropRandom::RandomItemWithProbalility(weights);
        if (outcome == Diamonds) {
            const int amount = RandomWhole(adPremiumLootAmountMin, adPremiumLootAmountMax + 1);
            videoRewards.push_back({RewardType::Item, Constants::DIAMOND_ID, amount});
        } else if (outcome == Mod) {
            const int quality = DropRandom::RandomItemWithProbalility(adModDropChances);
            if (quality >= 0) videoRewards.push_back(RandomMod(quality, 1));
        } else if (outcome == Blueprints && DropRandom::RandomItemWithProbalility(adBlueprintChances) == 0) {
            const int amount = GlobalHelper::Multiply(randomedBP, adBlueprintMultiplier);
            videoRewards.push_back({RewardType::Item, Constants::SNIPER_RIFLE_BLUEPRINT, amount});
        }
    }
}

}
