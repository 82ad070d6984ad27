#include "game/services/Leaderboards.h"

#include "../player/PlayerTest.h"
#include "online/games/GameService.h"

namespace tests {

class LeaderboardsTest : public PlayerTest {};

TEST_F(LeaderboardsTest, TheServiceIsToldOfTheAchievementsThatItKnows) {
    PlayerData::AddBountyProgress("kill_brain", 7);
    PlayerData::AddBountyProgress("kill_enemy_prey", 9);
    auto& service = global<online::GameService>();
    const auto& told = service.achievements;
    Leaderboards::SendLeaderboards();
    Frames(10);
    EXPECT_TRUE(told.IsEmpty()) << "nobody is signed in";
    service.signIn.fails = false;
    service.SignIn(true);
    Leaderboards::SendLeaderboards();
    Frames(10);
    EXPECT_EQ(told.Count(), 12);
    ASSERT_TRUE(told.Has("kill_brain"));
    EXPECT_EQ(*told.Find("kill_brain"), 7);
    EXPECT_FALSE(told.Has("kill_enemy_prey")) << "the game's own";
}

}
