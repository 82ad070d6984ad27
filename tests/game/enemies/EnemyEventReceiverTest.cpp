/*
 * Measures how far a step of a large animal moves the head that carries the ShakeHelper, at
 * several distances, for a smaller animal and in a close fight.
 */
#include "game/enemies/EnemyEventReceiver.h"
#include "HuntTest.h"
#include "game/foundation/Phase.h"
#include "game/weapons/ShakeHelper.h"

using namespace tests;

TEST_F(HuntTest, TheStepsOfALargeAnimalShakeThePictureTheMoreTheNearerItComes) {
    const Ref<Object> head = NewObject("Head");
    head->Add<ShakeHelper>();
    const auto shakenBy = [&](const char* kind, float metresAway) {
        const Ref<Object> animal = Copy(global<Scenes>().FindTemplate(kind));
        animal->SetPosition({0, 0, metresAway});
        animal->GetBelow<EnemyEventReceiver>()->Step();
        float most = 0;
        // Half a second of frames keeps the greatest offset, and the head must be back at zero by
        // then, or the next measurement would begin shaken.
        for (int frame = 0; frame < 30; ++frame) {
            Frames(1, 1 / 60.0);
            most = std::max(most, Length(head->at));
        }
        EXPECT_EQ(head->at, Vec3());
        animal->Destroy();
        return most;
    };
    const char *tyrant = "Enemy13", *packRunner = "Enemy3";
    EXPECT_GT(shakenBy(tyrant, 12), 0.02f);
    EXPECT_LT(shakenBy(tyrant, 35), 0.02f);
    EXPECT_EQ(shakenBy(tyrant, 41), 0);
    EXPECT_EQ(shakenBy(packRunner, 5), 0);
    Phase::Enter(LevelPhase::CloseFight);
    EXPECT_EQ(shakenBy(tyrant, 12), 0) << "which has a picture of its own";
}
