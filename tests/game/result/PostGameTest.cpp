/*
 * Checks what a finished hunt pays and how the result window tells it. Begin sets the mission,
 * clears the progress and decides whether it was won; shots are then added as bonuses, and Pay has
 * the window work out the reward and credit it. The tests that look at the rows, the total or the
 * badge bar do so after Pay, which has prepared what is shown. The last ones leave the window
 * aside and run TellResult with an Answer whose moment they choose themselves.
 */
#include "game/level/Level.h"
#include "game/result/PostGameWindow.h"

#include "WholeEngine.h"
#include "engine/canvas/Label.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/content/GameDataHolder.h"
#include "game/content/SurvivalMission.h"
#include "game/enemies/MissionProgressController.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PrefsContainer.h"
#include "game/player/SurvivalLeaderboard.h"
#include "game/result/BasePostGameRewards.h"
#include "game/result/NormalReward.h"
#include "game/result/PostGameController.h"
#include "game/result/TellResult.h"
#include "game/ui/PopupManager.h"
#include "online/games/GameService.h"

namespace tests {

using namespace game;

class PostGameTest : public WholeEngine {
protected:
    PostGameTest() {
        GameDataHolder::Init();
        WriteFile("scenes/Level", R"(
name: Level
Level:
MissionProgressController:
children: [{name: Enemies, from: level/Enemies}, {name: PostGame, from: level/PostGame}]
)");
        global<Scenes>().Load("Level");
        Frames(2);
        progress = Find<MissionProgressController>();
        PlayerData::Prefs().latestTier = 1;
    }
    // May be called again within a test: the progress starts from nothing, but what the player
    // owns and his leaderboards stay. The outcome is set by hand and doesn't follow from the
    // shots.
    void Begin(MissionModes mode, int id, bool isWon) {
        Level::Current()->thisMission = std::make_shared<GameMissionData>(GameMissionData::Create(mode, id));
        progress->ResetProgress();
        progress->SetObjectives(1000, HitBoxType::Any, 10);
        global<GameStatusHolder>().levelCompleted = isWon;
    }
    // What the player has more of it once the result is credited.
    int Pay(int item) {
        // The difference is taken, so it doesn't matter what the player had. Credit pays the other
        // items of the hunt too, not just this one.
        const int before = PlayerItems::Get(item);
        const auto window = Find<PostGameWindow>();
        window->PrepareItems(*Level::Mission());
        window->Credit();
        return PlayerItems::Get(item) - before;
    }

    Ref<MissionProgressController> progress;
};

TEST_F(PostGameTest, AStoryHuntPaysItsGoldAndEachOrgan) {
    Begin(MissionModes::Mission, 6, true);
    progress->AddShotBonus(HitBoxType::HeartShot, 30, true);
    EXPECT_EQ(Pay(Constants::GOLD_ID), Level::Mission()->RewardAmountSuccess() + 30);
}

TEST_F(PostGameTest, TheServicesBoardsHaveWhatAHuntHasPaid) {
    auto& service = global<online::GameService>();
    service.signIn.fails = false;
    service.SignIn(true);
    Begin(MissionModes::Mission, 6, true);
    const int gold = Pay(Constants::GOLD_ID);
    Frames(5);
    ASSERT_TRUE(service.scores.Has("Gold"));
    EXPECT_EQ(*service.scores.Find("Gold"), gold);
}

TEST_F(PostGameTest, ADailyHuntPaysDiamondsOnlyWhenWon) {
    Begin(MissionModes::DailyHunting, 1, true);
    EXPECT_EQ(Pay(Constants::DIAMOND_ID), Level::Mission()->rewardAmountSuccess);
    Begin(MissionModes::DailyHunting, 1, false);
    EXPECT_EQ(Pay(Constants::DIAMOND_ID), 0);
}

TEST_F(PostGameTest, BadgesCompleteTheirLevels) {
    Begin(MissionModes::Extermination, 1, true);
    // The first level takes 40 badges, so these just fill it and the second begins.
    progress->AddShotBonus(HitBoxType::HeadShot, 40, true);
    const int gold = PlayerItems::Get(Constants::GOLD_ID);
    EXPECT_EQ(Pay(Constants::EXTERMINATION_TOKEN_ID), 40);
    EXPECT_EQ(PlayerData::Prefs().exterminationLeaderboard.currentLevel, 2);
    EXPECT_GT(PlayerItems::Get(Constants::GOLD_ID), gold) << "the first level's reward";
}

// A later level soon stands full, until its second is over.
TEST_F(PostGameTest, TheBadgeBarTakesASecondForEachLevelHoweverManyAreMissing) {
    // First case: 2 badges are missing to 40, so 0.6 seconds show 38 + 1.2, cut to 39; the other
    // 20 go to the second level, half of them by 1.5 seconds. Second case: 35 of the 40 fill the
    // level to 55, which is full by 0.6 seconds, yet the 5 left over wait until its second has
    // passed.
    const struct {
        ExterminationLeaderboardData before;
        int badges;
        std::vector<std::pair<float, std::string>> shown;  // after so many seconds
    } cases[] = {{{.totalBadges = 38, .levelBadges = 38}, 22, {{0.6f, "39/40"}, {1.5f, "10/55"}, {2, "20/55"}}},
                 {{.totalBadges = 60, .levelBadges = 20, .currentLevel = 2},
                  40,
                  {{0.2f, "35/55"}, {0.6f, "55/55"}, {0.99f, "55/55"}, {2, "5/70"}}}};
    for (const auto& [before, badges, shown] : cases) {
        PlayerData::Prefs().exterminationLeaderboard = before;
        Begin(MissionModes::Extermination, 1, true);
        progress->AddShotBonus(HitBoxType::HeadShot, badges, true);
        Pay(Constants::EXTERMINATION_TOKEN_ID);
        const Ref<Object> bar = FindObject("Badges");
        for (const auto& [second, text] : shown) {
            // ShowCounted takes a share of the whole count. Each case passes through two levels
            // and so lasts two seconds: 1.5 seconds are 0.75.
            bar->Get<BasePostGameRewards>()->ShowCounted(second / 2);
            EXPECT_EQ(bar->FindChild("Progress")->Get<Label>()->text, text) << second;
        }
    }
}

TEST_F(PostGameTest, PointsOfASurvivalAreWorthGold) {
    Begin(MissionModes::Survival, 1, false);
    progress->AddShotBonus(HitBoxType::BrainShot, 45, true);
    const int worth = global<GameDataHolder>().survivalMissions.Find(1)->softForPoint;
    EXPECT_EQ(Pay(Constants::GOLD_ID), 45 * worth);
    EXPECT_EQ(SurvivalLeaderboard::GetSurvivalPoints(0), 45);
    // A second survival without a point mustn't replace the 45.
    Begin(MissionModes::Survival, 1, false);
    Pay(Constants::GOLD_ID);
    EXPECT_EQ(SurvivalLeaderboard::GetSurvivalPoints(0), 45) << "the best of the day stays";
}

TEST_F(PostGameTest, WhatCountsNothingLosesItsRowAmongBadgesAndPointsOnceItIsItsTurn) {
    for (const MissionModes mode : {MissionModes::Extermination, MissionModes::Survival}) {
        Begin(mode, 1, false);
        Pay(Constants::GOLD_ID);
        const auto window = Find<PostGameWindow>();
        const auto shown = [&] { return window->Owner().GetAllBelow<NormalReward>(false).size(); };
        window->Owner().SetActive(true);
        Frames(1);
        EXPECT_EQ(shown(), 0u) << "until it is known that there is nothing to tell";
        bool hasEnded = false;
        window->Start(window->RunRewardAnimation({nullptr, [&] { hasEnded = true; }}));
        // No frame has passed since Start, so the first row must come up at once.
        EXPECT_EQ(shown(), 1u) << "the kills";
        for (int second = 0; second < 10 && !hasEnded; ++second) Frames(10, 0.1);
        EXPECT_TRUE(hasEnded);
        EXPECT_EQ(shown(), 0u);
    }
}

TEST_F(PostGameTest, ARowComesUpWhileTheOneBeforeItStillCounts) {
    Begin(MissionModes::Mission, 6, true);
    // Two organs give two rows, so one can come up during the count of the other.
    for (const HitBoxType organ : {HitBoxType::HeartShot, HitBoxType::LungShot})
        progress->AddShotBonus(organ, 90, true);
    const int paid = Pay(Constants::GOLD_ID);
    const auto window = Find<PostGameWindow>();
    window->Owner().SetActive(true);
    const Ref<Label> total = window->Owner().FindChild("Total/Amount/Number")->Get<Label>();
    bool hasEnded = false;
    window->Start(window->RunRewardAnimation({nullptr, [&] { hasEnded = true; }}));
    int counted = 0, rising = 0;  // frames in which a row comes up and the total goes on
    for (int frame = 0; frame < 600 && !hasEnded; ++frame) {
        Frames(1, 1.0 / 60);
        std::string digits = total->text;
        // Just the digits are kept, so that a text like 1,234 is read as 1234 and not as 1.
        std::erase_if(digits, [](char letter) { return letter < '0' || letter > '9'; });
        const int now = std::atoi(digits.c_str());
        EXPECT_GE(now, counted) << "it never falls back";
        const auto rows = window->Owner().GetAllBelow<NormalReward>(false);
        // An alpha between 0 and 1 is a row still on its way. A frame counts only if the total has
        // also grown in it, which rows that waited for each other would hardly ever bring about.
        rising += now > counted && std::ranges::any_of(rows, [](const Ref<NormalReward>& row) {
                      const float alpha = row->Owner().Get<Group>()->alpha;
                      return alpha > 0 && alpha < 1;
                  });
        counted = now;
    }
    EXPECT_TRUE(hasEnded);
    EXPECT_EQ(counted, paid);
    EXPECT_GT(rising, 5);
}

TEST_F(PostGameTest, AnAnswerThatComesLateTakesItsQuestionAway) {
    // The lambda hands out a copy, which shares its state with this one: what is given here later
    // reaches the waiting TellResult.
    const Answer<Outcome> answer;
    bool hasLeft = false;
    CoroutineManager::LaunchCoroutine(TellResult([&] { return answer; }, {nullptr, [&] { hasLeft = true; }}));
    // Twenty seconds without an answer bring up the question. Nobody presses its button, so
    // hasLeft must still be false at the end.
    Frames(20, 1);
    EXPECT_TRUE(PopupManager::Instance()->GetTopPopup());
    answer.Give({});
    Frames(20, 0.1);
    EXPECT_FALSE(PopupManager::Instance()->GetTopPopup());
    EXPECT_FALSE(hasLeft);
}

TEST_F(PostGameTest, ASlowLoginLeavesTheResultItsOwnTime) {
    const Answer<Outcome> answer;
    CoroutineManager::LaunchCoroutine(TellResult([&] { return answer; }, {}));
    Frames(10, 1);
    auto& player = global<PlayFabAuthentication>();
    // In the test above 20 seconds were enough for the question. Here the login after 10 of them
    // starts the wait anew, so it isn't up at 20 but is at 30.
    player.initialized = player.loggedIn = true;
    Frames(10, 1);
    EXPECT_FALSE(PopupManager::Instance()->GetTopPopup());
    Frames(10, 1);
    EXPECT_TRUE(PopupManager::Instance()->GetTopPopup());
}

TEST_F(PostGameTest, WhoCannotBeLoggedInCanOnlyGoOn) {
    const Answer<Outcome> answer;
    // Given before the start, so there is nothing to wait for and two frames are enough.
    answer.Give({ErrorType::ServiceNotAvailable});
    CoroutineManager::LaunchCoroutine(TellResult([&] { return answer; }, {}));
    Frames(2);
    const Ref<Popup> question = PopupManager::Instance()->GetTopPopup();
    ASSERT_TRUE(question);
    EXPECT_EQ(question->buttonListParent->Children().size(), 1u);
}

}
