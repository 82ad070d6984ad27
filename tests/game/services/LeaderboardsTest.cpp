#include "game/services/Leaderboards.h"

#include "../player/PlayerTest.h"
#include "online/games/GameService.h"

namespace tests {

class LeaderboardsTest : public PlayerTest {};

TEST_F(LeaderboardsTest, TheServiceIsToldOfTheAchievementsThatItKnows) {
    PlayerData::AddBountyProgress("kill_brain", 7);
    PlayerData::AddBountyProgress("kill_enemy_prey", 9);
    Leaderboards::SendLeaderboards();
    Frames(10);
    const auto& told = global<online::GameService>().achievements;
    EXPECT_EQ(told.Count(), 12);
    ASSERT_TRUE(told.Has("kill_brain"));
    EXPECT_EQ(*told.Find("kill_brain"), 7);
    EXPECT_FALSE(told.Has("kill_enemy_prey")) << "the game's own";
}

}
