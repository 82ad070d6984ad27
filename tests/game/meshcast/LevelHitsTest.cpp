/*
 * Checks the game's hit tests against whole animals released into a hunt. A test releases an
 * animal, aims at a remembered spot and casts with DRCS, then changes one thing, such as a wall,
 * the pose, the pool or an exclusion flag, and casts again. The aim stays where it was put, so a
 * changed answer comes from the changed scene.
 */
#include "../enemies/HuntTest.h"
#include "engine/physics/Physics.h"
#include "game/enemies/EnemyAnimatorNew.h"

using namespace tests;

namespace {

using HitsTest = HuntTest;

TEST_F(HitsTest, AnAnimalIsHitWhoseHeadStandsBeforeAWallAndItsOriginBehindIt) {
    const auto enemy = Release(3, {0, 0, -40});
    const Vec3 head = enemy->body->GetHitBoxTransform(HitBoxType::HeadShot)->Position();
    const Ref<Object> wall = NewObject("Wall");
    wall->Add<BoxCollider>()->size = {20, 20, 0.1f};
    // The wall stands 0.55 behind the head but before the animal's origin, so comparing the wall
    // with the origin's distance would wrongly hide the head.
    wall->SetPosition({0, 0, head.z - 0.55f});
    ASSERT_GT(wall->Position().z, enemy->Owner().Position().z);

    AimAt(head);
    const auto hit = DRCS::RayCastAllBody(Ray(), 400);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->drcTag, "HeadShot");
    EXPECT_EQ(hit->drcmObject->enemyController, enemy);

    // Without its body reference the animal can't be hit. The reference is put back before the
    // wall moves, so that the last miss is the wall's doing.
    const auto known = std::exchange(enemy->body, nullptr);
    EXPECT_FALSE(DRCS::RayCastAllBody(Ray(), 400)) << "its author forgot them";
    enemy->body = known;
    wall->SetPosition({0, 0, head.z + 1});
    EXPECT_FALSE(DRCS::RayCastAllBody(Ray(), 400));
}

TEST_F(HitsTest, ALaidDownAnimalStandsAgainWhenItIsTakenFromItsPool) {
    const auto first = Release(3, {0, 0, -40});
    const auto headOf = [](const Ref<NavPointEnemyController>& enemy) {
        return enemy->body->GetHitBoxTransform(HitBoxType::HeadShot)->Position();
    };
    const Vec3 head = headOf(first);
    first->enemyAnimator->PlayDeathAnimation(10, false, Point::DeathSide::Both);
    // 150 frames of 0.02 are 3 seconds, enough for the head to sink below half its height. The aim
    // goes to where the head was while standing.
    Frames(150, 0.02);
    AimAt(head);
    EXPECT_LT(headOf(first).y, head.y / 2);
    EXPECT_FALSE(DRCS::RayCastAllBody(Ray(), 400)) << "it lies";

    SpawnController::EnemyDestroyed(*first);
    for (int i = 0; i < 4; ++i) {  // more than wait in the pool
        first->ReturnToPool();
        const auto next = Release(3, {0, 0, -40});
        next->ReInitialize();
        Frames(1, 0.02);
        const auto hit = DRCS::RayCastAllBody(Ray(), 400);
        ASSERT_TRUE(hit) << i;
        EXPECT_EQ(hit->drcTag, "HeadShot");
        next->ReturnToPool();
        // No frame runs after the return to the pool: the animal must be out of reach at once.
        EXPECT_FALSE(DRCS::RayCastAllBody(Ray(), 400));
        SpawnController::EnemyDestroyed(*next);
    }
}

TEST_F(HitsTest, SpheresAndBoxesMeetBodiesNotTheAirAroundThem) {
    const auto enemy = Release(3, {0, 0, 30});
    // The second point lies inside the animal's hit box but touches none of its triangles, which
    // is what tells the two kinds of overlap test apart.
    const Vec3 body = enemy->dinoCenter->Position(), underTail{0, 0.25f, 28.6f};
    const auto met = DRCS::SphereCast(0.2f, body + Vec3{5, 0, 0}, body - Vec3{5, 0, 0});
    ASSERT_FALSE(met.empty());
    EXPECT_EQ(met.front().drcTag, "BodyShot");
    EXPECT_GT(met.front().hitPoint.x, 0) << "the side that it comes from";

    const auto count = [](Vec3 at, bool testTriangles) {
        return std::pair(DRCS::OverlapSphere(at, 0.1f, false, testTriangles).size(),
                         DRCS::OverlapBox(at, {0.1f, 0.1f, 0.1f}, {}, false, testTriangles).size());
    };
    EXPECT_EQ(count(underTail, false), std::pair(1ul, 1ul));
    EXPECT_EQ(count(underTail, true), std::pair(0ul, 0ul));
    const Vec3 skin = met.front().hitPoint;
    EXPECT_EQ(count(skin, true), std::pair(1ul, 1ul));
    // The flag works on the next query, and it hides the animal even at a spot that lay on its
    // skin a moment ago.
    enemy->body->GetBodyHitBox()->excludeFromSystem = true;
    EXPECT_EQ(count(skin, true), std::pair(0ul, 0ul));
}

}
