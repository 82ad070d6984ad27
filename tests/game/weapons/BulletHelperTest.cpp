/*
 * Fires single shots at animals, walls and pieces of the map and checks what BulletHelper makes of
 * them. DetectCollision follows the bullet, fills the global Shot and tells whether this shot
 * would win the mission; DoQuickShot then carries out what that Shot holds. So each test looks
 * first and strikes afterwards, and a DoQuickShot always belongs to the DetectCollision before it.
 */
#include "game/weapons/BulletHelper.h"
#include "../enemies/HuntTest.h"
#include "engine/audio/SoundSource.h"
#include "engine/physics/Physics.h"
#include "game/enemies/MissionProgressController.h"
#include "game/foundation/ObjectPool.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/GroundHit.h"
#include "game/weapons/GunController.h"
#include "game/weapons/Weapon.h"

using namespace tests;

namespace {

using enum HitBoxType;

class BulletHelperTest : public HuntTest {
protected:
    static Vec3 PlaceOf(const Ref<NavPointEnemyController>& enemy, HitBoxType organ) {
        return enemy->body->GetHitBoxTransform(organ)->Position();
    }
    // Aims from the camera's place straight at the point, wherever the camera looks. The result
    // says whether the shot wins the mission, not whether it hits; for that, see Last().
    bool ShootAt(Vec3 point) const {
        return BulletHelper::DetectCollision(camera->Position(), Normalized(point - camera->Position()));
    }
    static const Shot& Last() { return global<Shot>(); }
    static void TakeRifle() {
        const Ref<Object> rifle = Copy(global<Scenes>().FindTemplate("Weapon2Prefab"));
        rifle->Get<Weapon>()->Init({.gunStats = {.damage = 40}}, {}, {});
        Level::Current()->hands->CurrentGun = rifle->Get<Weapon>();
    }
    static void Want(int kills, HitBoxType organ) { Level::Current()->progress->SetObjectives(kills, organ, 5); }
};

TEST_F(BulletHelperTest, TheOrganBehindTheSkinCountsUnlessTheMissionDemandsAnother) {
    const auto enemy = Release(3, {0, 0, 40});
    ShootAt(PlaceOf(enemy, HeartShot));
    ASSERT_TRUE(Last().bestHit);
    EXPECT_EQ(Last().type, HeartShot);
    EXPECT_LT(Last().firstHit->hitDistance, Last().bestHit->hitDistance) << "the blood is on the skin";

    // The same shot again, but now the mission asks for the body, and the heart on the bullet's
    // way no longer decides the type.
    Mission().killType = BodyShot;
    ShootAt(PlaceOf(enemy, HeartShot));
    EXPECT_EQ(Last().type, BodyShot);
}

TEST_F(BulletHelperTest, AnUnknownTagIsABodyShot) {
    EXPECT_EQ(BulletHelper::GetHitType("BrainShot"), BrainShot);
    EXPECT_EQ(BulletHelper::GetHitType("Tail"), BodyShot);
    // Asked twice on purpose: the unknown tag is reported as a fault the first time and not again.
    EXPECT_EQ(BulletHelper::GetHitType("Tail"), BodyShot);
    EXPECT_EQ(Faults().size(), 1u);
}

TEST_F(BulletHelperTest, TheFirstAnimalWhoseSkinIsMetStopsTheBullet) {
    const auto near = Release(3, {0, 0, 30}), far = Release(3, {0.3f, 0, 60});
    ShootAt(PlaceOf(near, HeartShot));
    EXPECT_EQ(Last().bestHit->drcmObject->enemyController, near);
    // Two frames follow, so that the hit boxes stand in the new place before the next shot.
    near->Owner().SetPosition({6, 0, 30});  // the bullet passes it by
    Frames(2, 0.02);
    ShootAt(PlaceOf(far, HeartShot));
    EXPECT_EQ(Last().bestHit->drcmObject->enemyController, far);
}

TEST_F(BulletHelperTest, WhatAWallHidesIsNotHit) {
    const auto enemy = Release(3, {0, 0, 40});
    const Vec3 heart = PlaceOf(enemy, HeartShot);
    const Ref<Object> wall = NewObject("Wall");
    wall->Add<BoxCollider>()->size = {20, 20, 0.1f};
    // Three units before the heart, between camera and animal.
    wall->SetPosition({0, 0, heart.z - 3});
    ShootAt(heart);
    EXPECT_FALSE(Last().bestHit);
    BulletHelper::DoQuickShot();  // a miss changes nothing
    EXPECT_FALSE(enemy->IsDead());
}

TEST_F(BulletHelperTest, AMissLeavesTheMarkOfWhatItMet) {
    struct Case {
        const char* mesh;
        int layer;
        const char* mark;
    };
    for (const auto& [mesh, layer, mark] :
         {Case{"Map1Harbor:Ground", Constants::terrainLayer, "GroundHit"}, Case{"Map1Harbor:Solid", 0, "StoneHit"},
          Case{"Map1Harbor:Sea", 0, "WaterHit"}}) {
        SCOPED_TRACE(mesh);
        const Ref<Object> thing = NewObject("Thing");
        thing->layer = layer;
        thing->Add<MeshCollider>()->mesh = Resource<TriangleTree>(mesh);
        // High above the level, so that nothing else is in the bullet's way.
        thing->SetPosition({0, 900, 0});
        const auto [a, b, c] = thing->Get<MeshCollider>()->mesh->Corners(0);
        // Takes the first triangle of the mesh: its middle is the mean of the corners, and the
        // cross product of two edges points out of the surface. With corners (0,0,0), (0,0,3) and
        // (3,0,0) the middle is (1,0,1) and outward is up; the shot starts 0.1 above and goes
        // down. Adding the position is enough as the thing is neither turned nor scaled.
        const Vec3 middle = thing->Position() + (a + b + c) * (1 / 3.0f), outward = Normalized(Cross(b - a, c - a));
        BulletHelper::DetectCollision(middle + outward * 0.1f, -outward);
        BulletHelper::DoQuickShot();
        const Ref<GroundHit> shown = Find<GroundHit>();
        ASSERT_TRUE(shown);
        EXPECT_EQ(shown->Owner().name, mark);
        EXPECT_LT(Distance(shown->Owner().Position(), middle), 0.01f);
        const Ref<Object> original = global<Scenes>().FindTemplate(std::string("effects/") + mark);
        EXPECT_EQ(shown->Owner().Get<SoundSource>()->nearDistance, original->Get<SoundSource>()->nearDistance);
        // Handed back, so that Find in the next round comes upon the new mark and not this one.
        shown->Owner().Get<PoolObject>()->ReturnToPool();
        thing->Destroy();
        Frames(1, 0.02);
    }
}

TEST_F(BulletHelperTest, AHeadBeforeAWallIsHitThoughItsBodyStandsBehind) {
    const auto enemy = Release(3, {0, 0, -40});  // it looks at the shooter
    const Vec3 head = PlaceOf(enemy, HeadShot);
    const Ref<Object> wall = NewObject("Wall");
    wall->Add<BoxCollider>()->size = {20, 20, 0.1f};
    // Just behind the head as seen by the shooter, yet before the spot where the animal stands;
    // the ASSERT below makes sure of that. A test by the animal's position alone would call it
    // hidden.
    wall->SetPosition({0, 0, head.z - 0.55f});
    ASSERT_LT(enemy->Owner().Position().z, wall->Position().z);
    ShootAt(head);
    ASSERT_TRUE(Last().bestHit);
    EXPECT_EQ(Last().firstHit->drcTag, "HeadShot");
}

TEST_F(BulletHelperTest, OnlyTheDeadlyShotThatTheMissionWaitsForWins) {
    const auto enemy = Release(3, {0, 0, 40});
    const Vec3 heart = PlaceOf(enemy, HeartShot);
    TakeRifle();
    // One point of health, so that any hit of the rifle kills. Each step below breaks one
    // condition: the number of kills, the organ, the deadliness and at last that the animal lives.
    enemy->health.hp = 1;
    Want(2, Any);
    EXPECT_FALSE(ShootAt(heart)) << "another one is missing";
    Want(1, HeadShot);
    EXPECT_FALSE(ShootAt(heart)) << "in the wrong place";
    Want(1, Any);
    enemy->health.hp = 100000;
    EXPECT_FALSE(ShootAt(heart)) << "it survives";
    enemy->health.hp = 1;
    EXPECT_TRUE(ShootAt(heart));
    BulletHelper::DoQuickShot();
    EXPECT_TRUE(enemy->IsDead());
    EXPECT_FALSE(ShootAt(heart)) << "it is dead already";
}

}
