// What the game picks by what the player owns and has reached: the rifle of the daily hunt, special offers.
#include "../../player/PlayerTest.h"
#include "game/content/DailyHunting.h"
#include "game/content/SpecialOffer.h"
#include "game/economy/SpecialOffers.h"
#include "game/level/DailyHunt.h"
#include "game/level/GameMissionData.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/TierProgress.h"

namespace tests {

// Gives each case a player who owns just the listed rifles. Own() starts the progress again,
// empties the rifles and then buys in the order of the list, so whatever else a case needs in the
// prefs is set after it.
class ChosenForThePlayerTest : public PlayerTest {
protected:
    void Own(std::initializer_list<int> guns) {
        StartAgain();
        PlayerWeapons::ResetOwnedGuns();
        for (const int gun : guns) PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, gun);
    }
};

TEST_F(ChosenForThePlayerTest, TheDailyHuntShowsARifleToWishFor) {
    // Example: on tier 3 with boss 1 next, rifle 6 played last and 15, 12 and 1 owned, 9 is the
    // one rifle drawn. Once 9 is owned as well, it is 6, although that was played last. Who owns
    // all five of them gets any but the last one played, so 9 is missing from the final set.
    const struct {
        int tier, nextBoss, lastGun;
        std::initializer_list<int> owned;
        std::set<int> rifles;
    } cases[] = {
        {1, 1, -1, {}, {6}},
        {2, 2, -1, {}, {9}},
        {2, 3, -1, {}, {15}},
        {3, 1, 6, {15, 12, 1}, {9}},
        {3, 1, 6, {15, 12, 1, 9}, {6}},
        {4, 7, -1, {1}, {12}},
        {5, 7, -1, {}, {1}},
        {5, 7, 9, {6, 9, 15, 12, 1}, {6, 15, 12, 1}},
    };
    for (const auto& [tier, nextBoss, lastGun, owned, rifles] : cases) {
        Own(owned);
        Prefs().latestTier = tier;
        PlayerProgress::GetTierProgress(tier).tierBossMissionNo = nextBoss;
        Prefs().dailyLastPlayedGunID = lastGun;
        // The set has to match exactly, so a rifle that is never drawn fails just like one that
        // shouldn't be. Sixty draws are plenty for the four rifles of the largest case.
        std::set<int> drawn;
        for (int day = 0; day < 60; ++day) {
            // Forgets the hunt already chosen. Without this, the same hunt would come back each
            // time and the set would hold one rifle.
            global<PlayerData>().currentDailyHuntID = -1;
            drawn.insert(SelectDailyHunt().dailyGunID);
        }
        EXPECT_EQ(drawn, rifles) << "tier " << tier << ", boss " << nextBoss;
    }
}

TEST_F(ChosenForThePlayerTest, TheDailyHuntStaysUntilItIsPlayedOrItsRifleBought) {
    Own({});
    const int today = SelectDailyHunt().id;
    for (int i = 0; i < 20; ++i) EXPECT_EQ(SelectDailyHunt().id, today);
    Prefs().lastPlayedDailyHuntID = today;
    // A played hunt is replaced at the next choice, and the loop makes sure that it isn't drawn
    // again by chance.
    global<PlayerData>().currentDailyHuntID = -1;
    for (int i = 0; i < 20; ++i) EXPECT_NE(SelectDailyHunt().id, today);
    // The chosen hunt isn't forgotten by hand here: buying its rifle has to be enough to get
    // another one.
    PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, 6);
    EXPECT_NE(SelectDailyHunt().dailyGunID, 6);
}

TEST_F(ChosenForThePlayerTest, ProgressFromElsewhereHasADailyHuntOfItsOwn) {
    Own({});
    // Copied before a hunt is drawn and while the tier is still the first. Tier 5 then leads to
    // rifle 1, and taking the copy back has to lead to 6 without currentDailyHuntID being reset by
    // the test.
    const std::string copy = PlayerPrefsController::GetPrefsText();
    Prefs().latestTier = 5;
    EXPECT_EQ(SelectDailyHunt().dailyGunID, 1);
    PlayerPrefsController::UsePrefs(PlayerPrefsController::ReadPrefs(copy));
    EXPECT_EQ(SelectDailyHunt().dailyGunID, 6);
}

TEST_F(ChosenForThePlayerTest, OffersTakeTurnsAndFitThePlayer) {
    using Kind = SpecialOfferPrefs::OfferType;
    Own({2});
    Kind kind = Kind::Items;
    // The kind goes in as a wish and comes back as what was really chosen: it enters as Items and
    // has become Currency when no rifle is left. That is why it is set again before the later
    // cases.
    const auto next = [&] { return SpecialOffers::GetNewOffer(kind); };
    // The four calls depend on each other, as each one moves on to the next offer.
    EXPECT_EQ(next()->gunID, 6);
    EXPECT_EQ(next()->gunID, 3);
    EXPECT_EQ(next()->lockHeadHuntingID, 0);
    EXPECT_EQ(next()->tierLock, 1);
    EXPECT_EQ(kind, Kind::Items);

    Own({6, 9, 15, 12, 1, 14});
    Prefs().latestTier = 5;
    PlayerProgress::SetBossCompleted(30);
    EXPECT_EQ(next()->popupType, SpecialOffer::CurrencyPack) << "no rifle is left to offer";
    EXPECT_EQ(kind, Kind::Currency);

    Own({6});
    Prefs().latestTier = 1;
    // Rifle 12 isn't owned, so no offer is locked by what he has. Rifle 6 must still be left out,
    // because he owns the thing itself.
    for (auto& [id, offer] : global<GameDataHolder>().specialOffers) offer.lockGunID = {12};
    kind = Kind::Items;
    EXPECT_NE(next()->gunID, 6) << "he has it, whatever rifles take it from the shelf";

    for (auto& [id, offer] : global<GameDataHolder>().specialOffers)
        if (offer.popupType == SpecialOffer::ItemPack) offer.gunID = 6;
    kind = Kind::Currency;
    EXPECT_EQ(next()->popupType, SpecialOffer::ItemPack) << "its other things are offered, too";

    Own({2});
    for (auto& [id, offer] : global<GameDataHolder>().specialOffers) offer.lockGunID.clear();
    kind = Kind::Items;
    EXPECT_EQ(next()->popupType, SpecialOffer::CurrencyPack) << "a rifle that nothing would take from the shelf";
}

}
