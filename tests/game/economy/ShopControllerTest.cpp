/*
 * Buys from a test store and checks what the player then owns, what is reported and when a special
 * offer ends. The shop is opened in the constructor, and a purchase goes through the store, whose
 * answer needs frames to arrive. StartAgain followed by Open plays a new start of the game, in
 * which the store offers its purchases once more. The offer tests write the end date into the
 * player's prefs and let seconds pass as frames.
 */
#include "game/economy/ShopController.h"

#include "../player/PlayerTest.h"
#include "game/backend/ServerTime.h"
#include "game/content/ShopItemData.h"
#include "game/content/SpecialOffer.h"
#include "game/economy/ShopItems.h"
#include "game/economy/SpecialOffers.h"
#include "game/foundation/Constants.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/ShopTimers.h"
#include "online/analytics/Analytics.h"
#include "online/store/Store.h"

namespace tests {

class ShopControllerTest : public PlayerTest {
protected:
    ShopControllerTest() { Open(); }
    // The offer returned lies in the global table and is not a copy. That table must hold at least
    // one offer without a rifle, because the search result is used without a check.
    const SpecialOffer& OfferSupplies() {  // for an hour
        PassTutorial();
        const auto& offers = global<GameDataHolder>().specialOffers;
        const auto hasNoRifle = [](const auto& row) { return row.value.gunID == 0; };
        const SpecialOffer& offer = std::ranges::find_if(offers, hasNoRifle)->value;
        Prefs().specialOfferPrefs.currentOfferId = offer.id;
        Prefs().specialOfferPrefs.currentOfferTimeStr = (ServerTime() + 3600).Text();
        EXPECT_TRUE(SpecialOffers::IsOfferActive());
        return offer;
    }
    void Open() {
        global<online::Store>().BeTest("test");
        ShopController::Init();
        Frames(30);
    }
    // The frames give the store time to answer; a check made right after the call could come too
    // early.
    void Buy(const std::string& variant) {
        global<online::Store>().Buy(variant);
        Frames(30);
    }
    static bool HasRifle() { return PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, rifle)->IsOwned(); }
    static int Diamonds() { return PlayerItems::Get(Constants::DIAMOND_ID); }
    static constexpr int rifle = 6;  // of the first pack, with 150 diamonds
};

TEST_F(ShopControllerTest, WhatTheStoreDoesNotKnowShowsThePriceOfItsRow) {
    // The store knows gold3, so its own price wins over the 7 of the row. For gold99 the row's
    // number is written without needless zeros: 7.5 gives $7.5 and 0.99 gives $.99.
    EXPECT_EQ(ShopController::GetItemPrice("gold3", 7), "$4.99");
    EXPECT_EQ(ShopController::GetItemPrice("gold99", 7.5f), "$7.5");
    EXPECT_EQ(ShopController::GetItemPrice("gold99", 0.99f), "$.99");
}

TEST_F(ShopControllerTest, WhatIsBoughtForGoodComesBackWhatIsUsedUpDoesNot) {
    PassTutorial();
    const int before = Diamonds();
    Buy("gun1_pack_default");
    EXPECT_TRUE(HasRifle());
    EXPECT_EQ(Diamonds(), before + 150);

    PlayerPrefsController::RestartPrefs();  // another player on this device
    EXPECT_FALSE(HasRifle());
    // The diamonds are counted anew after the restart of the prefs. The rifle must come back with
    // the next start, while the 150 diamonds of the same pack must not be given a second time.
    const int anew = Diamonds();
    StartAgain();
    Open();
    EXPECT_TRUE(HasRifle());
    EXPECT_TRUE(Prefs().noAds);
    EXPECT_EQ(Diamonds(), anew);
    // PassTutorial was called for the earlier prefs, which are gone, so the finished lesson can
    // only come from the purchase.
    EXPECT_TRUE(TutorialManager::IsMainDone()) << "who has paid for a rifle needs no lesson";
}

TEST_F(ShopControllerTest, AProductThatNoRowSellsWaitsInTheStoreForOneThatDoes) {
    PassTutorial();
    const int before = Diamonds();
    // Without this row the purchase has nothing to give. StartAgain loads the content anew, the
    // row is back, and the waiting purchase is paid out.
    global<GameDataHolder>().shopItems.Remove(201);
    Buy("diamond1_default");
    EXPECT_EQ(Diamonds(), before);
    StartAgain();
    Open();
    EXPECT_GT(Diamonds(), before);
}

TEST_F(ShopControllerTest, TheFirstPurchaseIsReportedTwiceWithWhatWasOwnedBefore) {
    PassTutorial();
    const int before = Diamonds();
    Buy("diamond1_default");
    Buy("diamond1_default");
    std::string names;
    for (const auto& event : global<online::Analytics>().sent) {
        if (event.name != "first_purchase" && event.name != "iap_purchase") continue;
        names += event.name + " ";
        // The amount owned at the start is subtracted, so the text does not depend on it.
        for (const auto& [name, value] : event.parameters)
            if (name == "hard_amount") names += std::to_string(std::stoi(value.text) - before) + " ";
    }
    // The first purchase is sent under both names with 0. The second is sent only as iap_purchase
    // and shows the 80 diamonds that the first one brought.
    EXPECT_EQ(names, "first_purchase 0 iap_purchase 0 iap_purchase 80 ");
}

TEST_F(ShopControllerTest, TheBestPackBringsWhatIsMissing) {
    PlayerItems::Set(Constants::DIAMOND_ID, 100);
    const auto best = [](int item, int price) { return ShopItems::GetBestPurchase(item, price); };
    // 400 of the 500 are missing. The pack of 450 covers them, and of the 550 then owned 50
    // remain.
    EXPECT_EQ(ShopItems::GetReward(*best(Constants::DIAMOND_ID, 500)).amount, 450) << "and 50 stay";
    EXPECT_EQ(best(Constants::DIAMOND_ID, 50'000)->order, 0) << "none is enough";
    EXPECT_FALSE(best(Constants::ENERGY_ID, 5));
}

TEST_F(ShopControllerTest, ABoughtOfferIsOverThoughItsPopupWasClosedBeforeTheStoreAnswered) {
    Buy(OfferSupplies().iapID + "_default");
    EXPECT_FALSE(SpecialOffers::IsOfferActive());
}

TEST_F(ShopControllerTest, TheOfferOfAChosenCopyEndsWhileTheGameRuns) {
    OfferSupplies();
    SpecialOffers::RunTimer();
    // The timer already runs for the old prefs, whose offer lasts an hour. The copy ends in a
    // minute, so the note can only come within 62 seconds if the timer follows the prefs now in
    // use.
    auto copy = PlayerPrefsController::ReadPrefs(PlayerPrefsController::GetPrefsText());
    copy->specialOfferPrefs.currentOfferTimeStr = (ServerTime() + 60).Text();
    PlayerPrefsController::UsePrefs(std::move(copy));
    ASSERT_TRUE(SpecialOffers::IsOfferActive());
    global<ShopTimerEvents>().offerEnded.Add(nullptr, [] { Note("over"); });
    Frames(62, 1);
    EXPECT_EQ(TakeNotes(), "over");
}

TEST_F(ShopControllerTest, AnOfferEndsAlsoWhenTheStoreOpenedAfterTheMenu) {
    OfferSupplies();
    Prefs().specialOfferPrefs.currentOfferTimeStr = (ServerTime() + 60).Text();
    // The timer is started while the store is closed, and the store opens right after. The end
    // must still be told, though RunTimer is not called again.
    global<online::Store>().isTest = false;
    SpecialOffers::RunTimer();
    global<online::Store>().isTest = true;
    ASSERT_TRUE(SpecialOffers::IsOfferActive());
    global<ShopTimerEvents>().offerEnded.Add(nullptr, [] { Note("over"); });
    Frames(62, 1);
    EXPECT_EQ(TakeNotes(), "over");
}

TEST_F(ShopControllerTest, AnOfferThatBeganWhileTheClockWasAheadLastsNoLonger) {
    const SpecialOffer& offer = OfferSupplies();
    // An end 1000 days ahead is more than the offer could last. RunTimer cuts it down to the
    // duration, which is in hours and hence multiplied by 3600, and leaves the offer active.
    Prefs().specialOfferPrefs.currentOfferTimeStr = (ServerTime() + 1000 * Date::oneDay).Text();
    SpecialOffers::RunTimer();
    EXPECT_LE(SpecialOffers::GetSecondsLeft(), offer.duration * 3600);
    EXPECT_TRUE(SpecialOffers::IsOfferActive());
}

}
