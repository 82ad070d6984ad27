/*
 * Checks the necks and tails of fallen animals against the ground under them, and that an alarm
 * does not cling to an animal that goes back to its pool. FallOnRidge builds the ground, kills an
 * animal on it and returns two heights; the tests compare these with a fall on flat ground, so the
 * absolute height of a bone does not matter. The fixture removes the usual ground first, since the
 * slopes take its place.
 */
#include "HuntTest.h"
#include "engine/physics/Physics.h"
#include "game/enemies/AlertManager.h"

#include <cmath>

using namespace tests;

namespace {

class EnemyNeckTest : public HuntTest {
protected:
    EnemyNeckTest() {
        FindObject("Ground")->Destroy();
        camera->SetPosition({50, 20, 0});
        AimAt({});
    }

    // It falls on the top of a ridge. How high over the ground its head and the end of its tail lie.
    std::pair<float, float> FallOnRidge(int kind, float steepness, float deck = 0) {
        std::vector<Ref<Object>> sides;
        if (deck > 0) {
            const Ref<Object> boards = sides.emplace_back(NewObject("Deck"));
            boards->at = {0, deck - 0.05f, 0};
            boards->Add<BoxCollider>()->size = {100, 0.1f, 100};
        }
        for (const float side : {-1.f, 1.f}) {
            const Ref<Object> slope = sides.emplace_back(NewObject("Slope"));
            slope->layer = Constants::terrainLayer;
            slope->turn = Quat::FromEuler({side * steepness, 0, 0});
            // The box is 1 m thick and 100 m long, so this puts the inner edge of its top at the
            // origin, where both slopes meet in the ridge.
            slope->at = slope->turn * Vec3{0, -0.5f, side * 50};
            slope->Add<BoxCollider>()->size = {100, 1, 100};
        }
        Mission().spawns.targetsID = {kind};
        Mission().spawns.singleSpawn = {{.routeID = 1, .enemies = {{.enemyID = kind}}}};
        const auto animal = Release(kind, {});
        animal->ApplyDamage(1e6f, HitBoxType::BodyShot, 0);
        Frames(500, 0.02);
        const auto above = [&](const std::string& first, const std::string& bones) {
            Ref<Object> last = animal->Owner().FindChild("Movement/Tilt/Model/root/hips/" + first);
            // Follows the numbered bones as far as they go, so kinds may differ in their number.
            for (int i = 2; const Ref<Object> next = last->FindChild(bones + std::to_string(i)); ++i) last = next;
            if (const Ref<Object> head = last->FindChild("head")) last = head;
            const Vec3 at = last->Position();
            // The ground lies tan(steepness) * |z| below the ridge. At 20 degrees and z = 2 that
            // is 0.73 m, so a bone at y = -0.5 is 0.23 m above it.
            return at.y + std::tan(steepness * 3.14159f / 180) * std::abs(at.z);
        };
        const std::pair out{above("spine1/spine2/spine3/neck1", "neck"), above("tail1", "tail")};
        for (const auto& side : sides) side->Destroy();
        animal->Owner().Destroy();
        Frames(1, 0.02);
        return out;
    }
};

TEST_F(EnemyNeckTest, NeckAndTailOfAFallenAnimalFollowTheGroundDown) {
    for (const int kind : {2, 4, 5, 6}) {
        const auto [head, tail] = FallOnRidge(kind, 0);
        const auto [headOnRidge, tailOnRidge] = FallOnRidge(kind, 20);
        EXPECT_NEAR(headOnRidge, head, 0.25f) << kind;
        EXPECT_NEAR(tailOnRidge, tail, 0.25f) << kind;
    }
}

TEST_F(EnemyNeckTest, NeckAndTailLieOnADeckAsTheBodyDoes) {
    constexpr float deck = 0.3f;
    for (const int kind : {2, 4, 5, 6}) {
        const auto [head, tail] = FallOnRidge(kind, 0);
        const auto [headOnDeck, tailOnDeck] = FallOnRidge(kind, 0, deck);
        EXPECT_NEAR(headOnDeck, head + deck, 0.1f) << kind;
        EXPECT_NEAR(tailOnDeck, tail + deck, 0.1f) << kind;
    }
}

TEST_F(EnemyNeckTest, TheShotOfALastTryStartlesNobodyInTheNextOne) {
    Mission().spawns.singleSpawn = {{.routeID = 1, .enemies = {{.enemyID = 2}}}};
    const auto looksBack = [&](bool hearsShot) {  // the hunter stands behind it
        const auto animal = Release(2, {0, 0, 40});
        if (hearsShot) global<AlertManager::Events>().alarmed.Raise();
        Frames(50, 0.02);
        const Vec3 way = animal->body->GetHitBoxTransform(HitBoxType::HeadShot)->Forward();
        animal->ReturnToPool();
        return std::abs(way.x) > 0.8f;
    };
    EXPECT_FALSE(looksBack(false));
    EXPECT_TRUE(looksBack(true));
    // Several releases in a row give a pooled animal that kept the alarm a chance to come out
    // again.
    for (int i = 0; i < 4; ++i) EXPECT_FALSE(looksBack(false));
}

}
