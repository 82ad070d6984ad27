#include "../enemies/HuntTest.h"
#include "engine/physics/Physics.h"
#include "game/enemies/EnemyAnimatorNew.h"

using namespace tests;

namespace {

using HitsTest = HuntTest;

TEST_F(HitsTest, AnAnimalIsHitWhoseHeadStandsBeforeAWallAndItsOriginBehindIt) {
    const auto enemy = Release(3, {0, 0, -40});
    const Vec3 head = enemy->properties->GetHitBoxTransform(HitBoxType::HeadShot)->Position();
    const Ref<Object> wall = NewObject("Wall");
    wall->Add<BoxCollider>()->size = {20, 20, 0.1f};
    wall->SetPosition({0, 0, head.z - 0.55f});
    ASSERT_GT(wall->Position().z, enemy->Owner().Position().z);

    AimAt(head);
    const auto hit = DRCS::RayCastAllBody(Ray(), 400);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->drcTag, "HeadShot");
    EXPECT_EQ(hit->drcmObject->enemyController, enemy);

    wall->SetPosition({0, 0, head.z + 1});
    EXPECT_FALSE(DRCS::RayCastAllBody(Ray(), 400));
}

TEST_F(HitsTest, ALaidDownAnimalStandsAgainWhenItIsTakenFromItsPool) {
    const auto first = Release(3, {0, 0, -40});
    const auto headOf = [](const Ref<NavPointEnemyController>& enemy) {
        return enemy->properties->GetHitBoxTransform(HitBoxType::HeadShot)->Position();
    };
    const Vec3 head = headOf(first);
    first->enemyAnimator->PlayDeathAnimation(10, false, Point::DeathSide::Both);
    Frames(150, 0.02);
    AimAt(head);
    EXPECT_LT(headOf(first).y, head.y / 2);
    EXPECT_FALSE(DRCS::RayCastAllBody(Ray(), 400)) << "it lies";

    SpawnController::EnemyDestroyed(*first);
    for (int i = 0; i < 4; ++i) {  // more than wait in the pool
        MissionEnemyBundles::Instance()->ReturnEnemy(*first);
        const auto next = Release(3, {0, 0, -40});
        next->ReInitialize();
        Frames(1, 0.02);
        const auto hit = DRCS::RayCastAllBody(Ray(), 400);
        ASSERT_TRUE(hit) << i;
        EXPECT_EQ(hit->drcTag, "HeadShot");
        MissionEnemyBundles::Instance()->ReturnEnemy(*next);
        EXPECT_FALSE(DRCS::RayCastAllBody(Ray(), 400));
        SpawnController::EnemyDestroyed(*next);
    }
}

}
