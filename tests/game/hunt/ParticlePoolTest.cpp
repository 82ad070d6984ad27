/*
 * Checks how long a pooled burst of particles stays active: through a pause, when it is used a
 * second time, and when it runs slowly. The tests take objects from a pool, step a number of
 * frames and look at whether the owner is still active.
 */
#include "../enemies/HuntTest.h"
#include "engine/draw/Particles.h"
#include "game/foundation/GamePrefabHolder.h"
#include "game/foundation/TimeManager.h"

using namespace tests;

namespace {

using ParticlePoolTest = HuntTest;

TEST_F(ParticlePoolTest, ABurstStandsStillInAPauseAndLivesItsWholeLifeEachTime) {
    const auto blood = GamePrefabHolder::GetPoolableObject(PoolableObject::Blood, {0, 1, 20});
    const auto particles = blood->Owner().Get<Particles>();
    Frames(2, 0.02);
    ASSERT_GT(particles->Count(), 10);
    EXPECT_LT(Distance(blood->Owner().ToWorld(particles->Flying().front().at), {0, 1, 20}), 1) << "where it was put";

    TimeManager::FreezeTime();
    const Vec3 before = particles->Flying().front().at;
    Frames(50);
    EXPECT_EQ(particles->Flying().front().at, before);
    TimeManager::UnFreezeTime();
    Frames(5);
    blood->ReturnToPool();  // by a restart of the level

    // The pool may hand out others first, so it is asked until the same object comes round again.
    Ref<PoolObject> again;
    while (again != blood) again = GamePrefabHolder::GetPoolableObject(PoolableObject::Blood);
    // The first run had 5 frames after the pause, and 5 + 12 make the 17 by which a run is over.
    // An end still pending from it would have struck by now.
    Frames(12);
    EXPECT_TRUE(again->Owner().IsActive()) << "the first run's end does not end the second";
    Frames(5);
    EXPECT_FALSE(again->Owner().IsActive());
}

TEST_F(ParticlePoolTest, ASlowBurstLivesLonger) {
    WriteFile("templates/Slow",
              "name: Slow\nParticlePool:\nParticles: {playsAtStart: no, duration: 1, timeScale: 0.5}\n");
    WriteFile("templates/Pool", "name: Pool\nObjectPool: {prefab: \"template:Slow\"}\n");
    // A duration of 1 at half speed takes 2 seconds; the end must fall between the 18th and the
    // 24th frame.
    const Ref<PoolObject> burst = Copy(global<Scenes>().FindTemplate("Pool"))->Get<ObjectPool>()->Pop();
    Frames(18);
    EXPECT_TRUE(burst->Owner().IsActive());
    Frames(6);
    EXPECT_FALSE(burst->Owner().IsActive());
}

TEST_F(ParticlePoolTest, ATemplateWithoutParticlesIsNamedInTheLog) {
    WriteFile("templates/Empty", "name: Empty\nParticlePool:\n");
    WriteFile("templates/Pool", "name: Pool\nObjectPool: {prefab: \"template:Empty\"}\n");
    Copy(global<Scenes>().FindTemplate("Pool"))->Get<ObjectPool>()->Pop();
    Frames(2);
    // One entry after two frames: the fault is not logged anew in each.
    ASSERT_EQ(Faults().size(), 1);
    EXPECT_NE(Faults()[0].find("Empty"), std::string::npos) << Faults()[0];
    Faults().clear();
}

}
