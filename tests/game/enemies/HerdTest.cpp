/*
 * Plays whole hunts on a small test field and checks how herds walk, rest, flee, attack, get
 * stunned, die and arrive in waves. The field text becomes a scene, HerdTest loads it, and a
 * typical test fills the shared mission, prepares pools and spawner, starts the game and lets
 * frames pass with Watch, which also counts animals walking through each other. Routes, turns and
 * the kind of mission are changed before the herds start. Shots, grenades and alarms are then
 * triggered directly, and positions, speeds and counts are read back.
 */
#include "HuntTest.h"
#include "engine/audio/SoundSource.h"
#include "engine/draw/Material.h"
#include "engine/draw/Renderer.h"
#include "engine/physics/Physics.h"
#include "game/Reach.h"
#include "game/content/ModificatorsManager.h"
#include "game/enemies/AlertManager.h"
#include "game/enemies/AlertRoute.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/EnemyEventReceiver.h"
#include "game/enemies/MissionProgressController.h"
#include "game/enemies/MissionSpawner.h"
#include "game/enemies/NavPointRoute.h"
#include "game/enemies/RouteHolder.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/Phase.h"
#include "game/foundation/ResetHandler.h"
#include "game/hunt/GameController.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/tutorial/TutorialManager.h"

#include <map>

using namespace tests;
using namespace game;

namespace {

// Flat ground, the player at 0, two herds around their meadows, two exits and two ways to the player.
constexpr const char* field = R"(
- name: Ground
  layer: 17
  BoxCollider: {size: [600, 2, 600], centre: [0, -1, 0]}
- {from: SmallLevel}
- {name: Eye, Camera: {}, CameraHolder: {fpsCloseDistanceCamera: .}}
- {name: Pools, MissionEnemyBundles: {}}
- name: Routes
  RouteHolder: {navPointSpawnDict: {1: Left, 2: Right}}
  children:
  - name: Left
    NavPointRoute: {}
    children:
    - {name: P1, at: [-30, 0, 60], NavPoint: {nextPoints: ../P2, attackPoints: ../A1, idle: yes, stoppable: yes}}
    - {name: P2, at: [-10, 0, 70], NavPoint: {nextPoints: [../P3, ../E1], idle: yes, stoppable: yes}}
    - {name: P3, at: [-14, 0, 95], NavPoint: {nextPoints: [../P4, ../F1], idle: yes, stoppable: yes}}
    - {name: P4, at: [-38, 0, 85], NavPoint: {nextPoints: ../P1, idle: yes, stoppable: yes}}
    - {name: E1, at: [10, 0, 100], NavPoint: {nextPoints: ../E2}}
    - {name: E2, at: [60, 0, 140], NavPoint: {}}
    - {name: F1, at: [-20, 0, 130], NavPoint: {nextPoints: ../F2}}
    - {name: F2, at: [-70, 0, 150], NavPoint: {}}
    - {name: A1, at: [-25, 0, 40], AttackPoint: {nextPoints: ../A2}}
    - {name: A2, at: [-12, 0, 25], AttackPoint: {}}
  - name: Right
    NavPointRoute: {}
    children:
    - {name: P1, at: [20, 0, 60], NavPoint: {nextPoints: ../P2, attackPoints: ../A1, idle: yes, stoppable: yes}}
    - {name: P2, at: [42, 0, 66], NavPoint: {nextPoints: [../P3, ../E1], idle: yes, stoppable: yes}}
    - {name: P3, at: [40, 0, 88], NavPoint: {nextPoints: ../P4, idle: yes}}
    - {name: P4, at: [18, 0, 84], NavPoint: {nextPoints: [../P1, ../F1], idle: yes, stoppable: yes}}
    - {name: E1, at: [70, 0, 90], NavPoint: {nextPoints: ../E2}}
    - {name: E2, at: [120, 0, 120], NavPoint: {}}
    - {name: F1, at: [0, 0, 110], NavPoint: {nextPoints: ../F2}}
    - {name: F2, at: [-20, 0, 180], NavPoint: {}}
    - {name: A1, at: [20, 0, 38], AttackPoint: {nextPoints: ../A2}}
    - {name: A2, at: [10, 0, 24], AttackPoint: {}}
)";

// Holds the mission that a test edits and the collision count. The mission is a member, so herds
// set once are still there for a later PrepareSpawner after a reset.
class HerdTest : public SmallLevel {
protected:
    using Animal = Ref<GroundNavPointEnemyController>;

    HerdTest() {
        // The file has to be there before Load reads it. The tutorial is marked as finished before
        // the level starts, as a new player's first meeting would take another route than the
        // mission's.
        WriteFile("scenes/Field", field);
        GameDataHolder::Init();
        global<TutorialManager>().step.Set(TutorialStep::MainTutorialFinished);
        global<Scenes>().Load("Field");
        Reach(LevelPhase::LookOut);
        Frames(3, 0.02);
        Level::Current()->progress->SetObjectives(1000, HitBoxType::Any, 1000);  // it goes on
    }
    // Pools are started first and get ten frames, 0.2 s, before the spawner is prepared, so that
    // the animals it places are there. The game itself is not started yet, so a test can still
    // change objectives or count who is present.
    void Prepare() {
        const auto pools = Level::Current()->pools;
        pools->Start(pools->LoadMissionEnemyBundles(mission));
        Frames(10, 0.02);
        Level::Current()->spawner->PrepareSpawner(mission);
    }
    // Puts the herds in place of the mission's earlier ones and starts at once. A test that needs
    // another kind of mission sets mission.type and a copy in thisMission first; that copy is made
    // before these herds are stored, so it does not hold them.
    void StartHunt(std::vector<BaseRouteData> herds) {
        mission.spawns.singleSpawn = std::move(herds);
        Prepare();
        Level::Current()->play->StartGame();
    }
    static std::vector<Animal> Animals() { return FindAll<GroundNavPointEnemyController>(); }
    // Compares four points along each body, from one eighth of its length behind its position to
    // two eighths before it. Two animals of 8 m have points at -1, 0, 1 and 2 m, and count as
    // touching when two of them are nearer than 16 * 0.06 = 0.96 m.
    static bool AreInEachOther(const Animal& a, const Animal& b) {  // with more than tails and heads
        const auto along = [](const Animal& animal, int eighths) {
            const Object& body = animal->Owner();
            return body.Position() + body.Forward() * (animal->length * float(eighths) / 8);
        };
        for (int i = -1; i <= 2; ++i)
            for (int j = -1; j <= 2; ++j)
                if (Distance(along(a, i), along(b, j)) < (a->length + b->length) * 0.06f) return true;
        return false;
    }
    // Until the condition holds; counts those who walk through each other far from the player.
    template<class Condition> void Watch(float seconds, Condition isOver) {
        // The condition is asked before each frame, so one that already holds lets no time pass. A
        // time-out looks the same to the caller, who has to check afterwards which it was.
        for (int frame = 0; frame < int(seconds * 60) && !isOver(); ++frame) {
            Frames(1, 1 / 60.0);
            const std::vector<Animal> all = Animals();
            // Each pair is looked at once per frame, so collisions counts frames of contact, not
            // meetings: a pair that overlaps for half a second adds 30.
            for (std::size_t a = 0; a < all.size(); ++a)
                for (std::size_t b = a + 1; b < all.size(); ++b)
                    if (all[a]->GetDistanceToPlayer() > 12 && AreInEachOther(all[a], all[b])) ++collisions;
        }
    }
    void Watch(float seconds) {
        Watch(seconds, [] { return false; });
    }
    // Metres that an animal gets on after it was shot in full run.
    float TumbledWay(bool isBushAhead = false) {
        StartHunt({{1, false, {{2}}}});
        Watch(5);
        Level::Current()->alarm->Alert();
        const Animal animal = Animals().front();
        Watch(30, [&] { return animal->enemyAnimator->Speed() > 95; });
        const Vec3 place = animal->Owner().Position(), forward = animal->Owner().Forward();
        if (isBushAhead) {
            const Ref<Object> bush = NewObject("Bush");
            bush->layer = 16;
            // The box reaches 1 m from its centre, so for a run along an axis its near side is 0.5
            // m before the animal's front end, taking the position as the body's middle.
            bush->at = place + forward * (animal->length / 2 + 1.5f);
            bush->Add<BoxCollider>()->size = {2, 4, 2};
            // A frame of one millisecond brings the bush into the scene while the animal hardly
            // moves.
            Frames(1, 0.001);
        }
        animal->ApplyDamage(10000, HitBoxType::BodyShot, 0);
        Watch(2);
        return Dot(animal->Owner().Position() - place, forward);
    }

    GameMissionData mission;
    int collisions = 0;
};

const std::vector<BaseRouteData> twoHerds{{1, false, {{2}, {2}, {3}, {2}}}, {2, false, {{4}, {5}, {2}}}};

TEST_F(HerdTest, CalmAnimalsWalkAndRestAndKeepOutOfEachOthersWay) {
    StartHunt(twoHerds);
    std::map<GroundNavPointEnemyController*, float> walked, rested;
    std::map<GroundNavPointEnemyController*, Vec3> before;
    for (int second = 0; second < 300; ++second) {
        Watch(1);
        for (const Animal& animal : Animals()) {
            const Vec3 now = animal->Owner().Position();
            EXPECT_NEAR(now.y, 0, 0.02f);
            if (before.contains(&*animal)) walked[&*animal] += Distance(now, before[&*animal]);
            before[&*animal] = now;
            if (animal->enemyAnimator->Speed() == 0) ++rested[&*animal];
        }
    }
    EXPECT_EQ(walked.size(), 7u);
    for (const auto& [animal, way] : walked) {
        EXPECT_GT(way, 150) << animal->stats.id;
        EXPECT_GT(rested[animal], 30) << animal->stats.id;
    }
    EXPECT_EQ(collisions, 0);
    // The message is built just when the check fails, so front() is not called on an empty list.
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(HerdTest, ABodyFallsToTheSideThatItsWayTellsWhereverTheShotCameFrom) {
    StartHunt(twoHerds);
    Watch(20);
    for (const Animal& animal : Animals()) {
        // Picks the side opposite to the one that the place of the shot alone would give, and
        // writes it to each leg of each point, so that it does not matter where the animal stands.
        const bool toLeft = GlobalHelper::AngleDir(animal->Owner(), {}) < 0;  // else it would fall to the right
        for (const auto& point : FindAll<Point>())
            point->deathSides.assign(point->nextPoints.size(),
                                     toLeft ? Point::DeathSide::Left : Point::DeathSide::Right);
        animal->ApplyDamage(10000, HitBoxType::BodyShot, 0);
        Watch(0.3f);
        EXPECT_TRUE(animal->Owner().GetBelow<Animator>()->Current().Is(toLeft ? "Base.DieLeft" : "Base.DieRight"));
    }
}

TEST_F(HerdTest, FeetStayWhereTheyAreSetDownAlsoInTurns) {
    StartHunt({{1, false, {{2}, {3}}}});
    Watch(5);
    for (const Animal& animal : Animals()) {
        const Ref<Object> toes =
            animal->Owner().FindChild("Movement/Tilt/Model/root/hips/thigh_left/shin_left/foot_left/toes1_left");
        const float lowest = toes->Position().y + 0.01f;
        float slid = 0, walked = 0;
        for (int frame = 0; frame < 60 * 60; ++frame) {
            const Vec3 foot = toes->Position(), body = animal->Owner().Position();
            Frames(1, 1 / 60.0);
            // A frame counts as sliding only if the toes are down both before and after it, so
            // lifting and setting down add nothing. Of 20 m walked, less than 0.8 m may be slid.
            if (std::max(foot.y, toes->Position().y) < lowest) slid += Distance(foot, toes->Position());
            walked += Distance(body, animal->Owner().Position());
        }
        EXPECT_GT(walked, 20) << animal->stats.id;
        EXPECT_LT(slid / walked, 0.04f) << animal->stats.id;
    }
}

TEST_F(HerdTest, NoTurnBeginsBeforeTheLastOneEnds) {
    const Ref<Object> harbour = Copy(global<Scenes>().FindTemplate("maps/Map1HarborRoutes"));
    // The template is just copied and no hunt runs on it, so its routes are prepared by hand
    // before previousPoints and the turns are read.
    for (const Ref<NavPointRoute>& route : harbour->GetAllBelow<NavPointRoute>()) route->PrepareRoute();
    int legs = 0;
    for (const Ref<Point>& from : harbour->GetAllBelow<Point>())
        for (const Ref<Point>& to : from->nextPoints)
            for (const Ref<Point>& before : from->previousPoints)
                for (const Ref<Point>& after : to->nextPoints) {
                    const Point::Turn first = Walk::FindTurn(before, from, to);
                    const Point::Turn next = Walk::FindTurn(from, to, after);
                    if (!first || !next) continue;
                    ++legs;
                    // A turn at the start of the leg reaches distP3 into it, and the one at its
                    // end begins distP0 before it. On a leg of 10 m, 4 and 5 leave 1 m of straight
                    // way; 6 and 5 would overlap.
                    EXPECT_LT(first->distP3 + next->distP0, Distance(from->Position(), to->Position()))
                        << from->FullName();
                }
    // Guards against a test that passes because nothing was compared.
    EXPECT_GT(legs, 500);
}

TEST_F(HerdTest, ACornerThatTheSceneLeavesSharpHoldsNobodyUp) {
    const auto sharp = std::make_shared<Point::TurnData>();
    // With all four distances at zero the turn has no length, so a walker must get through it
    // without covering any way. All points share this one object, and they get it before the
    // animal starts.
    sharp->distP0 = sharp->distP1 = sharp->distP2 = sharp->distP3 = 0;
    for (const Ref<NavPoint>& point : FindAll<NavPoint>()) point->turnDataArray = {{sharp}};
    StartHunt({{1, false, {{2}}}});
    const Animal animal = Animals().front();
    for (int part = 0; part < 6; ++part) {
        Watch(10);
        EXPECT_GT(animal->enemyAnimator->Speed(), 0) << part;
    }
}

TEST_F(HerdTest, TheShotSendsHuntersToThePlayerAndPreyToTheExits) {
    global<Level::Events>().onAttack.Clear();  // no fight: the others come too
    StartHunt(twoHerds);
    Watch(40);
    Level::Current()->alarm->Alert();
    std::map<int, float> arrival;  // of hunters, by species
    float fled = 0;
    // Ends early when the prey is gone and two species of hunters have been near. emplace keeps
    // the first time for a species, so a later visit does not change it.
    for (float time = 0; time < 60 && (fled == 0 || arrival.size() < 2); time += 0.5f) {
        Watch(0.5f);
        int prey = 0;
        for (const Animal& animal : Animals())
            if (animal->stats.type == TypesOfEnemies::Prey) ++prey;
            else if (animal->GetDistanceToPlayer() < 12) arrival.emplace(animal->stats.id, time);
        if (prey == 0 && fled == 0) fled = time;
    }
    EXPECT_EQ(arrival.size(), 2u);
    for (const auto& [id, time] : arrival) EXPECT_GT(time, 6) << id;
    EXPECT_GT(fled, 15);
    EXPECT_EQ(collisions, 0);
    EXPECT_EQ(Level::Current()->animals->EnemyCount(), 2);
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(HerdTest, PreyNeverFleesToThePlayerAlsoWhereItsRoundLeadsPastHim) {
    const Ref<Object> round = FindObject("Left");
    const Ref<Point> toPlayer = round->FindChild("A1")->Get<Point>();
    // Now each point of the round also leads to the first attack point. A route found through it
    // would end at a point that is not of the Move type, which the loop below rules out.
    for (const char* name : {"P1", "P2", "P3", "P4"})
        round->FindChild(name)->Get<NavPoint>()->nextPoints.push_back(toPlayer);
    StartHunt({{1, false, std::vector<EnemySpawnData>(4, {2})}});
    for (const Animal& animal : Animals()) {
        const std::vector<RouteData> routes = animal->GetAlertRoutes();
        EXPECT_FALSE(routes.empty());
        for (const RouteData& route : routes) EXPECT_EQ(route.pointList.back()->Type(), Point::PointType::Move);
    }
}

TEST_F(HerdTest, WhoIsUpToFullSpeedAtTheEndOfACornerRunsOn) {
    for (int hunt = 0; hunt < 6; ++hunt) {
        ResetHandler::ResetAll();
        StartHunt(twoHerds);
        // The six hunts are alarmed after 20, 23 and so on up to 35 s, so that the shot finds the
        // animals at different places of their round.
        Watch(20 + 3 * float(hunt));
        Level::Current()->alarm->Alert();
        std::map<GroundNavPointEnemyController*, float> speeds;
        for (int frame = 0; frame < 600; ++frame) {
            Frames(1, 1 / 60.0);
            for (const Animal& animal : Animals()) {
                // exchange stores the new speed and gives back the last one. An animal seen for
                // the first time has 0 before, so its first frame passes. In a turn, a loss of
                // less than 10 in one frame is allowed.
                const float speed = animal->pace.Speed(), before = std::exchange(speeds[&*animal], speed);
                if (animal->walk.IsTurning()) EXPECT_GT(speed, before - 10) << animal->stats.id;
            }
        }
    }
}

TEST_F(HerdTest, WhoKnowsOfTheHunterFromTheStartRunsAtOnce) {
    mission.type = MissionModes::DailyHunting;
    // The level holds a copy of its own, so the new type has to be put there before the herd
    // starts. No alarm is raised in this test.
    Level::Current()->thisMission = std::make_shared<GameMissionData>(mission);
    StartHunt({{1, false, {{5}}}});
    Watch(0.1f);
    EXPECT_GT(Animals().front()->enemyAnimator->Speed(), 50);
}

TEST_F(HerdTest, ABossThatWasStunnedBeforeTheAlarmRunsWhenTheStunIsOver) {
    mission.type = MissionModes::Boss;
    mission.spawns.targetsID = {5};
    Level::Current()->thisMission = std::make_shared<GameMissionData>(mission);
    StartHunt({{1, false, {{5}}}});
    const float stun = ModificatorsManager::GetFloat("StunTimeBoss");
    for (int grenade = 0; grenade < 2; ++grenade) {
        Level::Current()->alarm->Stun();
        // The second grenade falls 0.2 s before the first stun is over and must begin it anew. The
        // watch ends 0.2 s before the second is over, so the 1.2 s after the loop leave one second
        // to get above 50.
        Watch(stun - 0.2f);
        EXPECT_EQ(Animals().front()->enemyAnimator->Speed(), 0);
    }
    Watch(1.2f);
    EXPECT_GT(Animals().front()->enemyAnimator->Speed(), 50);
}

TEST_F(HerdTest, ABossThatAGrenadeSlowedInACornerRunsOnAfterwards) {
    mission.type = MissionModes::Boss;
    mission.spawns.targetsID = {2};
    Level::Current()->thisMission = std::make_shared<GameMissionData>(mission);
    for (int hunt = 0; hunt < 12; ++hunt) {
        ResetHandler::ResetAll();
        StartHunt({{1, false, {{2}}}});
        Watch(5);
        Level::Current()->alarm->Alert();
        // Twelve hunts stun the boss 7 to 12.5 s after the alarm, in steps of half a second, to
        // give some grenades the chance to fall in a corner.
        Watch(7 + 0.5f * float(hunt));
        Level::Current()->alarm->Stun();
        Watch(ModificatorsManager::GetFloat("StunTimeBoss"));
        float slow = 0;  // seconds on straight ways
        // The condition is used as an observer: it returns false, so all 12 s are played, and it
        // adds a sixtieth of a second for each frame on a straight way below 95. The limit of 0.3
        // s is 18 frames.
        Watch(12, [&] {
            for (const Animal& animal : Animals())
                if (animal->walk.move == Walk::Move::Forward && animal->pace.Speed() < 95) slow += 1 / 60.0f;
            return false;
        });
        EXPECT_LT(slow, 0.3f) << hunt;
    }
}

TEST_F(HerdTest, WhoIsStunnedInFullRunSoonStandsStill) {
    StartHunt({{1, false, {{2}}}});
    Watch(5);
    Level::Current()->alarm->Alert();
    const Animal animal = Animals().front();
    // Waits for full speed on a straight way. Half a second later the animal is stunned, has
    // another half to stop and must then stay within 2 cm for a second.
    Watch(40, [&] { return animal->pace.Speed() > 95 && animal->walk.move == Walk::Move::Forward; });
    Watch(0.5f);
    Level::Current()->alarm->Stun();
    Watch(0.5f);
    const Vec3 place = animal->Owner().Position();
    Watch(1);
    EXPECT_LT(Distance(animal->Owner().Position(), place), 0.02f) << "it glides on";
}

TEST_F(HerdTest, WhoIsStunnedOnceMoreRunsAfterwards) {
    StartHunt(twoHerds);
    Watch(5);
    for (int grenade = 0; grenade < 2; ++grenade) {
        Level::Current()->alarm->Stun();
        Watch(2);
    }
    std::map<GroundNavPointEnemyController*, Vec3> places;
    for (const Animal& animal : Animals()) places[&*animal] = animal->Owner().Position();
    Watch(1);
    for (const Animal& animal : Animals())
        EXPECT_LT(Distance(animal->Owner().Position(), places[&*animal]), 0.1f) << animal->stats.id;
    Watch(60, [&] {
        // Strikes off whoever has got 3 m from where it stood, so the watch ends as soon as all
        // have run, and an entry left over is one that stayed.
        std::erase_if(places,
                      [](const auto& stood) { return Distance(stood.first->Owner().Position(), stood.second) > 3; });
        return places.empty();
    });
    EXPECT_TRUE(places.empty()) << places.begin()->first->stats.id;
}

TEST_F(HerdTest, AGrenadeAfterTheAlarmAlsoStopsWhoHasNowhereToRun) {
    for (const auto& point : FindAll<NavPoint>()) point->attackPoints.clear();
    StartHunt({{1, false, {{3}}}});
    Watch(3);
    Level::Current()->alarm->Alert();
    Watch(1);
    Level::Current()->alarm->Stun();
    Watch(1);
    EXPECT_EQ(Animals().front()->pace.Speed(), 0);
    Watch(10);
    EXPECT_GT(Animals().front()->pace.Speed(), 50);
}

TEST_F(HerdTest, NoTwoRunAtThePlayerInsideEachOther) {
    StartHunt({{1, false, {{5}, {5}}}});
    Watch(2);
    // They start 0.5 m apart in one line, at 150.5 and 151 m, both at pace 100 and facing the
    // player. After 6 s the first must be nearer than 120 m, and they must be further apart than
    // 0.4 of a body's length.
    float far = 150;
    for (const Animal& animal : Animals()) {
        animal->walk.PutAt({0, 0, far += 0.5f}, Quat::Looking({0, 0, -1}));
        animal->pace.Set(100);
        animal->walk.Approach();
    }
    Watch(6);
    const Animal first = Animals().front(), second = Animals().back();
    EXPECT_LT(first->GetDistanceToPlayer(), 120);
    EXPECT_GT(Distance(first->Owner().Position(), second->Owner().Position()), first->length * 0.4f);
}

TEST_F(HerdTest, ADeadAnimalStaysWhereItFellAndComesBackAsANewOne) {
    StartHunt({{1, false, {{2}}}});
    Frames(3, 0.02);
    const Animal animal = Animals().front();
    Level::Current()->alarm->Alert();  // its start and its reaction are still to come
    animal->ApplyDamage(10000, HitBoxType::BodyShot, 0);
    EXPECT_EQ(Level::Current()->animals->FakeCount(), 0);
    EXPECT_EQ(Level::Current()->animals->OrderEnemies(500).size(), 1u);
    Frames(150, 0.02);
    const Vec3 place = animal->Owner().Position();
    Watch(30);
    EXPECT_TRUE(animal->Owner().IsActiveInScene());
    EXPECT_LT(Distance(place, animal->Owner().Position()), 0.1f);
    EXPECT_LT(Distance(place, {-10, 0, 70}), 45);
    // Asked once with a dead animal and once with its successor: the same event must stay silent
    // first and sound later.
    const auto cries = [] {
        global<EnemyEventReceiver::Events>().QteAttackEvent.Raise();  // another one attacks
        return FindObject("QteSound")->Get<SoundSource>()->IsPlaying();
    };
    EXPECT_FALSE(cries());

    // The alarm is reset before the spawner places the animal anew, so that the new one does not
    // begin as an alerted one.
    Level::Current()->alarm->ResetToDefault();
    Level::Current()->spawner->PrepareSpawner(mission);
    ASSERT_EQ(Animals().size(), 1u);
    const Animal next = Animals().front();
    EXPECT_FALSE(next->IsDead() || next->IsAlerted() || next->walk.IsMoving());
    Level::Current()->play->StartGame();
    Frames(200, 0.02);
    EXPECT_TRUE(next->walk.IsMoving());
    EXPECT_GT(next->enemyAnimator->Speed(), 10);
    EXPECT_TRUE(cries());
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(HerdTest, WhoIsShotInFullRunTumblesOn) {
    const float way = TumbledWay();
    EXPECT_GT(way, 2.5f);
    EXPECT_LT(way, 5);
}

TEST_F(HerdTest, NobodyTumblesIntoABush) { EXPECT_LT(TumbledWay(true), 2); }

TEST_F(HerdTest, ABodyLiesOnStepsAndPlanksNotInThem) {
    StartHunt({{1, false, {{2}}}});
    Frames(3, 0.02);
    const Animal animal = Animals().front();
    const Ref<Object> planks = NewObject("Planks");
    planks->at = animal->Owner().Position();
    planks->Add<BoxCollider>()->size = {20, 0.4f, 20};  // 20 cm stand out of the ground
    animal->ApplyDamage(10000, HitBoxType::BodyShot, 0);
    Watch(3);
    EXPECT_NEAR(animal->Owner().Position().y, 0.2f, 0.03f);
}

TEST_F(HerdTest, TheFirstShotNeverHangsHoweverNarrowTheWayOrManyTheLoops) {
    // The ten points are linked pairwise in both directions and just P9 leads out. From another
    // point there are over 100,000 ways to P9 that visit no point twice, so a search that tried
    // them all could stall the frame of the shot.
    WriteFile("scenes/Maze", [] {
        std::string text = "- {name: Routes, RouteHolder: {navPointSpawnDict: {1: Maze}}, children: [{name: Maze, "
                           "NavPointRoute: {}, children: [";
        for (int i = 0; i < 10; ++i) {  // each leads to each other; one to the only exit
            std::string next;
            for (int j = 0; j < 10; ++j)
                if (j != i) next += "../P" + std::to_string(j) + ", ";
            if (i == 9) next += "../Exit";
            text += "{name: P" + std::to_string(i) + ", at: [" + std::to_string(i % 4 * 12 + i) + ", 0, " +
                    std::to_string(50 + i / 4 * 14) + "], NavPoint: {idle: yes, nextPoints: [" + next + "]}}, ";
        }
        return text + "{name: Exit, at: [90, 0, 90], NavPoint: {}}]}]}";
    }());
    FindObject("Routes")->Destroy();
    // The old Routes object is destroyed first, so that the level finds the maze's; Keep leaves
    // the ground and the rest of the field loaded.
    global<Scenes>().Load("Maze", Scenes::Others::Keep);
    Frames(3, 0.02);
    StartHunt({{1, false, std::vector<EnemySpawnData>(10, {2})}});
    Watch(10);
    for (const Animal& animal : Animals()) {
        const auto routes = animal->GetAlertRoutes();
        ASSERT_FALSE(routes.empty());
        EXPECT_LE(routes.size(), 16u);
        EXPECT_LE(routes.front().pointList.size(), 5u) << "the shortest comes first";
        for (const RouteData& route : routes) EXPECT_EQ(route.pointList.back()->Owner().name, "Exit");
    }
    Level::Current()->alarm->Alert();
    Watch(90, [] { return Animals().empty(); });
    EXPECT_TRUE(Animals().empty());
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(HerdTest, WavesComeOneAfterAnotherAndBeginAnewAfterARestart) {
    // The left herd has a number of its own, 2, and one of them is there at once; the right one
    // has -1, which leaves the number to the wave. That is why two come in the second wave
    // although its third number is 0.
    const WaveRouteData left{{1, false, {{3}}}, {2}, false, true}, right{{2, false, {{2}}}, {-1}, false, false};
    mission.spawns.waves = {{1, 1, 3, {left, right}}, {0, 0, 0, {left}}};
    mission.spawns.delayBeetweenWaves = 2;
    Prepare();
    const auto level = Level::Current()->animals;
    const auto killAll = [&] {
        for (const Animal& animal : Animals()) animal->ApplyDamage(10000, HitBoxType::BodyShot, 0);
    };
    Level::Current()->play->StartGame();
    EXPECT_EQ(level->TargetCount(), 1) << "who comes with the wave";
    Frames(50, 0.1);
    EXPECT_EQ(level->TargetCount(), 3);
    killAll();
    // 1.5 s are within the break of 2 s between waves; ten more frames make 2.5 s, and the second
    // wave is there with both its animals.
    Frames(15, 0.1);
    EXPECT_EQ(level->TargetCount(), 0) << "a break";
    Frames(10, 0.1);
    EXPECT_EQ(Level::Current()->spawner->GetCurrentPlayedWave(), 1);
    EXPECT_EQ(level->TargetCount(), 2);

    ResetHandler::ResetAll();
    Level::Current()->spawner->PrepareSpawner(mission);
    EXPECT_EQ(level->EnemyCount(), 0);
    EXPECT_EQ(Level::Current()->spawner->GetCurrentPlayedWave(), 0);
    Level::Current()->play->StartGame();
    Frames(50, 0.1);
    EXPECT_EQ(level->TargetCount(), 3);
    killAll();
    Frames(40, 0.1);
    killAll();
    Frames(40, 0.1);
    killAll();
    Frames(40, 0.1);
    EXPECT_TRUE(Level::Current()->spawner->IsWaveEnded());
    EXPECT_EQ(level->TargetCount(), 0);
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(HerdTest, AWaveThatIsThereAtOnceCanBeTheWholeHunt) {
    mission.type = MissionModes::Survival;
    mission.spawns.waves = {{5, 5, 0, {{{1, false, {{2}}}, {1}, false, true}}}};
    Level::Current()->thisMission = std::make_shared<GameMissionData>(mission);
    Prepare();
    // Replaces the 1000 of the fixture, so that one kill can end the hunt.
    Level::Current()->progress->SetObjectives(1, HitBoxType::Any, 1);
    Level::Current()->play->StartGame();
    Watch(1);
    ASSERT_EQ(Animals().size(), 1u);
    Animals().front()->ApplyDamage(10000, HitBoxType::BodyShot, 0);
    Watch(10);
    EXPECT_TRUE(Phase::IsEndPending());
}

TEST_F(HerdTest, ScenesCanHoldTheWavesAndCallTheNextOne) {
    const WaveRouteData left{{1, false, {{3}}}, {-1}, false, false};
    mission.spawns.waves = {{1, 1, 3, {left}}, {1, 1, 3, {left}}};
    mission.spawns.delayBeetweenWaves = 60;
    Prepare();
    const auto level = Level::Current()->animals;
    Level::Current()->play->StartGame();
    // StartGame has already set the wave going, so this call must not start a second count beside
    // it.
    Level::Current()->spawner->Call("MissionStarted");
    Frames(15, 0.1);
    EXPECT_EQ(level->TargetCount(), 2) << "one a second, though they were told twice";
    Level::Current()->spawner->Call("StopSpawning");
    Frames(30, 0.1);
    EXPECT_EQ(level->TargetCount(), 2);
    Level::Current()->spawner->Call("MissionStarted");
    Frames(30, 0.1);
    EXPECT_EQ(level->TargetCount(), 5) << "it is counted anew";
    for (const Animal& animal : Animals()) animal->ApplyDamage(10000, HitBoxType::BodyShot, 0);
    Frames(30, 0.1);
    EXPECT_EQ(level->TargetCount(), 0) << "a long break";
    Level::Current()->spawner->Call("StartWave");
    Frames(1, 0.1);
    EXPECT_EQ(level->TargetCount(), 1);
    EXPECT_EQ(Level::Current()->spawner->GetCurrentPlayedWave(), 1);
}

TEST_F(HerdTest, NeverMoreThanTenComeAndTheNextOneWhenThereIsRoom) {
    mission.spawns.waves = {{0.1f, 0.1f, 30, {{{1, false, {{3}}}, {-1}, false, false}}}};
    Prepare();
    const auto level = Level::Current()->animals;
    Level::Current()->play->StartGame();
    // In 3 s at one animal per 0.1 s about 30 would be due, but no more than ten may be present. A
    // death makes room at once, and the next frame fills it.
    Frames(60, 0.05);
    EXPECT_EQ(level->TargetCount(), 10);
    Animals().front()->ApplyDamage(10000, HitBoxType::BodyShot, 0);
    EXPECT_EQ(level->TargetCount(), 9);
    Frames(1, 0.05);
    EXPECT_EQ(level->TargetCount(), 10);
}

TEST_F(HerdTest, AGrenadeHoldsTheWaveAndWhoCameWithIt) {
    mission.type = MissionModes::Survival;
    mission.spawns.waves = {{2, 2, 30, {{{1, false, {{2}}}, {-1}, false, true}}}};
    Level::Current()->thisMission = std::make_shared<GameMissionData>(mission);
    Prepare();
    Level::Current()->play->StartGame();
    Watch(5);
    const std::size_t present = Animals().size();
    ASSERT_GT(present, 1u);
    const auto isEach = [](auto condition) { return std::ranges::all_of(Animals(), condition); };
    const auto stands = [](const Animal& animal) { return animal->enemyAnimator->Speed() == 0; };
    const float stun = ModificatorsManager::GetFloat("StunTime");
    for (int grenade = 0; grenade < 2; ++grenade) {
        Level::Current()->alarm->Stun();
        // The second grenade falls half a second before the first stun ends, so there must be no
        // gap in which someone runs or a new one arrives.
        Watch(stun - 0.5f);
        EXPECT_TRUE(isEach(stands)) << grenade;
        EXPECT_EQ(Animals().size(), present) << grenade;
    }
    Watch(5);
    EXPECT_GT(Animals().size(), present);
    EXPECT_TRUE(isEach([](const Animal& animal) { return animal->enemyAnimator->Speed() > 30; }));
}

TEST_F(HerdTest, WhoComesInAWaveIsSeenByHeatAndNobodyCountsWhoGotAway) {
    mission.spawns.waves = {{1, 1, 2, {{{2, false, {{2}}}, {-1}, false, true}}}};
    Prepare();
    const auto level = Level::Current()->animals;
    const auto members = [&] { return level->enemyGroups[2].size(); };
    // Heat view is on before anyone arrives, so the animals of the wave have to take it over when
    // they come.
    global<GlobalShaderValues>().Switch("INFRA_ON", true);
    Level::Current()->play->StartGame();
    Watch(2);
    ASSERT_EQ(members(), 2u);
    for (const Animal& animal : Animals())
        EXPECT_TRUE(animal->body->GetHitBoxRenderer(HitBoxType::HeartShot)->IsEnabled());
    Level::Current()->alarm->Alert();
    Watch(90, [] { return Animals().empty(); });
    EXPECT_EQ(members(), 0u);
}

TEST_F(HerdTest, WhoCameInAWaveAndIsAboutToRestRunsWhenTheShotFalls) {
    mission.spawns.waves = {{0, 0, 1, {{{1, false, {{3}}}, {-1}, false, true}}}};
    Prepare();
    Level::Current()->play->StartGame();
    const Animal animal = Animals().front();
    const auto slowsDown = [&] { return animal->walk.IsTurning() && animal->enemyAnimator->Speed() < 30; };
    Watch(60, slowsDown);
    ASSERT_TRUE(slowsDown());
    Level::Current()->alarm->Alert();
    Watch(3);
    EXPECT_GT(animal->enemyAnimator->Speed(), 50);
}

TEST_F(HerdTest, TheAlarmKnowsWhenAnAnimalWillBeAway) {
    constexpr float itsOwn = 0, slower = 0.65f;  // pace when it runs
    for (const auto& [calmTime, pace] : {std::pair{2, itsOwn}, {8, slower}, {15, itsOwn}, {23, slower}}) {
        Level::Current()->alarm->ResetToDefault();
        StartHunt({{1, false, {{2, 0, pace}}}});
        Watch(float(calmTime));
        const Animal animal = Animals().front();
        AlertRoute route(animal->GetAlertRoutes().front().pointList, *animal);
        route.CalculateTimes(AlertRoute::AlertType::Normal, 0.5f, 0);
        // Sends the animal off on this route directly instead of through the alarm, so that the
        // forecast and the run are of the same route. The result may be 20% off: for a forecast of
        // 20 s, 16 to 24 s.
        route.SetRouteToEnemy(0.5f);
        const double start = global<Clock>().time;
        Watch(90, [] { return Animals().empty(); });
        EXPECT_NEAR((global<Clock>().time - start) / route.Time(), 1, 0.2) << calmTime;
    }
}

TEST_F(HerdTest, WhoIsInATurnMeetsNobodyWhereItHasBeen) {
    StartHunt({{1, false, {{2}}}, {2, false, {{3}}}});
    const Animal animal = Animals().front(), other = Animals().back();
    const auto isAtTheCorner = [&] {
        const Point::Turn turn = animal->walk.IsTurning() ? animal->walk.NextTurn() : nullptr;
        // True in the last fifth of the turn's first half, so most of that half lies behind the
        // animal and the corner still ahead.
        return turn && animal->walk.covered > turn->DistFirstHalf() * 0.8f;
    };
    Watch(60, isAtTheCorner);
    ASSERT_TRUE(isAtTheCorner());
    const Ref<Point> from = animal->walk.From(), corner = animal->walk.Next();
    const auto isFree = [&](float beforeTheCorner) {  // of the turn's first half
        const auto place = std::make_shared<CrossPoint>();
        place->lineSegment1 = {from, corner};
        // Puts the crossing on the way to the corner. With distP0 = 10 m, 0.7 is 7 m before the
        // corner, which the animal has passed; 0.01 is 0.1 m before it and still to come.
        place->position = corner->Position() + Normalized(from->Position() - corner->Position()) *
                                                   (animal->walk.NextTurn()->distP0 * beforeTheCorner);
        // The other animal holds the place from -100 to 100 s, so any passage in that span clashes
        // with it.
        place->AddEnemy(*other, -100, 100);
        Level::Current()->animals->crossPointList = {place};
        AlertRoute route({from, corner, animal->walk.AfterNext()}, *animal);
        route.CalculateTimes(AlertRoute::AlertType::Normal, 0.5f, 0);
        return route.IsValid();
    };
    EXPECT_TRUE(isFree(0.7f));
    EXPECT_FALSE(isFree(0.01f));
}

TEST_F(HerdTest, PreyDoesNotVanishInPlainView) {
    for (const Vec3 exit : {Vec3{60, 0, 140}, Vec3{-70, 0, 150}}) {
        const Vec3 away = Normalized(exit);
        const Ref<Object> wall = NewObject("Wall");
        // The wall stands 5 m behind the exit and 16 m to its side. It is 8 m wide, so it covers
        // 12 to 20 m from the line of sight through the exit, and an animal has to run on to get
        // behind it.
        wall->SetPosition(exit + away * 5 + Cross({0, 1, 0}, away) * 16 + Vec3{0, 3, 0});
        wall->SetRotation(Quat::Looking(away));
        wall->Add<BoxCollider>()->size = {8, 6, 0.5f};
    }
    StartHunt({{1, false, {{2}}}});
    Level::Current()->alarm->Alert();
    Vec3 last;
    Watch(90, [&] {
        const std::vector<Animal> all = Animals();
        if (all.empty()) return true;
        all.front()->body->BecameVisible();
        last = all.front()->Owner().Position();
        return false;
    });
    EXPECT_TRUE(Animals().empty());
    const Vec3 eye{0, 1.7f, 0}, way = last + Vec3{0, 1, 0} - eye;
    // The ray goes from eye height to 1 m above the last place; it has to hit something on layer 0
    // before it gets there.
    EXPECT_TRUE(CastRay({eye, Normalized(way)}, Length(way), 1 << 0)) << last.x << " " << last.z;
}

TEST_F(HerdTest, APauseStopsAnimalsInMidStride) {
    StartHunt({{1, false, {{2}}}});
    Watch(20, [] { return Animals().front()->enemyAnimator->Speed() > 10; });
    const Animal animal = Animals().front();
    Level::Current()->alarm->Alert();
    TimeManager::FreezeTime();
    Frames(2, 0.02);
    const Vec3 place = animal->Owner().Position();
    const float speed = animal->enemyAnimator->Speed();
    Watch(5);
    EXPECT_EQ(animal->Owner().Position(), place);
    EXPECT_EQ(animal->enemyAnimator->Speed(), speed);
    EXPECT_FALSE(animal->IsAlerted()) << "its reaction waits too";
    TimeManager::UnFreezeTime();
    Watch(1);
    EXPECT_GT(Distance(animal->Owner().Position(), place), 0.1f);
    EXPECT_TRUE(animal->IsAlerted());
}

TEST_F(HerdTest, HusksComeAtOnceAndHurryAfterTheShot) {
    StartHunt({{1, false, {{1, 0.4f, 1}}}});
    EXPECT_TRUE(global<GameStatusHolder>().ingameCombatEnabled) << "no calm music";
    Watch(5);
    const Animal husk = Animals().front();
    const float calm = husk->GetSpeed();
    EXPECT_GT(calm, 0.5f);
    Level::Current()->alarm->Alert();
    Watch(0.1f);
    EXPECT_GT(husk->GetSpeed(), calm * 2);
    EXPECT_EQ(husk->GetAlertState(), GroundNavPointEnemyController::AlertState::None) << "it does not look around";
    Watch(60, [&] { return husk->GetDistanceToPlayer() < 12; });
    EXPECT_LT(husk->GetDistanceToPlayer(), 12);
}

TEST_F(HerdTest, AfterAGrenadeAShotStillDrivesHusksOn) {
    StartHunt({{1, false, {{1, 0.4f, 1}}}});
    Level::Current()->alarm->Stun();
    Watch(10);
    const Animal husk = Animals().front();
    const auto wayInASecond = [&] {
        const Vec3 place = husk->Owner().Position();
        Watch(1);
        return Distance(husk->Owner().Position(), place);
    };
    const float calm = wayInASecond();
    EXPECT_GT(calm, 0.5f);
    Level::Current()->alarm->Alert();
    EXPECT_GT(wayInASecond(), calm * 1.8f);
}

TEST_F(HerdTest, OthersKeepClearOfAStunnedHusksWay) {
    StartHunt({{1, false, {{1}}}});
    Watch(2);
    const Animal husk = Animals().front();
    const Ref<Object> way = FindObject("Left");
    const auto crossing = std::make_shared<CrossPoint>();
    crossing->lineSegment1 = {way->FindChild("A1")->Get<Point>(), way->FindChild("A2")->Get<Point>()};
    crossing->position = crossing->lineSegment1.point1->Position();
    // Takes the place of the level's own crossings and is set before the stun, which enters the
    // husk's time there.
    Level::Current()->animals->crossPointList = {crossing};
    Level::Current()->alarm->Stun();
    EXPECT_FALSE(crossing->crossTimeList.empty());
    const Vec3 place = husk->Owner().Position();
    Watch(1);
    EXPECT_LT(Distance(husk->Owner().Position(), place), 1);
    Watch(12);
    EXPECT_GT(Distance(husk->Owner().Position(), place), 5);
}

TEST_F(HerdTest, AfterAGrenadeNoTwoRunThroughOnePlaceAtOnce) {
    StartHunt({{1, false, std::vector<EnemySpawnData>(4, {2})}, {2, false, std::vector<EnemySpawnData>(4, {4})}});
    Watch(5);
    Level::Current()->alarm->Stun();
    int runners = 0;
    for (const auto& crossing : Level::Current()->animals->crossPointList)
        for (const auto& [animal, start, end] : crossing->crossTimeList) {
            // Asks each runner's entry against the others at the same crossing. The count below
            // makes sure that there were entries to ask.
            EXPECT_TRUE(crossing->IsValid(*animal, start, end)) << start;
            ++runners;
        }
    EXPECT_GT(runners, 2);
}

TEST_F(HerdTest, ScenesCanTurnAnAnimalAndPutItBack) {
    StartHunt({{1, false, {{2}}}});
    Watch(3);
    const Animal animal = Animals().front();
    animal->Call("RotateTowardsPlayer");
    const Vec3 toPlayer = Normalized(Vec3() - animal->Owner().Position());
    EXPECT_GT(Dot(animal->Owner().Forward(), toPlayer), 0.99f);
    animal->Call("StopMove");
    animal->Call("MoveToFirstPoins");
    EXPECT_LT(Distance(animal->Owner().Position(), {-30, 0, 60}), 0.1f);
    animal->Call("ApplyDamage", {10000, "HeadShot", 0});
    EXPECT_TRUE(animal->IsDead());
}

TEST_F(HerdTest, AnAnimalThatIsPresentedWalksUntilItIsStopped) {
    StartHunt({{1, false, {{2}}}});
    const Animal animal = Animals().front();
    animal->Call("StopMove");
    animal->Call("MoveWithAnim");
    const auto walked = [&] {
        const Vec3 before = animal->Owner().Position();
        Watch(2);
        return Distance(animal->Owner().Position(), before);
    };
    EXPECT_GT(walked(), 1);
    animal->Call("StopMove");
    EXPECT_LT(walked(), 0.1f);
}

TEST_F(HerdTest, TheFirstMeetingOfANewPlayerDoesNotChangeTheMission) {
    global<TutorialManager>().step.Set(TutorialStep::TutorialStarted);
    mission.spawns.singleSpawn = {{2, false, {{2}}}};
    // The first meeting takes place on route 20, which is the left one here. The mission asks for
    // the right one, whose meadow lies at positive x, so a negative x shows that route 20 was
    // used; the mission itself must still say 2.
    FindObject("Routes")->Get<RouteHolder>()->navPointSpawnDict[20] = FindObject("Left")->Get<NavPointRoute>();
    Prepare();
    EXPECT_LT(Animals().front()->Owner().Position().x, 0);
    EXPECT_EQ(mission.spawns.singleSpawn[0].routeID, 2);
}

}
