/*
 * Measures how much of an animal colliders hide from an eye, how a camera fits it into part of the
 * picture, and which animals count as filmed. A FilmedBody is built from a released animal and
 * then asked or sunk. The last two tests go through the level's spawns instead, with BeginFilm and
 * EndFilm around what happens meanwhile.
 */
#include "game/moments/FilmedBody.h"
#include "../enemies/HuntTest.h"
#include "engine/physics/Physics.h"

using namespace tests;

namespace {

using FilmedBodyTest = HuntTest;

TEST_F(FilmedBodyTest, WallsAndLeavesHideAnAnimalAndTheCameraLeavesItRoom) {
    const auto animal = Release(3, {0, 0, 60});
    const Ref<Camera> eye = camera->Get<Camera>();
    const FilmedBody body(*animal);
    for (const int layer : {0, 16}) {  // a wall, leaves
        const Ref<Object> thing = NewObject("Thing");
        thing->layer = layer;
        thing->at = {3, 0, 60};
        thing->Add<BoxCollider>()->size = {1, 30, 30};
        // The box at x = 3 lies between the animal at 0 and an eye at 15, but not on the way to an
        // eye at -15.
        EXPECT_GT(body.HiddenPart({15, 2, 60}), 0.9f) << layer;
        EXPECT_EQ(body.HiddenPart({-15, 2, 60}), 0) << layer;
        thing->Destroy();
        Frames(1);
    }
    // Counted from -1 to 1 across the picture, this is -0.9 to 0.1 sideways and -0.6 to 0.6 in
    // height.
    constexpr FilmedBody::Frame left{{-0.4f, 0}, {0.5f, 0.6f}};
    const auto view = body.Fit(*eye, Normalized(Vec3{-1, 0.3f, 0.5f}), left);
    camera->SetPosition(view.at);
    camera->SetRotation(view.turn);
    for (const Vec3 place : body.Places()) {
        const Vec3 seen = eye->ToScreen(place);
        EXPECT_NEAR(seen.x / eye->Size().x * 2 - 1, left.middle.x, left.half.x + 0.01f);
        EXPECT_NEAR(seen.y / eye->Size().y * 2 - 1, left.middle.y, left.half.y + 0.01f);
    }
}

}

TEST_F(FilmedBodyTest, WhoSinksComesToLieBehindWhatIsLowAndNotUnderTheGround) {
    const auto animal = Release(3, {0, 10, 60});
    const Ref<Object> wall = NewObject("Wall");
    wall->at = {3, 0, 60};
    wall->Add<BoxCollider>()->size = {1, 12, 30};
    FilmedBody body(*animal);
    EXPECT_EQ(body.HiddenPart({15, body.Middle().y, 60}), 0);
    // The wall's top is at y = 6, below the body. 1000 is far more than the way down, so the
    // ground has to stop it.
    body.Sink(1000);
    EXPECT_GT(body.HiddenPart({15, body.Middle().y, 60}), 0.9f);
    for (const Vec3 place : body.Places()) EXPECT_GT(place.y, -0.01f);
}

TEST_F(FilmedBodyTest, AFilmOfOneLeavesOutAlsoWhoComesMeanwhile) {
    const auto spawns = Level::Current()->animals;
    const auto before = Release(3, {0, 0, 60});
    spawns->BeginFilm(nullptr);
    const auto meanwhile = Release(3, {5, 0, 60});
    for (const auto& animal : {before, meanwhile}) EXPECT_FALSE(SpawnController::IsInFilm(*animal));
    spawns->EndFilm();
    for (const auto& animal : {before, meanwhile}) EXPECT_TRUE(SpawnController::IsInFilm(*animal));
}

TEST_F(FilmedBodyTest, WhoLeavesDuringAFilmIsSeenWhenHeComesAgain) {
    const auto spawns = Level::Current()->animals;
    const auto attacker = Release(3, {0, 0, 60});
    spawns->BeginFilm(nullptr);
    spawns->DestroyEnemies();
    spawns->EndFilm();
    Ref<NavPointEnemyController> next;
    // Released again and again until the same animal comes back, since it is its second life that
    // is tested.
    for (int i = 0; i < 10 && next != attacker; ++i) next = Release(3, {0, 0, 60});
    ASSERT_EQ(next, attacker);
    EXPECT_TRUE(SpawnController::IsInFilm(*next));
}
