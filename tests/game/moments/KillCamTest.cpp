/*
 * Plays the film of a deadly shot frame by frame and checks what is seen, when the hit comes and
 * how play or the result follows. The fixture puts the player's rig in place of the plain player
 * and cameras, loads a gun and finds a hit on the heart of an animal 60 units away. Entering
 * LevelPhase::KillCam then starts the film of that hit. Most tests step frames until
 * IsThirdPersonEnd, the moment at which the bullet has arrived, and look at cameras, phase and
 * animal from there on.
 */
#include "../enemies/HuntTest.h"
#include "engine/physics/Physics.h"
#include "game/enemies/EnemyEventReceiver.h"
#include "game/foundation/GamePrefabHolder.h"
#include "game/foundation/Ground.h"
#include "game/foundation/Phase.h"
#include "game/foundation/TimeManager.h"
#include "game/hud/EnemyDetect.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/moments/FilmedBody.h"
#include "game/moments/KillCamManager.h"
#include "game/moments/KillCamSequence.h"
#include "game/weapons/BulletHelper.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/GunController.h"

using namespace tests;

namespace {

// With the player's rig, but without a mission that could accept the end of play.
class KillCamTest : public HuntTest {
protected:
    KillCamTest() {
        FindObject("Player")->Destroy();
        FindObject("Cameras")->Destroy();
        camera->Destroy();
        // The old player and cameras get a frame to go before the rig that replaces them is made.
        Frames(1, frame);
        Copy(global<Scenes>().FindTemplate("level/Rig"));
        Level::Current()->cameras->Init();
        Level::Current()->film->Init();
        const auto gun = Level::Current()->hands;
        gun->Start(gun->LoadGun({.gunID = 2, .scopeID = 1, .gunStats = {.damage = 1000, .magazineSize = 1}}));
        Frames(5, frame);
        Level::Current()->cameras->RestoreGameCamera();

        enemy = Release(3, {0, 0, 60});
        const Vec3 eye = Level::Current()->rifle->GetCamera()->Owner().Position();
        const Vec3 heart = enemy->body->GetHitBoxTransform(HitBoxType::HeartShot)->Position();
        // No shot is fired here: the line from eye to heart is just tested for what it meets. The
        // animal therefore still lives when a test enters the film, and dies of this hit in its
        // course.
        BulletHelper::DetectCollision(eye, Normalized(heart - eye));
    }
    void ExpectPlayGoesOn() const {
        EXPECT_TRUE(enemy->IsDead());
        EXPECT_TRUE(Level::HasControl());
        EXPECT_FALSE(KillCamManager::IsThirdPersonEnd()) << "what is hit next gets its sign";
        EXPECT_TRUE(Level::Current()->cameras->GetFPSCam()->IsEnabled());
        EXPECT_FALSE(Level::Current()->cameras->killCamCamera->IsEnabled());
        // A film that left either clock slowed would let play go on at the wrong pace, though
        // cameras and control were right.
        EXPECT_EQ(TimeManager::GetTimeScale(Timelines::Global), 1);
        EXPECT_EQ(TimeManager::GetTimeScale(Timelines::Enemy), 1);
    }

    static constexpr double frame = 1.0 / 60;
    Ref<NavPointEnemyController> enemy;
};

TEST_F(KillCamTest, TheHitComesWithTheBulletAndPlayGoesOnWhenItWasNotTheEnd) {
    global<KillCamManager::Events>().EndKillCamEvent.Add(nullptr, [] { Note("sounds again"); });
    Phase::Enter(LevelPhase::KillCam);
    // Half a second into the film the bullet still flies, so neither the death nor the note of the
    // ended film may have come yet.
    Frames(30, frame);
    EXPECT_FALSE(enemy->IsDead()) << "the bullet is on its way";
    EXPECT_EQ(TakeNotes(), "");
    EXPECT_FALSE(Level::Current()->cameras->GetFPSCam()->IsEnabled());
    EXPECT_FALSE(Level::HasControl());
    while (!KillCamManager::IsThirdPersonEnd()) Frames(1, frame);
    EXPECT_TRUE(enemy->IsDead());
    EXPECT_EQ(TakeNotes(), "sounds again");
    Frames(240, frame);
    ExpectPlayGoesOn();
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(KillCamTest, AHunterThatArrivesDuringTheFilmAttacksAsSoonAsPlayGoesOn) {
    const auto hunter = Release(3, {5, 0, 20});
    // One unit outside the distance at which it attacks, so that it crosses this line while the
    // film runs.
    hunter->ResetMoveToPlayer(hunter->qteDistance + 1, 0);
    Phase::Enter(LevelPhase::KillCam);
    while (!KillCamManager::IsThirdPersonEnd()) Frames(1, frame);
    // The hunter is already near enough here, but the film has to finish first. Within the next 40
    // frames the phase must pass to the close fight without anything else to set it off.
    Frames(100, frame);
    EXPECT_EQ(Phase::Now(), LevelPhase::KillCam);
    EXPECT_LT(hunter->GetDistanceToPlayer(), hunter->qteDistance);
    Frames(40, frame);
    EXPECT_EQ(Phase::Now(), LevelPhase::CloseFight);
}

TEST_F(KillCamTest, ANearWinHasNoFilmAndItsResultComesTwoAndAHalfSecondsAfterTheShot) {
    // One kill with any hit wins the hunt, so the shot below is the last one.
    level->progress->SetObjectives(1, HitBoxType::Any, 1);
    enemy->Owner().SetPosition({0, 0, 10});
    Frames(60, frame);  // until the rifle is in his hands
    const auto rifle = Level::Current()->rifle;
    rifle->GetCamera()->Owner().LookAt(enemy->body->GetHitBoxTransform(HitBoxType::HeartShot)->Position());
    rifle->TryShoot();
    EXPECT_EQ(Phase::Now(), LevelPhase::Ending);
    // 145 frames are about 2.42 seconds and the ten below make it 2.58, which encloses the two and
    // a half. The animal lies before that, and its lying down alone must not bring the result.
    Frames(145, frame);
    EXPECT_TRUE(enemy->IsLying());
    EXPECT_EQ(Phase::Now(), LevelPhase::Ending) << "as soon as it lay";
    Frames(10, frame);
    EXPECT_EQ(Phase::Now(), LevelPhase::Result);
}

TEST_F(KillCamTest, BloodComesFromTheAnimalThatWalkedOnWhileTheBulletFlew) {
    Phase::Enter(LevelPhase::KillCam);
    Frames(30, frame);
    // Some 13 units from where the hit was found. Blood spilled at the old place would miss the
    // limit of 2 below by far.
    enemy->Owner().SetPosition({9, 0, 50});
    while (!KillCamManager::IsThirdPersonEnd()) Frames(1, frame);
    const Ref<PoolObject> spilled = Find<GamePrefabHolder>()->Owner().FindChild("Blood")->GetBelow<PoolObject>();
    ASSERT_TRUE(spilled);
    EXPECT_LT(Distance(spilled->Owner().Position(), enemy->dinoCenter->Position()), 2);
}

TEST_F(KillCamTest, TheViewBesideTheAnimalStaysBeforeTheWalls) {
    for (const float side : {-1.f, 1.f}) {
        const Ref<Object> wall = NewObject("Wall");
        wall->at = {side * 3, 0, 30};
        // The inner faces are at 3 - 0.5 = 2.5 units to each side, and a view further out than
        // that would be in or behind a wall. In length they reach from z = -30 to 90, past the
        // animal at 60.
        wall->Add<BoxCollider>()->size = {1, 30, 120};  // it runs on
    }
    Phase::Enter(LevelPhase::KillCam);
    while (!KillCamManager::IsThirdPersonEnd()) Frames(1, frame);
    for (int i = 0; i < 10; ++i) {
        Frames(10, frame);
        EXPECT_LT(std::abs(FindObject("Beside")->Position().x), 2.5f);
    }
}

TEST_F(KillCamTest, TheViewIsFromWhereNoBushHidesTheFallenAnimal) {
    for (const float side : {-1.f, 1.f}) {
        const Ref<Object> hedge = NewObject("Hedge");
        hedge->layer = 16;
        hedge->at = {side * 1.3f, 0, 60};
        // Centred on the ground, a hedge rises to 1.1 and stands from 0.8 to 1.8 units beside the
        // animal. A view that is low and to the side would have it in the way.
        hedge->Add<BoxCollider>()->size = {1, 2.2f, 120};
    }
    Phase::Enter(LevelPhase::KillCam);
    while (!KillCamManager::IsThirdPersonEnd()) Frames(1, frame);
    // Nearly two seconds after the hit, when the animal is down and lower than the hedges.
    Frames(110, frame);
    EXPECT_FALSE(IsHidden(enemy->dinoCenter->Position(), FindObject("Beside")->Position()));
}

TEST_F(KillCamTest, TheFallingAnimalStaysInThePictureWithItsHead) {
    Phase::Enter(LevelPhase::KillCam);
    while (!KillCamManager::IsThirdPersonEnd()) Frames(1, frame);
    const Ref<Camera> view = FindObject("Beside")->GetBelow<Camera>();
    const Vec2 size = view->Size();
    for (int i = 0; i < 11; ++i) {
        Frames(10, frame);
        const Vec3 head = view->ToScreen(enemy->body->GetHitBoxTransform(HitBoxType::HeadShot)->Position());
        // The depth z is asked too, because a point behind the camera can also come out with x and
        // y inside the picture.
        EXPECT_TRUE(head.z > 0 && head.x > 0 && head.x < size.x && head.y > 0 && head.y < size.y)
            << head.x << " " << head.y << " after " << i;
    }
}

TEST_F(KillCamTest, FollowsACrystalBulletWhereOneWasLoaded) {
    global<GameStatusHolder>().crystalBulletActive = true;
    Phase::Enter(LevelPhase::KillCam);
    bool isShown = false;
    // Looked for in each frame until the hit, as it is enough that the bullet was there at some
    // time on the way.
    for (; !KillCamManager::IsThirdPersonEnd(); Frames(1, frame)) isShown |= bool(FindObject("CrystalBullet"));
    EXPECT_TRUE(isShown && enemy->IsDead());
    Frames(240, frame);
    ExpectPlayGoesOn();
}

TEST_F(KillCamTest, AFallShakesThePictureByTheAnimalsSizeAndDistanceAlsoInTheFilm) {
    // Gives the furthest that the camera was moved from its zero place within a second of the
    // fall.
    const auto shake = [&](float distance, float size) {
        global<EnemyEventReceiver::Events>().ShakeDeathEvent.Raise(distance, size);
        float most = 0;
        for (int i = 0; i < 60; ++i) {
            Frames(1, frame);
            most = std::max(most, Length(Level::Current()->cameras->GetFPSCamTransform()->at));
        }
        return most;
    };
    const auto expectShakes = [&] {
        const float large = shake(10, 200), small = shake(10, 8);
        EXPECT_GT(small, 0);
        EXPECT_GT(large, 2 * small);
        // Exactly 0 asks two things: a fall 200 units away moves nothing, and the small shake
        // before it has fully died down within its second.
        EXPECT_EQ(shake(200, 200), 0);
    };
    expectShakes();
    Phase::Enter(LevelPhase::KillCam);
    while (!KillCamManager::IsThirdPersonEnd()) Frames(1, frame);
    expectShakes();
}

TEST_F(KillCamTest, ASceneMayShakeThePictureAsIfWhatHeAimsAtFell) {
    const auto shake = [this] {
        // Called by name, as a scene does it, on whichever component has such a method without
        // arguments.
        for (const auto& part : FindAll<Component>())
            if (part->CountArguments("ShakeDeathFake") == 0) part->Call("ShakeDeathFake");
        Frames(6, frame);
        return Length(Level::Current()->cameras->GetFPSCamTransform()->at);
    };
    Level::Current()->sight->Init();
    EXPECT_EQ(shake(), 0) << "nothing is there";
    enemy->boundSize = 100;
    enemy->Owner().SetPosition({0, 0, 15});
    Level::Current()->cameras->GetFPSCamTransform()->LookAt(enemy->dinoCenter->Position());
    Frames(3, frame);
    EXPECT_GT(shake(), 0.001f);
}

TEST_F(KillCamTest, ASceneMayEndTheTurnOfTheViewBesideTheAnimal) {
    // The direction from the animal to the view, in degrees, so that a turn around it shows as a
    // changing number.
    const auto heading = [this] {
        const Vec3 way = FindObject("Beside")->Position() - enemy->dinoCenter->Position();
        return std::atan2(way.x, way.z) * 57.3f;
    };
    Phase::Enter(LevelPhase::KillCam);
    while (!KillCamManager::IsThirdPersonEnd()) Frames(1, frame);
    Find<KillCamSequence>()->Call("OnCollissionDetected");
    // The turn has 70 frames to come to rest. After that, 40 more may change the direction by no
    // more than half a degree.
    Frames(70, frame);
    const float before = heading();
    Frames(40, frame);
    EXPECT_NEAR(heading(), before, 0.5f);
}

TEST_F(KillCamTest, ASceneMayEndAWonHuntBeforeTheHuntersOwnEyes) {
    level->progress->SetObjectives(1, HitBoxType::Any, 1);
    Phase::Enter(LevelPhase::KillCam);
    while (!KillCamManager::IsThirdPersonEnd()) Frames(1, frame);
    Level::Current()->film->Call("ShowFppEnd");
    EXPECT_TRUE(Level::Current()->cameras->GetFPSCam()->IsEnabled());
    // The result is due between 85 and 95 frames after the first call. A second call that began
    // the wait anew would still leave the phase at Ending when the last ten frames are over.
    Frames(85, frame);
    EXPECT_EQ(Phase::Now(), LevelPhase::Ending);
    Level::Current()->film->Call("ShowFppEnd");  // once more puts nothing off
    Frames(10, frame);
    EXPECT_EQ(Phase::Now(), LevelPhase::Result);
}

TEST_F(KillCamTest, ASceneMayFilmTheLastShotByAButton) {
    WriteFile("templates/Klik", "name: Klik\nKillShot: {killCamShot: yes}");
    const auto button = Copy(global<Scenes>().FindTemplate("Klik"))->Get<Component>();
    button->Call("Click");
    EXPECT_EQ(Phase::Now(), LevelPhase::KillCam);
    // Seven and a half seconds, enough for the flight, the film and the return to play.
    Frames(450, frame);
    ExpectPlayGoesOn();
    // With the animal gone the same click must leave the phase as it is, instead of starting a
    // film without anyone in it.
    enemy->Owner().Destroy();
    Frames(1, frame);
    button->Call("Click");
    EXPECT_EQ(Phase::Now(), LevelPhase::Hunt) << "there is nothing to film any more";
}

}
