/*
 * Turns table rows into crates and free boxes. A crate's row has fixed columns and three numbered
 * groups, for level draws, items and cards or addons, which end up in separate lists and draws. A
 * free box loads its crate part first and then adds what a video changes. Names and pictures are
 * kept as ids and looked up on request.
 */
#include "game/content/LootboxData.h"

#include "game/content/Catalogue.h"
#include "game/content/GameDataHolder.h"
#include "game/content/StringManager.h"

namespace game {

void LootboxData::LoadData(const TSVRow& row) {
    row.Read({{"id", id},
              {"lootbox_sprite_id", lootboxSpriteId},
              {"lootbox_league", pvpLeague},
              {"lootbox_name", lootboxNameId},
              {"lootbox_chance", chance},
              {"lootbox_price", cost},
              {"lootbox_time", lootboxTime},
              {"video_time_reduction", videoTimeReduction}});

    // A missing column ends the loop, not a bad cell: if number 2 can't be read, number 3 still
    // is. The two loops below count in the same way.
    for (int n = 1; row.HasColumn("random_item_type_" + std::to_string(n)); ++n) {
        const std::string number = std::to_string(n);
        RewardType type = RewardType::Item;
        if (!row.Read("random_item_type_" + number, type)) continue;
        if (type != RewardType::Perk && type != RewardType::Mod) continue;  // others have no levels
        // A reference, so the values go straight into the crate. Two entries of one type share one
        // draw, and the later can overwrite the earlier.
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
        // Entries without a chance are dropped here, so whoever goes through the list meets
        // positive chances only.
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
        // The table counts levels from 1, the code from 0: level 3 becomes 2. A level of 0, which
        // is also the value before reading, becomes -1, the mark for a drawn level.
        reward.itemLevel = level - 1;
        if (reward.type == RewardType::Perk) perkRewards.push_back(reward);
        // An entry of another type than these two is read but kept nowhere.
        if (reward.type == RewardType::Mod) modRewards.push_back(reward);
    }
}

const LootboxData* LootboxData::Get(int id) { return global<GameDataHolder>().lootboxData.Find(id); }
const Freebox* Freebox::Get(int id) { return global<GameDataHolder>().freebox.Find(id); }

StringData LootboxData::GetLooboxName() const { return StringManager::GetData(lootboxNameId); }

Resource<Sprite> LootboxData::GetPicture() const {
    // The sprite is found by the id written as text, so id 2 asks for "2".
    return Catalogue<SpriteReferencerSO>("CrateSprites").GetSprite(std::to_string(lootboxSpriteId));
}

Quality LootboxData::GetQuality() const {
    // Sprite ids 0 to 3 are shifted onto the qualities from Uncommon upwards, so this relies on
    // the order of the Quality enum. From 4 on it is Quality::All.
    return lootboxSpriteId < 4 ? Quality(lootboxSpriteId + int(Quality::Uncommon)) : Quality::All;
}

void Freebox::LoadData(const TSVRow& row) {
    // This method hides the one of the base and isn't virtual, so the base must be called by name.
    // Without it the id, name and rewards would keep their defaults.
    LootboxData::LoadData(row);
    // The two chance lists are created with five and three places, which makes these fixed indices
    // valid; their order is that of the qualities and weapon kinds.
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

}
