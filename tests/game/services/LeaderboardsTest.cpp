/*
 * Checks what the game passes on to the game service: achievements once somebody is signed in, and
 * the player's gold on its board. Answers take time, so each test signs in, lets frames pass and
 * only then reads what the service has stored.
 */
#include "game/services/Leaderboards.h"
#include "game/Reach.h"
#include "game/foundation/Phase.h"

#include "../player/PlayerTest.h"
#include "game/foundation/Constants.h"
#include "game/player/PlayerGoals.h"
#include "game/player/PlayerItems.h"
#include "online/games/GameService.h"

namespace tests {

class LeaderboardsTest : public PlayerTest {};

TEST_F(LeaderboardsTest, TheServiceIsToldOfTheAchievementsThatItKnows) {
    PlayerGoals::AddBountyProgress("kill_brain", 7);
    PlayerGoals::AddBountyProgress("kill_enemy_prey", 9);
    auto& service = global<online::GameService>();
    const auto& told = service.achievements;
    Leaderboards::SendLeaderboards();
    Frames(10);
    EXPECT_TRUE(told.IsEmpty()) << "nobody is signed in";
    service.signIn.fails = false;
    service.SignIn(true);
    Leaderboards::SendLeaderboards();
    Frames(10);
    // The other eleven were not advanced in this test, so achievements are told whether or not
    // something was just done for them.
    EXPECT_EQ(told.Count(), 12);
    ASSERT_TRUE(told.Has("kill_brain"));
    EXPECT_EQ(*told.Find("kill_brain"), 7);
    EXPECT_FALSE(told.Has("kill_enemy_prey")) << "the game's own";
}

TEST_F(LeaderboardsTest, GoldThatComesInTheMenuStandsOnItsBoardAtOnce) {
    auto& service = global<online::GameService>();
    service.signIn.fails = false;
    service.SignIn(true);
    // The report on the first 100 takes a second, and the next 50 come after two frames, while it
    // is still open. The board must end at 150 and not stay at 100.
    service.report.answerTime = 1;
    Leaderboards::Init();
    PlayerItems::Add(Constants::GOLD_ID, 100);
    Frames(2);
    PlayerItems::Add(Constants::GOLD_ID, 50);
    Frames(60);
    ASSERT_TRUE(service.scores.Has("Gold"));
    EXPECT_EQ(*service.scores.Find("Gold"), 150) << "also what came while the service was told";
    Reach(LevelPhase::Hunt);
    PlayerItems::Add(Constants::GOLD_ID, 7);
    Frames(60);
    EXPECT_EQ(*service.scores.Find("Gold"), 150) << "a hunt tells it at its end";
}

}
