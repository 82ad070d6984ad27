/*
 * Tries out how hard the ring of a close fight is, without a scene around it. Wins feeds a ring
 * with taps at a steady rate and asks for its result, while other tests read the mark's angle and
 * the speed of decrease directly. Both depend on shared state: the mission's modifiers, fights won
 * and lost, the count of fights in this hunt and the days since the last visit. Each test
 * therefore sets these before it asks.
 */
#include "game/moments/QTEAimController.h"
#include "../enemies/HuntTest.h"
#include "engine/core/Settings.h"
#include "game/backend/ServerTime.h"
#include "game/foundation/Global.h"
#include "game/level/GameStatusHolder.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"

using namespace tests;

namespace {

class QTEAimControllerTest : public HuntTest {
protected:
    QTEAimControllerTest() { Mission().qtePart1SuccessAngleMod = Mission().qtePart2DropSpeedMod = 1; }

    // So many taps a second, for the length of a fight.
    bool Wins(const NavPointEnemyController& enemy, float tapsASecond, int framesASecond = 60) {
        QTEAimController ring;
        ring.Setup(enemy, true);
        float due = 0;
        for (int frame = 0; frame < framesASecond * 3; ++frame) {
            // Parts of a tap are carried over, so the rate is the same at any frame rate. At 8
            // taps a second and 60 frames, 0.133 is added each time and the first tap falls in the
            // eighth frame. Above one tap a frame, several are given at once.
            for (due += tapsASecond / float(framesASecond); due >= 1; --due) ring.AddProgress();
            ring.Update(1 / float(framesASecond));
        }
        return ring.GetResult();
    }

    static void ComeBackAfter(double days) {
        // The stamp is moved back, saved as text and loaded again, as on a return to the game.
        // prefsLoaded is cleared so that the load is not taken as already done.
        PlayerData::Prefs().timestamp = static_cast<long long>(ServerPlayerTime().seconds - days * Date::oneDay);
        global<Settings>().SetText("PlayerState", PlayerPrefsController::GetPrefsText());
        global<Global>().prefsLoaded = false;
        PlayerPrefsController::LoadPrefsLate();
    }
};

TEST_F(QTEAimControllerTest, QuickFingersWinSlowOnesDoNotAtAnyFrameRate) {
    const auto enemy = Release(3, {0, 0, 10});
    for (const int frames : {30, 60, 120}) {
        EXPECT_TRUE(Wins(*enemy, 8, frames)) << frames;
        // In three seconds these are 7 taps, against 24 for the quick fingers above.
        EXPECT_FALSE(Wins(*enemy, 2.5f, frames)) << frames;
        EXPECT_FALSE(Wins(*enemy, 0, frames)) << frames;
    }
}

TEST_F(QTEAimControllerTest, AFightWhoseMarkIsAtTheRingsEndCanBeWon) {
    const auto enemy = Release(3, {0, 0, 10});
    ComeBackAfter(1);
    Mission().qtePart1SuccessAngleMod = 0;
    EXPECT_TRUE(Wins(*enemy, 8));
}

// Shooting pays better than waiting for them, but nobody loses for being no quicker than most.
TEST_F(QTEAimControllerTest, EachFurtherFightOfAHuntIsHarderAndSixTapsASecondWinFive) {
    const auto enemy = Release(3, {0, 0, 10});
    ComeBackAfter(1);
    PlayerData::Prefs().qteWinCnt = 4;
    GameStatusHolder& hunt = global<GameStatusHolder>();
    // With four fights behind him this is the fifth, which six taps a second still win. At a count
    // of 8 they no longer do, and at 2 four taps are already too few.
    hunt.SetMissionQTEOccurence(4);
    EXPECT_TRUE(Wins(*enemy, 6));
    hunt.SetMissionQTEOccurence(8);
    EXPECT_FALSE(Wins(*enemy, 6));
    hunt.SetMissionQTEOccurence(2);
    EXPECT_FALSE(Wins(*enemy, 4));
}

TEST_F(QTEAimControllerTest, WhoLostTheLastFightsHasItEasierWhoWonThemHarder) {
    const auto enemy = Release(3, {0, 0, 10});
    PrefsContainer& prefs = PlayerData::Prefs();
    const auto mark = [&](int won, int lost) {
        prefs.qteWinCnt = won, prefs.qteFailCnt = lost;
        // The angle to reach goes into x and the speed at which progress is lost into y, so
        // smaller is easier in both.
        return Vec2{QTEAimController::GetPart1SuccessAngle(*enemy), QTEAimController::GetDecreaseSpeed(*enemy)};
    };
    const Vec2 usual = mark(0, 0), afterLosses = mark(0, 2), afterWins = mark(4, 0);
    EXPECT_LT(afterLosses.x, usual.x);
    EXPECT_LT(afterLosses.y, usual.y);
    EXPECT_GT(afterWins.x, usual.x);
    EXPECT_GT(afterWins.y, usual.y);
}

TEST_F(QTEAimControllerTest, WhoComesBackAfterALongTimeHasItEasier) {
    const auto enemy = Release(3, {0, 0, 10});
    const auto comeBackAfter = [&](double days) {
        ComeBackAfter(days);
        return Vec2{QTEAimController::GetPart1SuccessAngle(*enemy), QTEAimController::GetDecreaseSpeed(*enemy)};
    };
    // A day away counts as usual and eight days as long.
    const Vec2 usual = comeBackAfter(1), later = comeBackAfter(8);
    EXPECT_LT(later.x, usual.x);
    EXPECT_LT(later.y, usual.y);
}

}
