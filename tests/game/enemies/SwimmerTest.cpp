/*
 * Puts one swimming animal through its life in a hunt: swimming its route, being frightened,
 * slowed by a grenade, turning to the player, bleeding and dying. The fixture sets up the mission,
 * releases the animal and keeps it in longjaw, which the tests then push into a state directly.
 * Most checks step the game by frames of 0.02 seconds and compare speed, place or phase before and
 * after. Tests that need another route write a template, copy it, call PrepareRoute, and hand it
 * over through UpdateStats followed by ReInitialize.
 */
#include "HuntTest.h"
#include "game/enemies/AlertManager.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/NavPointRoute.h"
#include "game/level/GameMissionData.h"

using namespace tests;

namespace {

class SwimmerTest : public HuntTest {
protected:
    SwimmerTest() {
        Mission().spawns.targetsID = {14};
        Mission().spawns.singleSpawn = {{.routeID = 1, .enemies = {{.enemyID = 14}}}};
        longjaw = Release(14, {0, 12, 60});
        longjaw->Reset();  // it swims from there
    }

    // Looks at the speed once a second (50 * 0.02), at the end of that second, so a shorter peak
    // in between can be missed.
    float FastestIn(int seconds) {
        float fastest = 0;
        for (int second = 0; second < seconds; ++second) {
            Frames(50, 0.02);
            fastest = std::max(fastest, longjaw->GetSpeed());
        }
        return fastest;
    }

    Ref<NavPointEnemyController> longjaw;
};

TEST_F(SwimmerTest, ItSwimsOnItsRouteBelowItsBarOfLife) {
    const float height = longjaw->Owner().Position().y;
    EXPECT_NEAR(longjaw->dinoCenter->Position().y, height, 0.5f);
    EXPECT_GT(longjaw->hpBar->Position().y, height + 1);
}

TEST_F(SwimmerTest, TheFirstShotFrightensItForAWhile) {
    const float calm = longjaw->GetSpeed();
    EXPECT_GT(calm, 0);
    EXPECT_FALSE(longjaw->IsAlerted());
    EXPECT_LE(longjaw->TimeToQTE(), 20);

    // Only the rifle's time of shooting is set and the alarm is not raised, so the animal has to
    // notice the shot by itself.
    level->rifle->lastTimeShoot = float(global<Clock>().time);
    Frames(2, 0.02);
    EXPECT_TRUE(longjaw->IsAlerted()) << "though nobody raised the alarm";
    const float fastest = FastestIn(40);
    EXPECT_GT(fastest, calm * 1.3f);
    // Fright must also fade: after the 40 seconds the speed is at least 5% below the peak.
    EXPECT_LT(longjaw->GetSpeed(), fastest * 0.95f);
}

TEST_F(SwimmerTest, WhoKnowsOfTheHunterFromTheStartHurriesBeforeAnyShot) {
    for (const bool isAlerted : {false, true}) {
        // The values 0.5 and 2 are the calm and the alerted pace, and the second argument decides
        // which of them counts from the start.
        longjaw->UpdateStats(14, isAlerted, nullptr, 0, 0.5f, 2, false);
        longjaw->ReInitialize();
        EXPECT_FLOAT_EQ(longjaw->GetSpeedModificator(), isAlerted ? 2 : 0.5f);
        EXPECT_EQ(longjaw->enemyAnimator->Speed() > 0, isAlerted);
        EXPECT_EQ(longjaw->Owner().FindChild("Movement/Bubbles")->IsActive(), isAlerted);
    }
}

TEST_F(SwimmerTest, AfterAGrenadeAShotStillFrightensIt) {
    const float calm = longjaw->GetSpeed();
    Level::Current()->alarm->Stun();
    Frames(50, 0.02);
    // After one second the stun has to leave the speed of a calm swimmer within 1% of what it was.
    EXPECT_NEAR(longjaw->GetSpeed(), calm, calm * 0.01f);
    Level::Current()->alarm->Alert();
    EXPECT_GT(FastestIn(10), calm * 1.3f);
}

TEST_F(SwimmerTest, AGrenadeSlowsTheOneThatComesForThePlayerToo) {
    Mission().levelID = GameMissionData::underwaterLevelID;
    longjaw->ResetMoveToPlayer(40, 0);
    // Measures the way really covered in a second on walk.place, so it shows whether the approach
    // itself slows down.
    const auto swimForASecond = [this] {
        const Vec3 was = longjaw->walk.place;
        Frames(50, 0.02);
        return Distance(was, longjaw->walk.place);
    };
    const float usual = swimForASecond();
    Level::Current()->alarm->Stun();
    EXPECT_LT(swimForASecond(), usual * 0.5f);
}

TEST_F(SwimmerTest, AGrenadeWearsOffWhileItAwaitsItsCloseFightButNotInAPause) {
    // Each run of 60 frames lasts 1.2 seconds, longer than the 1 asked for. With the global
    // timeline at 0 the slowdown must not run out. With only this animal's enemy time at 0 it
    // must, so it is counted on global time and not on the animal's own.
    longjaw->SlowMotion(1);
    TimeManager::SetTimeScale(Timelines::Global, 0);
    Frames(60, 0.02);
    EXPECT_FLOAT_EQ(longjaw->GetSpeedModificator(), 0.2f);
    TimeManager::SetTimeScale(Timelines::Global, 1);
    longjaw->SetTime(Timelines::Enemy, 0);
    Frames(60, 0.02);
    EXPECT_FLOAT_EQ(longjaw->GetSpeedModificator(), 1);
}

TEST_F(SwimmerTest, DeadItDriftsOnSinksAndStaysAboveTheFloor) {
    const Vec3 was = longjaw->Owner().Position(), ahead = longjaw->Owner().Forward();
    // The damage is far more than needed for a kill, and from then on TimeToQTE answers -1.
    longjaw->ApplyDamage(10000, HitBoxType::BodyShot, 0);
    EXPECT_EQ(longjaw->TimeToQTE(), -1);
    Frames(50, 0.02);
    EXPECT_GT(Dot(longjaw->Owner().Position() - was, ahead), 0.3f);
    // Twenty seconds are enough for it to sink. One more second then shows that it rests there and
    // does not creep on through the floor.
    Frames(1000, 0.02);
    const float height = longjaw->dinoCenter->Position().y;
    EXPECT_GT(height, 0.3f);
    EXPECT_LT(height, 1);
    Frames(50, 0.02);
    EXPECT_NEAR(longjaw->dinoCenter->Position().y, height, 0.02f);
    EXPECT_TRUE(Faults().empty());
}

TEST_F(SwimmerTest, TheResultFollowsHalfASecondAfterTheLastOneLies) {
    Mission().levelID = GameMissionData::underwaterLevelID;
    // Steps until the animal lies, but for 1000 frames (20 seconds) at most, so a fall that does
    // not end fails the checks below instead of hanging the test.
    const auto waitFor = [this](const NavPointEnemyController& animal) {
        for (int i = 0; i < 1000 && !animal.IsLying(); ++i) Frames(1, 0.02);
    };
    const auto earlier = Release(14, {10, 12, 60});
    level->progress->SetObjectives(2, HitBoxType::Any, 2);
    earlier->ApplyDamage(10000, HitBoxType::BodyShot, 0);
    // This head start of 50 frames is longer than the 30 waited after the earlier one lies, so at
    // that check the last one should still be falling.
    Frames(50, 0.02);
    longjaw->ApplyDamage(10000, HitBoxType::BodyShot, 0);
    // A delay of 100 is far longer than the test runs, so the result seen at the end must come
    // from the bodies lying still.
    Level::GoToPostGameDelayed(100);
    waitFor(*earlier);
    Frames(30, 0.02);
    EXPECT_EQ(Phase::Now(), LevelPhase::Ending) << "the last one still falls";
    waitFor(*longjaw);
    // The two checks enclose the half second: 20 frames are 0.4 seconds, still Ending, and 30 are
    // 0.6, already Result.
    Frames(20, 0.02);
    EXPECT_EQ(Phase::Now(), LevelPhase::Ending);
    Frames(10, 0.02);
    EXPECT_EQ(Phase::Now(), LevelPhase::Result);
}

TEST_F(SwimmerTest, WhatOneHasBledTakesNothingFromTheNext) {
    Mission().levelID = GameMissionData::underwaterLevelID;
    const auto other = Release(14, {10, 12, 60});
    const DRCHitInfo hit{.hitNormal = {0, 0, 1}};
    const auto bleeds = [&] { return other->dinoCenter->GetBelow<PoolObject>() != nullptr; };
    longjaw->body->ShowHitParticles(hit);
    Frames(100, 0.02);  // its cloud is gone, and is used again
    // Three hits make it likely that the cloud longjaw used before now hangs on the other animal.
    // When longjaw then releases its own, this cloud must stay where it is.
    for (int i = 0; i < 3; ++i) other->body->ShowHitParticles(hit);
    EXPECT_TRUE(bleeds());
    longjaw->body->ReleasePooledObjects();
    EXPECT_TRUE(bleeds());
    other->body->ReleasePooledObjects();
    EXPECT_FALSE(bleeds());
}

TEST_F(SwimmerTest, OnlyWhoComesInAWaveTurnsOffToThePlayer) {
    WriteFile("templates/Way", R"(
name: Way
NavPointRoute: {}
children:
- {name: P1, at: [0, 12, 60], NavPoint: {nextPoints: ../P2, idle: yes}}
- {name: P2, at: [40, 12, 60], NavPoint: {nextPoints: ../P3, attackPoints: ../A1}}
- {name: P3, at: [40, 12, 100], NavPoint: {nextPoints: ../P1, attackPoints: ../A1}}
- {name: A1, at: [30, 12, 30], AttackPoint: {}}
)");
    for (const bool comesInWave : {false, true}) {
        // Each pass takes a fresh copy of the route, so nothing left from the first pass can sway
        // the second.
        const Ref<NavPointRoute> route = Copy(global<Scenes>().FindTemplate("Way"))->Get<NavPointRoute>();
        route->PrepareRoute();
        longjaw->UpdateStats(14, false, route, 0, 0, 0, comesInWave);
        longjaw->ReInitialize();
        longjaw->StartLogic();
        longjaw->StartAlertRoute();
        bool attacks = false;
        // The route is a ring, P1 to P2 to P3 and back, with A1 to be chosen at two of its points.
        // A minute of swimming gives the animal several chances to turn off.
        for (int i = 0; i < 3000 && !attacks; ++i) {
            Frames(1, 0.02);
            attacks = longjaw->walk.Next() && longjaw->walk.Next()->Type() == Point::PointType::Attack;
        }
        EXPECT_EQ(attacks, comesInWave);
    }
}

TEST_F(SwimmerTest, ACalmOneThatTurnsToThePlayerIsMarkedAsComing) {
    // A1 is among the plain nextPoints of P2, so even a calm animal that comes in no wave is led
    // to the player.
    WriteFile("templates/Way", R"(
name: Way
NavPointRoute: {forceStartIndex: yes}
children:
- {name: P1, at: [0, 12, 90], NavPoint: {nextPoints: ../P2}}
- {name: P2, at: [0, 12, 75], NavPoint: {nextPoints: ../A1, attackPoints: ../A1}}
- {name: A1, at: [0, 12, 50], AttackPoint: {}}
)");
    const Ref<NavPointRoute> route = Copy(global<Scenes>().FindTemplate("Way"))->Get<NavPointRoute>();
    route->PrepareRoute();
    longjaw->UpdateStats(14, false, route, 0, 0, 0, false);
    longjaw->ReInitialize();
    EXPECT_FALSE(longjaw->IsComing());
    for (int i = 0; i < 1000 && longjaw->walk.move != Walk::Move::ToPlayer; ++i) {
        Frames(1, 0.02);
        // At z = 65 it has left P2 (75) on its way to A1 (50), so the mark must be there before
        // the move to the player begins.
        if (longjaw->walk.place.z < 65) EXPECT_TRUE(longjaw->IsComing());
    }
    EXPECT_TRUE(longjaw->IsComing());
    EXPECT_FALSE(longjaw->IsAlerted());
}

// It has chosen a sharp turn, which would have begun a few metres ago.
TEST_F(SwimmerTest, WhomTheShotSendsAnotherWayShortlyBeforeACornerDoesNotGoBack) {
    WriteFile("templates/Way", R"(
name: Way
NavPointRoute: {forceStartIndex: yes}
children:
- {name: Start, at: [0, 12, 60], NavPoint: {nextPoints: ../Corner}}
- {name: Corner, at: [40, 12, 60], NavPoint: {nextPoints: [../Ahead, ../Back]}}
- {name: Ahead, at: [80, 12, 60], NavPoint: {}}
- {name: Back, at: [10, 12, 80], NavPoint: {}}
)");
    const Ref<NavPointRoute> route = Copy(global<Scenes>().FindTemplate("Way"))->Get<NavPointRoute>();
    route->PrepareRoute();
    const Ref<Point> start = route->points[0], corner = route->points[1], back = route->points[3];
    // The fixture's mission lists only kind 14, so kind 3 is added before it is released.
    Mission().spawns.singleSpawn[0].enemies.push_back({.enemyID = 3});
    for (const int kind : {14, 3}) {
        const auto animal = kind == 14 ? longjaw : Release(kind, {0, 0, 60});
        auto* walker = animal->As<GroundNavPointEnemyController>();
        animal->UpdateStats(kind, false, route, 0, 0, 0, true);
        // The way after the corner is chosen anew at each start, so it starts over until it has
        // not chosen Back.
        do {
            animal->ReInitialize();
            animal->StartLogic();
        } while (animal->walk.AfterNext() == back);
        if (walker) walker->StartGame();
        // At x = 34 it is 6 before the corner at 40 and, as checked next, still moving straight
        // ahead.
        for (int i = 0; i < 3000 && animal->walk.place.x < 34; ++i) Frames(1, 0.02);
        ASSERT_EQ(animal->walk.move, Walk::Move::Forward);
        const float was = animal->walk.place.x;
        // The walking kind can be given its new way outright. The swimmer chooses for itself, so
        // it is asked again until it picks Back.
        if (walker) walker->Alert({start, corner, back}, 0, 0);
        else
            while (animal->walk.AfterNext() != back) animal->StartAlertRoute();
        for (int i = 0; i < 15; ++i) {
            Frames(1, 0.02);
            // For 0.3 seconds it may not fall back by more than half a metre, as it would if it
            // were put at the start of the sharp turn.
            EXPECT_GT(animal->walk.place.x, was - 0.5f) << kind;
        }
    }
}

}
