// A lootbox and what it can hold; economy/LootboxDraw.h opens it. A free box, one for each tier, is a lootbox that a
// video makes better.
#pragma once

#include "engine/canvas/Graphics.h"
#include "game/content/DropRandom.h"
#include "game/content/Quality.h"
#include "game/content/RewardType.h"
#include "game/content/TSVData.h"

namespace game {

struct StringData;

struct LootboxData {
    struct ItemReward {
        int chance = 0;  // percent
        int minAmount = 0, maxAmount = 0;
        int rewardID = 0;
    };
    struct LevelReward {  // a perk card or an addon
        RewardType type = RewardType::Perk;
        int itemLevel = -1;     // from 0; -1: drawn
        bool isRandom = false;  // the level
        int amount = 0;
    };

    int id = 0;        // its place in the table
    float chance = 0;  // weight among the crates of its league
    int pvpLeague = 0;
    int lootboxTime = 0;         // hours until it can be opened
    int videoTimeReduction = 0;  // percent of the time left that one video takes off
    int cost = 0;                // diamonds
    std::string lootboxNameId;
    int lootboxSpriteId = 0;  // silver, gold, platinum, diamond, free
    std::vector<ItemReward> itemRewards;
    std::vector<LevelReward> perkRewards, modRewards;
    DropRandom perkDraw, modDraw;  // of levels

    void LoadData(const TSVRow& row);
    static const LootboxData* Get(int id);  // none when there is no such

    StringData GetLooboxName() const;
    Resource<Sprite> GetPicture() const;
    Quality GetQuality() const;  // Quality::All for the free crate
    int GetOpenTimeSeconds() const { return lootboxTime * 3600; }
};

struct Freebox : LootboxData {  // its id is the tier - 1
    float adGoldMultiplier = 0;
    int adBonusItemAmount = 0;  // draws after a video
    float adPremiumChance = 0;  // weights of diamonds, addons and blueprints
    float adModChance = 0;
    float adBlueprintChance = 0;
    int adPremiumLootAmountMin = 0, adPremiumLootAmountMax = 0;
    std::vector<float> adModDropChances = std::vector<float>(5);    // from common to legendary
    std::vector<float> adBlueprintChances = std::vector<float>(3);  // sniper, shotgun, rifle
    float adBlueprintMultiplier = 0;
    int freeboxWaitTime = 0;  // seconds

    void LoadData(const TSVRow& row);
    static const Freebox* Get(int id);  // none when there is no such
};

}
