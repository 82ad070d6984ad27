/*
 * Checks the shipped goods, from lootboxes and shop rows to offers, levels and goals, both row by
 * row and against each other. Each() reads a table and reports faults by row and column, while
 * comparisons between tables use the content that GameDataHolder has loaded. Amounts and draws
 * come from the game's own economy code, so the tests judge what a player would get and not just
 * the raw numbers. The tests on payment turn prices into a common currency first, and those that
 * depend on the map set it before they ask for a reward.
 */
#include "ShippedContent.h"
#include "game/content/AchievementData.h"
#include "game/content/AddonContentData.h"
#include "game/content/BasicMission.h"
#include "game/content/CharacterEquipmentContent.h"
#include "game/content/DailyMissionData.h"
#include "game/content/DailyRewardData.h"
#include "game/content/ExterminationLocalRewards.h"
#include "game/content/Gun.h"
#include "game/content/IAPData.h"
#include "game/content/ItemNames.h"
#include "game/content/LevelUpPrize.h"
#include "game/content/LevelUpReward.h"
#include "game/content/LootboxData.h"
#include "game/content/PerkContentData.h"
#include "game/content/ShopItemData.h"
#include "game/content/SpecialOffer.h"
#include "game/content/WeaponPart.h"
#include "game/economy/Deal.h"
#include "game/economy/LootboxDraw.h"
#include "game/economy/RewardLook.h"
#include "game/economy/ShopItems.h"
#include "game/foundation/Constants.h"
#include "game/player/LootboxSlot.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

#include <cmath>

namespace tests {

class ShippedGoodsTest : public ShippedContent {
protected:
    // Serves paid and free boxes alike: first the weights and entries are checked as written, then
    // the box is really opened.
    static void CheckBox(const LootboxData& box, const TSVRow& row) {
        Text(row, "lootbox_name", box.lootboxNameId);
        const auto checkDraw = [&](const DropRandom& draw, std::size_t places, std::size_t limits,
                                   std::string_view column) {
            Rule(row, column, draw.chance.size() == places && draw.limit.size() == limits, "has other places");
            float sum = 0;
            // Weights are relative, so they needn't add up to 100. A sum of 0 is refused below
            // because nothing could be drawn from it.
            for (const float weight : draw.chance) {
                Rule(row, column, weight >= 0 && weight == std::trunc(weight), "has a weight that is no whole number");
                sum += weight;
            }
            Rule(row, column, sum > 0, "draws nothing");
        };
        checkDraw(box.perkDraw, 12, 6, "random_item_chance_1");
        checkDraw(box.modDraw, 5, 5, "random_item_chance_2");
        // Places 0 and 6 are the first of each half of the twelve weights, and neither may ever be
        // drawn.
        Rule(row, "random_item_chance_1", box.perkDraw.chance[0] == 0 && box.perkDraw.chance[6] == 0,
             "draws a card of another kind");
        bool isSure = false;
        std::set<int> items;
        for (const LootboxData::ItemReward& item : box.itemRewards) {
            Rule(row, "reward_amount_min_1", item.minAmount > 0 && item.minAmount <= item.maxAmount);
            // insert() reports false for an id seen before. Holdings() further down relies on this
            // rule, since it sets an item's share and doesn't add to it.
            Rule(row, "reward_id_1", items.insert(item.rewardID).second, "and another entry give the same item");
            isSure |= item.chance == 100;
        }
        // Without one entry at 100 percent a box could open empty, which the draws below would
        // then report.
        Rule(row, "reward_chance_1", isSure, "and the others promise nothing");
        // One opening holds what the row says, within its bounds.
        const std::size_t most = box.itemRewards.size() + box.perkRewards.size() + box.modRewards.size();
        // Entries with a chance below 100 may drop out, so an opening can give fewer rewards than
        // the row lists, but never none and never more.
        for (int opening = 0; opening < 20; ++opening) {
            const auto rewards = DrawRewards(box);
            Rule(row, "id", !rewards.empty() && rewards.size() <= most, "gives another number of rewards");
            for (const auto& [type, id, amount] : rewards) {
                // Mods and perks are looked up in their tables; for the other types it is enough
                // that the id is positive.
                const bool exists = type == RewardType::Mod             ? AddonContentData::Get(id) != nullptr
                                    : type == RewardType::PermanentPerk ? PermanentPerkContentData::Get(id) != nullptr
                                    : type == RewardType::TemporaryPerk ? TemporaryPerkContentData::Get(id) != nullptr
                                                                        : id > 0;
                Rule(row, "id", exists && amount > 0, "gives what does not exist");
            }
        }
    }
};

TEST_F(ShippedGoodsTest, Lootboxes) {
    std::set<int> leagues;
    const int count = Each<LootboxData>("lootbox", [&](const LootboxData& box, const TSVRow& row, int position) {
        Rule(row, "id", box.id == position, "is not its place in the table");
        // The first 32 boxes come in groups of four, one group a league: position 13 gives 13 / 4
        // + 1 = 4. Those after them belong to no league and hold 0.
        Rule(row, "lootbox_league", position < 32 ? box.pvpLeague == position / 4 + 1 : box.pvpLeague == 0);
        Rule(row, "lootbox_sprite_id", box.lootboxSpriteId >= 0 && box.lootboxSpriteId <= 3);
        // Boxes with no chance are left out, so a league whose four boxes all have 0 is missed in
        // the count below.
        if (box.chance > 0) leagues.insert(box.pvpLeague);
        CheckBox(box, row);
    });
    // Ids equal positions and start at 0, so the tutorial box has to be the last row.
    EXPECT_EQ(count, Constants::TUTORIAL_BOX + 1);
    EXPECT_EQ(int(leagues.size()), Constants::PVP_LEAGUE_COUNT);

    const int free = Each<Freebox>("freebox", [](const Freebox& box, const TSVRow& row, int position) {
        Rule(row, "id", box.id == position, "is not its tier - 1");
        Rule(row, "freebox_wait_time", box.freeboxWaitTime > 0);
        CheckBox(box, row);
        // Starts empty, so that the size afterwards is exactly what the video gave.
        std::vector<RewardedItem> rewards;
        DrawForVideo(box, rewards, 0);
        Rule(row, "ad_bonus_item_amount", int(rewards.size()) == box.adBonusItemAmount, "but a video gives less");
    });
    EXPECT_EQ(free, Constants::TIERS_COUNT);
}

TEST_F(ShippedGoodsTest, ShopRows) {
    // Each group of the shop has its own next order and last amount, both starting at 0, so the
    // rows of different groups needn't stand together.
    std::map<ShopItemTypes, int> next, lastAmount;
    Each<ShopItemData>("shopitems", [&](const ShopItemData& item, const TSVRow& row, int) {
        Rule(row, "orderID", item.order == next[item.type]++, "leaves a gap in its group");
        Text(row, "name_text_id", item.nameTextID);
        if (item.marketingLabelID) Text(row, "label_id", "shopMarketingText_" + std::to_string(item.marketingLabelID));
        // The comparison holds in both directions: a row for money needs a known product, and a
        // row for anything else mustn't name one.
        Rule(row, "iap_id", item.IsForMoney() == global<GameDataHolder>().iaps.Has(item.iapID), "is no product");
        Rule(row, "cost_currency", item.IsForMoney() || item.IsForVideo() || item.GetCostItemID() > 0);
        // The texts count from 0 and the rows from 1, so row 3 uses shopDescriptionText_2.
        if (item.type == ShopItemTypes::Boosts) Text(row, "id", "shopDescriptionText_" + std::to_string(item.id - 1));
        if (item.type == ShopItemTypes::Crates && item.crateType == 0)
            Rule(row, "iap_item_id", LootboxData::Get(item.shopItemPurchaseItemID), "is no lootbox");
        if (item.type == ShopItemTypes::Gold || item.type == ShopItemTypes::Diamonds ||
            item.type == ShopItemTypes::PvPCurrency) {
            const int amount = ShopItems::GetReward(item).amount;
            // A video row ends the condition before std::exchange runs. It therefore neither has
            // to give more than the row before nor changes the amount that the next row must beat.
            Rule(row, "iap_item_quant", item.IsForVideo() || amount > std::exchange(lastAmount[item.type], amount),
                 "is not more than the row before gives");
        }
    });
    // Places in the shop that must keep their item and currency. The gold video at order 6, for
    // one, is fetched by that number in the tests below.
    const struct {
        ShopItemTypes type;
        int order, item;
        const char* currency;
    } fixed[] = {
        {ShopItemTypes::Boosts, 0, Constants::RECHARGER_ITEM_ID, "1"},
        {ShopItemTypes::Boosts, 1, Constants::CRYSTAL_BULLET_ITEM_ID, "1"},
        {ShopItemTypes::Boosts, 2, Constants::TIME_WARP_ITEM_ID, "1"},
        {ShopItemTypes::Energy, 0, Constants::ENERGY_ID, "1"},
        {ShopItemTypes::Energy, 1, Constants::EXTERMINATION_ENERGY_ID, "1"},
        {ShopItemTypes::Energy, 2, Constants::ENERGY_ID, "Watch Movie"},
        {ShopItemTypes::Gold, 6, Constants::GOLD_ID, "Watch Movie"},
        {ShopItemTypes::Diamonds, Constants::FREE_DIAMOND_ORDER_ID, Constants::DIAMOND_ID, "Watch Movie"},
        {ShopItemTypes::PvPCurrency, 2, Constants::PVP_CURRENCY, "$"},
    };
    for (const auto& [type, order, item, currency] : fixed) {
        const ShopItemData* row = GameDataHolder::GetShopItem(type, order);
        EXPECT_TRUE(row && row->shopItemPurchaseItemID == item && row->currency == currency)
            << int(type) << " " << order;
    }
    EXPECT_EQ(GameDataHolder::GetShopItem(ShopItemTypes::Gold, 6)->shopItemPurchaseItemAmount.size(), 5u)
        << "one a tier";
}

// Nobody who pays may get less than who doesn't, or than who pays by another way, on any map.
class WhoPaysTest : public ShippedGoodsTest {
protected:
    // Sets the map that the amounts of a reward depend on, so it has to run before GetReward() is
    // asked.
    static void ReachMap(int tier) { PlayerData::Prefs().latestTier = tier; }

    // Pieces of the group's item that the best pack gives for one of what it costs. 0: a store's money.
    static float BestRate(ShopItemTypes type, int payment, float most = 1e9f) {
        // Stays 0 if no pack fits. Packs of 100 pieces for 10 and 250 for 20 have rates of 10 and
        // 12.5, so the result is 12.5. Videos are skipped because they have no price to divide by,
        // and packs dearer than "most" because the buyer couldn't pay for them.
        float best = 0;
        for (const auto& [id, row] : global<GameDataHolder>().shopItems)
            if (row.type == type && !row.IsForVideo() && std::max(row.GetCostItemID(), 0) == payment &&
                row.shopItemCost <= most)
                best = std::max(best, float(ShopItems::GetReward(row).amount) / row.shopItemCost);
        return best;
    }

    // What a crate holds on average.
    enum Holding { Gold, Blueprints, Diamonds, Addons, Perks, HoldingCount };
    static std::array<float, HoldingCount> Holdings(const LootboxData& crate) {
        std::array<float, HoldingCount> held{};
        constexpr std::pair<int, Holding> counted[] = {{Constants::GOLD_ID, Gold},
                                                       {Constants::SNIPER_RIFLE_BLUEPRINT, Blueprints},
                                                       {Constants::DIAMOND_ID, Diamonds}};
        // An entry counts with its chance times the middle of its range: 50 percent of 100 to 300
        // pieces gives 0.5 * 400 / 2 = 100. Items other than the three listed are ignored.
        for (const LootboxData::ItemReward& item : crate.itemRewards)
            for (const auto& [id, holding] : counted)
                if (item.rewardID == id)
                    held[holding] = float(item.chance) / 100 * float(item.minAmount + item.maxAmount) / 2;
        // Addons and perks are counted by number alone, whatever their kind or rarity.
        for (const auto& reward : crate.modRewards) held[Addons] += float(reward.amount);
        for (const auto& reward : crate.perkRewards) held[Perks] += float(reward.amount);
        return held;
    }
    // Compares the five holdings one by one, and equal is enough. More gold doesn't make up for
    // fewer perks.
    static bool HoldsAsMuch(const LootboxData& crate, const LootboxData& other) {
        return std::ranges::equal(Holdings(crate), Holdings(other), std::greater_equal());
    }
};

TEST_F(WhoPaysTest, GetsMoreGoldForDiamondsThanAVideoOrACrateGives) {
    for (int tier = 1; tier <= Constants::TIERS_COUNT; ++tier) {
        ReachMap(tier);
        const float video = float(ShopItems::GetReward(*GameDataHolder::GetShopItem(ShopItemTypes::Gold, 6)).amount);
        // The hunt to beat is the mission whose id is thirty times the map, so 60 on map 2.
        const float hunt = float(global<GameDataHolder>().missions.Find(tier * 30)->rewardAmountSuccess);
        // Begins anew on each map, as the amounts change with it.
        float rate = 0;
        // Orders 0 to 5 are the packs to buy; order 6 is the video they are measured against.
        for (int order = 0; order < 6; ++order) {
            const ShopItemData& pack = *GameDataHolder::GetShopItem(ShopItemTypes::Gold, order);
            const float amount = float(ShopItems::GetReward(pack).amount);
            EXPECT_GT(amount, std::max(2 * video, hunt)) << "pack " << order << " on map " << tier;
            // A price in money can't be compared with one in diamonds. Leaving here also keeps the
            // rate of the last diamond pack for the next one to beat.
            if (pack.IsForMoney()) continue;
            EXPECT_GT(amount / pack.shopItemCost, std::exchange(rate, amount / pack.shopItemCost)) << "pack " << order;
        }
    }
}

TEST_F(WhoPaysTest, FindsMoreInADearerCrate) {
    constexpr int firstOfShop = 32, lastOfShop = 35;
    // The first crate of the shop must hold at least as much as the free box of every map, whose
    // index starts at 0.
    for (int tier = 0; tier < Constants::TIERS_COUNT; ++tier)
        EXPECT_TRUE(HoldsAsMuch(*LootboxData::Get(firstOfShop), *Freebox::Get(tier))) << "free on map " << tier + 1;
    // Stops one short of the last crate because each is compared with the one after it: 32 with
    // 33, 33 with 34, 34 with 35.
    for (int crate = firstOfShop; crate < lastOfShop; ++crate)
        EXPECT_TRUE(HoldsAsMuch(*LootboxData::Get(crate + 1), *LootboxData::Get(crate))) << crate;

    // One of the arena, opened at once, costs no more than the shop takes for as much.
    for (int crate = 0; crate < firstOfShop; ++crate) {
        const LootboxData& won = *LootboxData::Get(crate);
        // Crates of the arena repeat in fours, and each is set against the shop's crate of the
        // same place: 13 % 4 = 1 leads to 33.
        const LootboxData& sold = *LootboxData::Get(firstOfShop + crate % 4);
        LootboxSlot slot;
        slot.lootboxId = crate;
        const float atOnce = float(slot.GetSkipCost());
        // Compares the price of a single piece. If 20 diamonds open 200 gold at once, that is 0.1
        // each, and the shop's crate may not sell it for less.
        for (const Holding holding : {Gold, Blueprints})
            EXPECT_LE(atOnce / Holdings(won)[holding], float(sold.cost) / Holdings(sold)[holding])
                << "crate " << crate << ", holding " << holding;
    }
}

TEST_F(WhoPaysTest, GetsNothingCheaperByADetour) {
    // Diamonds buy gold, and gold buys tags, parts and rifles.
    const float goldOfDiamond = BestRate(ShopItemTypes::Gold, Constants::DIAMOND_ID);
    const float tagsOfGold = BestRate(ShopItemTypes::PvPCurrency, Constants::GOLD_ID);
    // Paying in diamonds mustn't cost more than buying gold with them and paying that. At 100 gold
    // a diamond, something for 3000 gold may cost up to 30 diamonds. A price of 0 means there is
    // no such way to pay, so there is nothing to compare.
    const auto check = [&](const TSVRow& row, std::string_view column, int diamonds, float gold) {
        if (diamonds > 0 && gold > 0)
            Rule(row, column, float(diamonds) * goldOfDiamond <= gold, "diamonds buy more gold than it costs");
    };
    Each<Gun>("guns", [&](const Gun& gun, const TSVRow& row, int) {
        check(row, "cost_quant2", gun.cost2Quant, float(gun.cost1Quant));
        // Premium guns are bounded from below as well. At 100 gold a diamond, one for 10000 gold
        // has to cost 96 to 100 diamonds.
        Rule(row, "cost_quant2",
             !gun.premiumGun || float(gun.cost2Quant) * goldOfDiamond > 0.95f * float(gun.cost1Quant),
             "diamonds are far less than its gold would cost");
    });
    for (const char* table : {"scopepart", "ammopart", "bodypart", "grippart", "barrelpart", "magazinepart"})
        Each<WeaponPart>(table, [&](const WeaponPart& part, const TSVRow& row, int) {
            // The hard price is taken without the skip cost, so that only the part that stands
            // against the soft price is compared.
            check(row, "cost_id2", part.hardUpgradeCost - part.skipCost, float(part.softUpgradeCost));
        });
    Each<CharacterEquipmentContent>("pvpequipment", [&](const CharacterEquipmentContent& item, const TSVRow& row, int) {
        // The soft price is in tags and is turned into gold first: 600 tags at 3 for a gold are
        // 200 gold.
        check(row, "cost2_amount", item.hardPrice, float(item.softPrice) / tagsOfGold);
    });
    Each<ShopItemData>("shopitems", [&](const ShopItemData& item, const TSVRow& row, int) {
        // Diamonds for money are the yardstick for the other rows, so they aren't measured
        // themselves.
        if (!item.IsForMoney() || item.type == ShopItemTypes::Diamonds) return;
        // Asks how many diamonds the same money buys, using only packs no dearer than this row. At
        // 20 diamonds for one of the currency, a row for 5 is worth 100 diamonds, or 5000 gold at
        // 50 each. A gold row must give more than that; any other type is measured in tags.
        const float diamonds = item.shopItemCost * BestRate(ShopItemTypes::Diamonds, 0, item.shopItemCost);
        const float gold = diamonds * goldOfDiamond;
        Rule(row, "iap_item_quant",
             float(ShopItems::GetReward(item).amount) > (item.type == ShopItemTypes::Gold ? gold : gold * tagsOfGold),
             "is less than diamonds for that money buy");
    });
}

TEST_F(ShippedGoodsTest, RewardsAreNamedAndPicturedByTheirAmount) {
    // The amount decides the picture, as with 3 and 1000 diamonds, and also whether the name is
    // singular or plural, as with 1 and 20 bullets.
    const struct {
        int item, amount;
        const char *name, *picture;
    } rewards[] = {
        {Constants::DIAMOND_ID, 3, "Diamonds", "goods/diamond-1"},
        {Constants::DIAMOND_ID, 1000, "Diamonds", "goods/diamond-3"},
        {Constants::GOLD_ID, 3499, "Gold", "goods/gold-1"},
        {Constants::CRYSTAL_BULLET_ITEM_ID, 1, "Crystal bullet", "goods/crystal-bullet"},
        {Constants::CRYSTAL_BULLET_ITEM_ID, 20, "Crystal bullets", "goods/crystal-bullet"},
    };
    for (const auto& [item, amount, name, picture] : rewards) {
        const RewardedItem reward{RewardType::Item, item, amount};
        EXPECT_EQ(reward.GetName().text, name);
        EXPECT_EQ(PictureOf(reward), picture);
    }
    // Covers each id between the two constants, so an item added in that range needs a name too.
    for (int item = Constants::DIAMOND_ID; item <= Constants::UNCOMMON_BOX; ++item)
        EXPECT_FALSE(GetItemNameData(item).text.empty()) << item;
}

TEST_F(ShippedGoodsTest, OffersAndProducts) {
    // Tiers that have at least one item pack. Since tier_lock is held between 1 and TIERS_COUNT, a
    // full set means that no tier is without one.
    std::set<int> tiersWithItems;
    Each<SpecialOffer>("specialoffers", [&](const SpecialOffer& offer, const TSVRow& row, int) {
        Text(row, "description_id", offer.descriptionID);
        Rule(row, "IAP_ID", global<GameDataHolder>().iaps.Has(offer.iapID) && offer.iapID.ends_with("_pack"),
             "is no pack");
        Rule(row, "duration", offer.duration > 0);
        Rule(row, "tier_lock", offer.tierLock >= 1 && offer.tierLock <= Constants::TIERS_COUNT);
        Rule(row, "increased_value", offer.increasedValue >= 1.5f, "is hardly better than the shop");
        if (offer.popupType == SpecialOffer::ItemPack) tiersWithItems.insert(offer.tierLock);
        else
            Rule(row, "item1_id",
                 offer.offerItems[0].itemID == Constants::DIAMOND_ID &&
                     offer.offerItems[1].itemID == Constants::GOLD_ID,
                 "and item 2 are not diamonds and gold");
        if (offer.popupType == SpecialOffer::GunPack) {
            Rule(row, "gun_id", GameDataHolder::GetGun(WeaponType::SniperRifle, offer.gunID), "is no rifle");
            // The rifle in the pack must also be among those that lock the offer, so that its
            // owner isn't offered it again.
            Rule(row, "lock_gun_id", std::ranges::find(offer.lockGunID, offer.gunID) != offer.lockGunID.end(),
                 "lets it be sold twice");
        }
    });
    EXPECT_EQ(int(tiersWithItems.size()), Constants::TIERS_COUNT) << "a search must find an offer";

    // Shared by all products, so a store id used twice is found even when the two belong to
    // different products.
    std::set<std::string> storeIds;
    for (const auto& [id, product] : global<GameDataHolder>().iaps) {
        EXPECT_EQ(product.skuVariants.size(), 4u) << id;
        // Each product must be reachable, either through a row of the shop or through a special
        // offer.
        const bool isSold = std::ranges::any_of(global<GameDataHolder>().shopItems,
                                                [&, sold = id](const auto& row) { return row.value.iapID == sold; });
        EXPECT_TRUE(isSold || SpecialOffer::FindByIAPId(id)) << id;
        for (const auto& variant : product.skuVariants) EXPECT_TRUE(storeIds.insert(variant.sku).second) << variant.sku;
    }
}

TEST_F(ShippedGoodsTest, PlayerLevels) {
    const GameDataHolder& content = global<GameDataHolder>();
    const std::set<int> shown = {1, 3, 4, 6, 9, 12, 13, 14, 15, 19};  // items that the popup can name
    Each<LevelUpPrize>("levelupprize", [&](const LevelUpPrize& level, const TSVRow& row, int position) {
        Rule(row, "id_level", level.id == position + 1, "leaves a gap");
        Rule(row, "exp_needed", level.xpNeeded > 0);
        Rule(row, "id_reward", shown.contains(level.normalReward.rewardId) && level.normalReward.amount > 0);
        Rule(row, "id_reward_ad", level.adRewardsId.size() >= 2, "needs two rewards");
        // These chances are fractions that add up to 1, unlike the percentages of the lootboxes.
        // The small tolerance below is needed because decimals such as 0.1 aren't exact in a
        // float.
        float chance = 0;
        for (const int id : level.adRewardsId) {
            const LevelUpReward* reward = content.levelUpAds.Find(id);
            // An unknown reward is reported and adds nothing, so the sum may be reported as wrong
            // as well.
            if (!reward) row.Report("id_reward_ad", "there is no reward " + std::to_string(id));
            else chance += reward->chance;
        }
        Rule(row, "id_reward_ad", std::abs(chance - 1) < 0.001f, "have chances that do not make 1");
    });
}

TEST_F(ShippedGoodsTest, Goals) {
    // The keys that the game counts. Every bounty strikes its own off, so erase() returns 0 for a
    // key that is unknown or used a second time, and whatever remains at the end has no bounty.
    std::set<std::string> counted = {"kill_head",
                                     "kill_brain",
                                     "kill_heart",
                                     "kill_lung",
                                     "kill_enemy_hunt",
                                     "kill_enemy_prey",
                                     "kill_enemy_zombie",
                                     "use_power_recharger",
                                     "use_crystal_bullet",
                                     "use_time_warp",
                                     "play_row",
                                     "equip_mod",
                                     "upgrade_sniper_rifles",
                                     "open_freebox"};
    for (int map = 1; map <= Constants::TIERS_COUNT; ++map) counted.insert("complete_map_" + std::to_string(map));
    Each<AchievementData>("bounties", [&](const AchievementData& bounty, const TSVRow& row, int) {
        Rule(row, "id", counted.erase(bounty.key) == 1, "is not counted by the game");
        // With less_equal, equal neighbours count as unsorted: 10, 20 passes and 10, 10 doesn't.
        // As the amounts rise, checking that the first is positive covers the rest.
        Rule(row, "quantity",
             std::ranges::is_sorted(bounty.quantities, std::less_equal()) && bounty.GetRequiredAmount(0) > 0);
        Rule(row, "reward_quantity", bounty.rewardQuantities.size() == bounty.quantities.size(), "is not one a level");
        Text(row, "description_no", "achievDesc_" + bounty.descriptionID, 1);
    });
    // The message is built only when the check fails, and then the set has a first element to
    // read.
    EXPECT_TRUE(counted.empty()) << *counted.begin();

    // The number of names in the enum is the number of deeds counted, so the table has to grow
    // together with it.
    const int missions = int(EnumNames(DailyMissionData::Deed()).size());
    const auto checkMission = [&](const DailyMissionData& mission, const TSVRow& row, int position) {
        Rule(row, "ID", mission.id == position + 1);
        Rule(row, "ID", mission.id <= missions, "is not counted by the game");
        // The mission to finish the others can't count itself. If there are 10 missions, its
        // target may be 9 at most.
        Rule(row, "QUANTITY",
             mission.targetQuantity > 0 &&
                 (mission.id != DailyMissionData::AllOthers || mission.targetQuantity < missions));
        Rule(row, "RewardQuantity", mission.rewardsAmount.size() == 5, "is not one a tier");
        Text(row, "Name_Text_ID", "dailyMissionDescription_" + std::to_string(mission.descriptionID), 1);
    };
    // The 0 places this table's header one row higher than in the tables read with the default of
    // 1.
    EXPECT_EQ(Each<DailyMissionData>("dailymissions", checkMission, 0), missions);

    EXPECT_EQ(Each<DailyRewardData>("dailyrewards",
                                    [](const DailyRewardData& day, const TSVRow& row, int position) {
                                        Rule(row, "id", day.id == position + 1 && day.order == day.id);
                                        Rule(row, "reward_quantity1", day.reward.rewardId > 0 && day.reward.amount > 0);
                                    }),
              28);

    // A level that needs no badges would be reached without playing for it.
    for (const auto& [id, level] : global<GameDataHolder>().exterminationModeRewards)
        EXPECT_GT(level.badgeRequirement, 0) << "badge level " << id;
}

}
