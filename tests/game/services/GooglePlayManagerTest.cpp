/*
 * Checks when the player is offered a sign-in to the game service and what his answer changes. The
 * tests choose how the attempt ends through its fields fails and answerTime, let a few frames pass
 * where an answer is due, and then ask GooglePlayManager for the state.
 */
#include "game/services/GooglePlayManager.h"

#include "WholeEngine.h"
#include "engine/core/Settings.h"
#include "game/ui/PopupManager.h"
#include "online/games/GameService.h"

namespace tests {

using namespace game;

class GooglePlayManagerTest : public WholeEngine {};

TEST_F(GooglePlayManagerTest, TheSignInIsOfferedInSomeRunsUntilItIsAccepted) {
    EXPECT_FALSE(GooglePlayManager::OfferSignIn()) << "there is no such service";
    auto& signIn = global<online::GameService>().signIn;
    signIn.fails = false;
    std::vector<int> offered;
    global<Settings>().SetInt("dontAskMe1", 1);
    EXPECT_FALSE(GooglePlayManager::OfferSignIn());
    global<Settings>().Remove("dontAskMe1");
    global<Settings>().Remove("SessionGameVantor");
    for (int run = 1; run <= 8; ++run) {
        const Ref<Popup> popup = GooglePlayManager::OfferSignIn();
        // Runs 3, 5 and 7 give no popup. Refusals in the earlier runs keep the offer coming in
        // even runs, and the acceptance in run 8 ends it.
        if (!popup) continue;
        offered.push_back(run);
        popup->ButtonAction(run == 8);
    }
    EXPECT_EQ(offered, (std::vector{1, 2, 4, 6, 8}));
    Frames(5);
    EXPECT_TRUE(GooglePlayManager::IsSignedIn());
    signIn.Undo();
    // Run 10 would be due by the even rule, so the acceptance has to outlast the sign-in itself.
    for (int run = 9; run <= 10; ++run) EXPECT_FALSE(GooglePlayManager::OfferSignIn());
}

TEST_F(GooglePlayManagerTest, WhoLooksAtTheBoardsIsSignedInWhereThereIsAService) {
    for (const bool exists : {false, true}) {
        global<online::GameService>().signIn.fails = !exists;
        PopupManager::Instance()->NewPopup(PopupType::Ranking)->Finish();
        Frames(5);
        EXPECT_EQ(GooglePlayManager::IsSignedIn(), exists);
    }
}

TEST_F(GooglePlayManagerTest, WhoIsSignedInStaysSoWhenHeIsSignedInAgain) {
    auto& signIn = global<online::GameService>().signIn;
    signIn.fails = false;
    signIn.Begin();
    // A new attempt would now stay open for good, so an answer given at once must come from the
    // sign-in that already stands.
    signIn.answerTime = online::Attempt::never;
    EXPECT_TRUE(GooglePlayManager::SignIn().IsGiven());
    EXPECT_TRUE(GooglePlayManager::IsSignedIn());
}

}
