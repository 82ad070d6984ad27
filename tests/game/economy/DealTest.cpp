// What is bought is paid once, at today's price, and saved at once.
#include "../player/PlayerTest.h"
#include "game/Reach.h"
#include "game/foundation/Phase.h"

#include "engine/program/Areas.h"
#include "game/armory/WeaponDeals.h"
#include "game/backend/ServerTime.h"
#include "game/character/EquipmentDeals.h"
#include "game/content/LootboxData.h"
#include "game/content/PatternContent.h"
#include "game/content/PerkContentData.h"
#include "game/content/RewardedItem.h"
#include "game/content/ShopItemData.h"
#include "game/economy/ClaimReward.h"
#include "game/economy/RewardLook.h"
#include "game/economy/ShopItems.h"
#include "game/foundation/Constants.h"
#include "game/pages/shop/LootboxWindow.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerWeapons.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"

namespace tests {

using namespace Constants;

class DealTest : public PlayerTest {
protected:
    static constexpr WeaponType rifles = WeaponType::SniperRifle;
    static constexpr UpgradableParts barrel = UpgradableParts::Barrel;

    // The tests count on these amounts: whoever changes them must also change the checks for
    // 100'000 gold and 1000 diamonds below.
    DealTest() {
        PassTutorial();
        PlayerWeapons::BuyWeapon(rifles, 2);
        PlayerItems::Set(Constants::GOLD_ID, 100'000);
        PlayerItems::Set(Constants::DIAMOND_ID, 1000);
    }
    // The data is looked up at each call, so a test sees the rifle as it is now and not as it was
    // before a deal.
    static OwnedGunData& Rifle() { return *PlayerWeapons::GetOwnedWeaponData(rifles, 2); }
};

TEST_F(DealTest, OnlyTheArmoryWritesFreeForNothing) {
    // The flag changes how a part's price is written. A price of 0 made elsewhere keeps its digit
    // even while the flag is set.
    global<Lesson>().partsAreFree = true;
    EXPECT_EQ(WeaponDeals::NextPart(rifles, 2, barrel, GOLD_ID).Ask()->Number(), StringManager::Get("other_free"));
    EXPECT_EQ(Price(DIAMOND_ID, 0).Number(), "0") << "a crate";
}

TEST_F(DealTest, ASkipConfirmedAfterTheDeliveryCameBuysNothing) {
    Rifle().GetPartState(barrel)->level = 3;
    ASSERT_TRUE(WeaponDeals::NextPart(rifles, 2, barrel, GOLD_ID).Do());
    const int gold = PlayerItems::Get(Constants::GOLD_ID);
    EXPECT_LT(gold, 100'000);
    EXPECT_EQ(Rifle().GetUpgradePartLvl(barrel), 3) << "it is on its way";
    EXPECT_FALSE(WeaponDeals::NextPart(rifles, 2, barrel, GOLD_ID).Ask()) << "ordered once";

    // The deal is kept through the whole test, as an open confirmation would keep it. Its price is
    // worked out at each Ask, so the same object gives a lower amount later and refuses once
    // nothing is left to skip.
    const Deal skip = WeaponDeals::SkipPart(rifles, 2, barrel);
    const int atFirst = skip.Ask()->amount;
    Frames(60, 1);
    EXPECT_LT(skip.Ask()->amount, atFirst) << "the price falls while it waits";
    // The delivery is made due for a moment to see the price at its very end. The real date is put
    // back afterwards, so that the part still arrives through the frames below.
    const auto due = std::exchange(Rifle().GetPartState(barrel)->delivery.date, ServerTime());
    EXPECT_EQ(skip.Ask()->amount, 0) << "it is due and comes by itself";
    Rifle().GetPartState(barrel)->delivery.date = due;
    // With the 60 seconds from before this makes 190, enough for the part to arrive and raise the
    // barrel from 3 to 4.
    Frames(130, 1);
    EXPECT_EQ(Rifle().GetUpgradePartLvl(barrel), 4);
    // The late confirmation must change nothing: the level stays 4 and not 5, and neither diamonds
    // nor gold are taken.
    EXPECT_FALSE(skip.Do());
    EXPECT_EQ(Rifle().GetUpgradePartLvl(barrel), 4);
    EXPECT_EQ(PlayerItems::Get(Constants::DIAMOND_ID), 1000);
    EXPECT_EQ(PlayerItems::Get(Constants::GOLD_ID), gold);
}

TEST_F(DealTest, EachDealGivesWhatItSellsOnceOrTakesNothing) {
    const auto helmet = [] { return Prefs().characterPrefs.GetCharacterEquipment(CharacterEqPart::Head, 1); };
    // The loop below only varies the amount of the item that a price names. Whatever else a deal
    // asks for must be there beforehand, or the try with the exact amount would fail too.
    PlayerItems::Add(BlueprintsOf(rifles), 1000);
    PlayerItems::Add(Constants::PVP_CURRENCY, 100'000);
    Prefs().pvpRankData.rankPosition = 30;
    Rifle().GetPartState(barrel)->level = 4;
    // The deals are made before the loop and asked inside it. The rifle's level must be among
    // them, because the delivery that it starts is the one skipped after the loop.
    const struct {
        const char* name;
        Deal deal;
        std::function<bool()> isThere;
    } cases[] = {
        {"rifle for gold", WeaponDeals::Weapon(rifles, 3, GOLD_ID),
         [] { return PlayerWeapons::GetOwnedWeaponData(rifles, 3)->IsOwned(); }},
        {"part for diamonds", WeaponDeals::NextPart(rifles, 2, barrel, DIAMOND_ID),
         [] { return Rifle().GetUpgradePartLvl(barrel) == 5; }},
        {"rifle's level", WeaponDeals::NextLevel(rifles, 2), [] { return Rifle().levelDelivery.IsOnItsWay(); }},
        {"garment", EquipmentDeals::BuyWithSoft(CharacterEqPart::Head, 1), [=] { return helmet()->IsOwned(); }},
    };
    for (const auto& [name, deal, isThere] : cases) {
        SCOPED_TRACE(name);
        const auto price = deal.Ask();
        ASSERT_TRUE(price);
        const int owned = PlayerItems::Get(price->itemID);
        // One too few must leave both the goods and the purse untouched.
        PlayerItems::Set(price->itemID, price->amount - 1);
        EXPECT_FALSE(deal.Do());
        EXPECT_FALSE(isThere());
        EXPECT_EQ(PlayerItems::Get(price->itemID), price->amount - 1);
        // The exact amount must be enough and leave 0. The second try then may neither succeed nor
        // take the amount below 0.
        PlayerItems::Set(price->itemID, price->amount);
        EXPECT_TRUE(deal.Do());
        EXPECT_TRUE(isThere());
        EXPECT_FALSE(deal.Do());
        EXPECT_EQ(PlayerItems::Get(price->itemID), 0);
        // The old amount comes back, so what one case spends is there for the next that pays with
        // the same item.
        PlayerItems::Set(price->itemID, owned);
    }
    const Deal skipLevel = WeaponDeals::SkipLevel(rifles, 2);
    EXPECT_TRUE(skipLevel.Do());
    EXPECT_EQ(Rifle().weaponLevel, 2);
    EXPECT_FALSE(skipLevel.Do());
}

TEST_F(DealTest, WhatHasNoPriceOrLastsNoTimeIsNotForSale) {
    auto& content = global<GameDataHolder>();
    // Both are for sale at first, so the refusals below come from the changed fields and not from
    // a missing row.
    EXPECT_TRUE(EquipmentDeals::Decal(1).Ask() && EquipmentDeals::Camouflage(1).Ask());
    content.decals[1].Duration = 0;
    content.camouflages[1].cost = -1;
    EXPECT_FALSE(EquipmentDeals::Decal(1).Ask() || EquipmentDeals::Camouflage(1).Ask());
    // A cost of 0 is a price like others and the deal goes through, while the -1 above means that
    // there is none.
    content.camouflages[1].cost = 0;
    EXPECT_TRUE(EquipmentDeals::Camouflage(1).Do()) << "given away on purpose";
    // This is a copy, so the changes below leave the shop's own table as it was.
    ShopItemData row = *GameDataHolder::GetShopItem(ShopItemTypes::Boosts, 0);
    EXPECT_TRUE(ShopItems::GetDeal(row).Ask());
    row.shopItemCost = 0;
    EXPECT_TRUE(ShopItems::GetDeal(row).Ask()) << "given away on purpose";
    // The cost is still 0 here. What turns a gift into a row without a price is the missing
    // currency.
    row.currency.clear();
    EXPECT_FALSE(ShopItems::GetDeal(row).Ask()) << "its price is missing";
}

TEST_F(DealTest, PurchasesAndClaimsAreOnDiskWithTheSameFrame) {
    Reach(LevelPhase::Menu);
    // These frames let the start settle, so that what is found after the single frame below was
    // written because of the purchase.
    Frames(50);
    WeaponDeals::NextPart(rifles, 2, UpgradableParts::Grip, DIAMOND_ID).Do();
    Frames(1);
    // A part paid in diamonds arrives at once, so level 1 can be in the save after one frame.
    EXPECT_NE(SavedText().find("\"gripUpgradeLvl\":{\"level\":1"), std::string::npos);
    ClaimReward({RewardType::Item, TIME_WARP_ITEM_ID, 777});
    Frames(1);
    // The amount is searched for as bare digits, so it must be a number that does not occur
    // elsewhere in the save.
    EXPECT_NE(SavedText().find("777"), std::string::npos);
}

TEST_F(DealTest, RewardsAreGivenByTheirKind) {
    auto& backpack = Prefs().itemsBackPack;
    // Two mods become two entries, whereas two temporary perks become one entry with an amount of
    // 2.
    ClaimReward({RewardType::Mod, 7, 2});
    EXPECT_EQ(backpack.ownedAddons.size(), 2u) << "2x gives two";
    ClaimReward({RewardType::TemporaryPerk, 3, 2});
    EXPECT_EQ(backpack.FindPerk(PerkCategory::Temporary, 3)->amount, 2);
    ClaimReward({RewardType::Perk, 3, 2});
    EXPECT_EQ(backpack.FindPerk(PerkCategory::Temporary, 3)->amount, 2) << "not drawn yet";

    EXPECT_FALSE((ClaimReward({RewardType::PermanentPerk, 1, 1}).duplicateInfo));
    // Ids 1 to 15 are the levels of one permanent perk, and 16 begins the next. So id 2 is a
    // duplicate of the perk that id 1 brought, and its card turns into experience from level 1 on.
    ClaimRewardedItem second = ClaimReward({RewardType::PermanentPerk, 2, 1});
    const ClaimRewardedItem third = ClaimReward({RewardType::PermanentPerk, 1, 1});
    ASSERT_TRUE(second.duplicateInfo && third.duplicateInfo);
    EXPECT_EQ(second.duplicateInfo->startLevel, 1);
    // Merge changes the second reward itself, so its own gain must be kept before the two are
    // added.
    const int gained = second.duplicateInfo->xpGained;
    second.Merge(third);
    EXPECT_EQ(second.duplicateInfo->xpGained, gained + third.duplicateInfo->xpGained);
    // The first of the three is new, and the other two become experience. That is twice what one
    // card of the first level gave above.
    const auto ofThree = ClaimReward({RewardType::PermanentPerk, 16, 3}).duplicateInfo;
    ASSERT_TRUE(ofThree) << "two of them go into the first";
    EXPECT_EQ(ofThree->startLevel, 1);
    EXPECT_EQ(ofThree->xpGained, 2 * third.duplicateInfo->xpGained);

    // The key holds kind and id, the value holds the amount. An unknown kind, an id that is no
    // number or an amount in words gives an empty result.
    EXPECT_EQ(RewardedItem::Create("item_3", "500")->amount, 500);
    for (const auto& [key, value] : {std::pair("perk_3", "1"), {"item_x", "1"}, {"item_3", "five"}})
        EXPECT_FALSE(RewardedItem::Create(key, value)) << key << " " << value;
}

TEST_F(DealTest, ACrateThatHeldNothingCanBeClosed) {
    StartAreas(*running);
    // The crate has an id and no contents, so opening it brings no reward that could lead on to
    // the button.
    global<GameDataHolder>().lootboxData[33] = {.id = 33};
    LootboxWindow::OpenLootbox(33);
    // Ten seconds pass, so that the opening is over before the button is looked for.
    Frames(100, 0.1);
    EXPECT_TRUE(FindObject("LootboxWindow")->FindChild("Safe/Claim")->IsActive());
}

TEST_F(DealTest, APerksCardTellsItsLevelAndHowASecondOneLetsItGrow) {
    StartAreas(*running);
    // Each call fills a fresh copy of the card and joins the labels below Level, with a blank
    // after each. "Lv 3 Lv 4 0/164 " is therefore three labels: the level, the next one and the
    // count before the card grows.
    const auto show = [](const ClaimRewardedItem& reward) {
        const Ref<Object> card = Copy(global<Scenes>().FindTemplate("kit/RewardCard"));
        ShowCard(*card->Get<GenericListItem>(), reward);
        std::string text;
        for (const Ref<StringLabelTMP>& label : card->FindChild("Level")->GetAllBelow<StringLabelTMP>())
            text += label->GetText() + " ";
        return text;
    };
    const RewardedItem perk{RewardType::PermanentPerk, 3, 1};
    EXPECT_EQ(show(ClaimReward(perk)), "Level 3 ");
    EXPECT_EQ(show(ClaimReward(perk)), "Lv 3 Lv 4 0/164 ");
    ClaimRewardedItem grown({RewardType::PermanentPerk, 1, 1});
    // 50 and 278 make 328. Level 1 takes 100 and level 2 takes 128, which leaves 100 of the 164
    // that level 3 needs.
    grown.duplicateInfo = {.startXP = 50, .startLevel = 1, .xpGained = 278};
    EXPECT_EQ(CountFills(grown), 3) << "two levels, and a part of the next";
    // The whole part of filled counts finished bars, the rest is the share of the current one. At
    // 0.5 the first bar is halfway from 50 to 100, so 75/100. At 2.5 half of the last 100 is
    // shown, so 50/164.
    for (const auto& [filled, text] :
         {std::pair(0.5f, "75/100"), {1.0f, "0/128"}, {1.5f, "64/128"}, {2.5f, "50/164"}, {3.0f, "100/164"}}) {
        const Ref<Object> card = Copy(global<Scenes>().FindTemplate("kit/RewardCard"));
        ShowGrowth(*card->Get<GenericListItem>(), grown, filled);
        EXPECT_EQ(card->FindChild("Level/Count")->Get<StringLabelTMP>()->GetText(), text) << filled;
        // Without the limit of 2, a value of 3.0 would give level 4, though the third bar ends at
        // 100 of 164 and the perk stays at level 3. The level also serves as the id, since this
        // perk's ids begin at 1.
        const int level = 1 + int(std::min(filled, 2.0f));
        EXPECT_EQ(card->Get<GenericListItem>()->labels[1]->GetText(),
                  PermanentPerkContentData::Get(level)->GetDescriptionData().text)
            << "what it does at the level that it has reached";
    }
    const RewardedItem last{RewardType::PermanentPerk, 30, 1};
    ClaimReward(last);
    EXPECT_EQ(show(ClaimReward(last)), "Lv 15 Max level ");
    const RewardedItem passing{RewardType::TemporaryPerk, 3, 1};
    EXPECT_EQ(show(ClaimReward(passing)), "Level 3 ");

    const Ref<GenericListItem> tile = Copy(global<Scenes>().FindTemplate("kit/RewardTile"))->Get<GenericListItem>();
    // This relies on id 30 having been claimed above: 16 is the same perk at its first level, so
    // the tile tells of level 15 while its rim keeps the colour of the card that was drawn.
    ShowTile(*tile, ClaimReward({RewardType::PermanentPerk, 16, 1}));
    EXPECT_EQ(tile->labels[0]->GetText(), "Lv 15  Max level") << "he has the last one of this kind";
    enum { Rim = 2 };
    EXPECT_EQ(tile->images.at(Rim)->colour, QualityColour(Quality::Uncommon)) << "the card was of the first level";
    // A tile shows the end of the growth at once, the same 100/164 that the card reaches at 3.0.
    ShowTile(*tile, grown);
    EXPECT_EQ(tile->labels[0]->GetText(), "Lv 3  100/164") << "as far as it has come";
}

}
