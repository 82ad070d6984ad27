#include "HuntTest.h"
#include "game/hud/EnemyDetect.h"

using namespace tests;

namespace {

using EnemyDetectTest = HuntTest;

TEST_F(EnemyDetectTest, TellsOfTheAimedAnimalAndForgetsItSoonAfter) {
    const auto enemy = Release(3, {0, 0, 40});
    const Ref<Object> panel = FindObject("EnemyInfo")->FindChild("Panel");
    EnemyDetect::Events& events = global<EnemyDetect::Events>();
    events.onDetected.Add(nullptr, [] { Note("found"); });
    events.onFocusLost.Add(nullptr, [] { Note("lost"); });
    EnemyDetect::Instance()->Init();

    AimAt(enemy->dinoCenter->Position());
    Frames(20, 0.02);
    EXPECT_EQ(TakeNotes(), "found");
    EXPECT_TRUE(panel->IsActive());
    EXPECT_TRUE(enemy->properties->IsDetected());

    AimAt({0, 30, 40});
    Frames(15, 0.02);
    EXPECT_EQ(TakeNotes(), "lost");
    EXPECT_TRUE(panel->IsActive()) << "for 0.4 s";
    Frames(10, 0.02);
    EXPECT_FALSE(panel->IsActive());
    EXPECT_FALSE(enemy->properties->IsDetected());

    AimAt(enemy->dinoCenter->Position());
    Frames(2, 0.02);
    GameController::Instance()->DisableControl();
    Frames(2, 0.02);
    EXPECT_FALSE(panel->IsActive()) << "nothing is told while a kill cam or the result is shown";
}

}
