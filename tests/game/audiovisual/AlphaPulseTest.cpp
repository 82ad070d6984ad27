#include "WholeEngine.h"
#include "engine/canvas/Rectangle.h"
#include "game/foundation/TimeManager.h"

using namespace tests;
using namespace game;

TEST_F(WholeEngine, ASignPulsesWithTheGamesTimeAndBeginsAnewEachTimeItIsShown) {
    WriteFile("templates/Sign", "name: Sign\n"
                                "Group: {}\n"
                                "AlphaPulse: {periodTime: 0.4, breakTime: 0.2, minAlpha: 0.3, maxAlpha: 0.9}\n");
    const Ref<Object> sign = Copy(global<Scenes>().FindTemplate("Sign"));
    const auto alphaAfter = [&](int frames) {
        Frames(frames, 0.05f);
        return sign->Get<Group>()->alpha;
    };
    EXPECT_NEAR(alphaAfter(4), 0.6f, 0.01f);
    EXPECT_NEAR(alphaAfter(6), 0.3f, 0.01f);
    TimeManager::FreezeTime();
    EXPECT_NEAR(alphaAfter(9), 0.3f, 0.01f);
    TimeManager::UnFreezeTime();
    EXPECT_NEAR(alphaAfter(6), 0.6f, 0.01f);
    sign->SetActive(false);
    sign->SetActive(true);
    EXPECT_NEAR(alphaAfter(1), 0.9f, 0.05f);
}
