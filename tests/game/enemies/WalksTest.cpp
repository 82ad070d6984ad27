/*
 * Checks the routes of the real maps, with one run of each test for every map. The fixture loads a
 * map together with the small level, a camera and the enemy pools, and looks up the kinds of
 * animals that live there. One test releases animals on the routes and samples their bones as they
 * move, calm and then alarmed. The other two release none: they cast rays along the ways between
 * points and compare the mission tables with the places a route offers to start from.
 */
#include "engine/physics/Physics.h"
#include "game/Reach.h"
#include "game/SmallLevel.h"
#include "game/content/GameDataHolder.h"
#include "game/content/WantedMission.h"
#include "game/enemies/AlertManager.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/MissionEnemyBundles.h"
#include "game/enemies/MissionSpawner.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/NavPointRoute.h"
#include "game/enemies/RouteHolder.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Ground.h"
#include "game/foundation/Phase.h"
#include "game/foundation/ResetHandler.h"
#include "game/hunt/GameController.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/tutorial/TutorialManager.h"
#include "game/weapons/PlayerMove.h"

#include <map>

using namespace tests;
using namespace game;

namespace {

constexpr int thingsMask = 1 << 0, groundMask = 1 << Constants::terrainLayer;

// The animals of a map's hunts on its own routes, calm and alarmed.
class WalksTest : public SmallLevel, public testing::WithParamInterface<std::pair<int, const char*>> {
protected:
    using Animal = Ref<NavPointEnemyController>;

    // The scene text joins the map named by the parameter to what a hunt needs. The map's number,
    // the other half of the parameter, then selects the kinds.
    WalksTest() {
        GameDataHolder::Init();
        global<TutorialManager>().step.Set(TutorialStep::MainTutorialFinished);
        WriteFile("scenes/Walks", std::string("- {from: ") + GetParam().second + R"(}
- {from: SmallLevel}
- {name: Eye, Camera: {}, CameraHolder: {fpsCloseDistanceCamera: .}}
- {name: Pools, MissionEnemyBundles: {}}
)");
        global<Scenes>().Load("Walks");
        Reach(LevelPhase::LookOut);
        Frames(3, 0.02);
        kinds = *global<GameDataHolder>().enemiesOnMap.Find(GetParam().first);
    }

    // One on each of the place's routes: calm ones, a leader's, and those that hunters come from.
    void Release(const RouteHolder& routes, int firstKind) {
        const int place = routes.spawnerNumber;
        // The player has to stand where the place's routes lead, so he is moved to the stand of
        // the same number.
        for (const auto& stand : FindAll<PlayerMove>())
            if (stand->Index == place) FindObject("Player")->SetPosition(stand->Owner().Position());
        mission.spawnGroupID = place;
        mission.spawns.singleSpawn.clear();
        // Shifting by firstKind gives each route another kind in the next release. With 5 kinds,
        // route 3 and firstKind 4 the index is (3 + 4) % 5 = 2.
        for (const auto& [route, way] : routes.navPointSpawnDict)
            mission.spawns.singleSpawn.push_back(
                {route, false, {{kinds[std::size_t(route + firstKind) % kinds.size()]}}});
        ResetHandler::ResetAll();
        // The order matters: the pools are started from the mission and get 12 frames before the
        // spawner is prepared from it, and the game starts last.
        const auto pools = Level::Current()->pools;
        pools->Start(pools->LoadMissionEnemyBundles(mission));
        Frames(12, 0.02);
        Level::Current()->spawner->PrepareSpawner(mission);
        Level::Current()->play->StartGame();
    }

    // An empty path gives the hips themselves; other paths go on from there through the bones'
    // names.
    static Vec3 Part(const Animal& animal, const std::string& path) {
        return animal->Owner().FindChild("Movement/Tilt/Model/root/hips" + path)->Position();
    }

    // Metres from the ground to the lower of its hind feet.
    static float Height(const Animal& animal) {
        float lowest = 99;
        for (const std::string side : {"_left", "_right"}) {
            const Vec3 toes = Part(animal, "/thigh" + side + "/shin" + side + "/foot" + side + "/toes1" + side);
            // The ray starts 2 metres above the toes, so a foot sunk by less than that still finds
            // the ground and gives a negative height. Where none is found within the 9 metres, the
            // foot counts as 9 high.
            const auto ground = CastRay({toes + Vec3{0, 2, 0}, {0, -1, 0}}, 9, groundMask);
            lowest = std::min(lowest, ground ? toes.y - ground->point.y : 9.f);
        }
        return lowest;
    }

    // Whether something stands in its trunk. Who swims has the ground around him too.
    static bool IsInSomething(const Animal& animal) {
        const int inTheWay = animal->isUnderwater ? thingsMask | groundMask | leaves : thingsMask;
        const Vec3 hips = Part(animal, ""), way = Part(animal, "/spine1/spine2/spine3") - hips;
        // Three parallel rays run from hips to chest, the outer ones 6% of the animal's length to
        // each side: 0.3 metres for one 5 long.
        const Vec3 aside = animal->Owner().Right() * (animal->length * 0.06f);
        for (const Vec3 from : {hips, hips + aside, hips - aside})
            if (CastRay({from, Normalized(way)}, Length(way), inTheWay)) return true;
        return false;
    }

    GameMissionData mission;
    std::vector<int> kinds;
};

// Every place is filled once for each fourth offset into the kinds, and the counts are gathered by
// kind over all releases. The last check but three demands that each kind of the map was seen at
// least once.
TEST_P(WalksTest, NobodySinksFloatsOrGoesThroughThings) {
    struct Count {
        int all = 0, sunk = 0, floating = 0, inside = 0;
        float stands = 0;  // its toes' joint over the ground
    };
    std::map<int, Count> counts;
    for (const auto& routes : FindAll<RouteHolder>())
        for (std::size_t first = 0; first < kinds.size(); first += 4) {
            Release(*routes, int(first));
            // A moment is 12 / 40 = 0.3 seconds, so a release is watched for 36 seconds and the
            // alarm comes after 21.
            for (int moment = 0; moment < 120; ++moment) {
                if (moment == 70) Level::Current()->alarm->Alert();
                Frames(12, 1 / 40.0);
                for (const Animal& animal : FindAll<NavPointEnemyController>()) {
                    if (!animal->body->IsVisible()) animal->body->BecameVisible();
                    if (animal->IsDead()) continue;
                    Count& count = counts[animal->stats.id];
                    const float height = animal->isUnderwater ? 0 : Height(animal);
                    // The first sample of a kind sets its standing height, since the toes' joint
                    // lies higher in some than in others. If that is 0.10, below -0.05 counts as
                    // sunk and above 0.25 as floating.
                    if (++count.all == 1) count.stands = height;
                    count.sunk += height < count.stands - 0.15f;
                    // Alarmed animals are left out, as a running animal can have both hind feet
                    // off the ground. Swimmers have height 0 in every sample and so count as
                    // neither sunk nor floating.
                    count.floating += !animal->IsAlerted() && height > count.stands + 0.15f;
                    count.inside += IsInSomething(animal);
                }
            }
        }
    EXPECT_EQ(counts.size(), kinds.size());
    for (const auto& [kind, count] : counts) {
        // Up to 2% of the samples may be off. The division is whole, so with fewer than 50 samples
        // none may.
        EXPECT_LE(count.sunk, count.all / 50) << "kind " << kind;
        EXPECT_LE(count.floating, count.all / 50) << "kind " << kind;
        EXPECT_EQ(count.inside, 0) << "kind " << kind;
    }
}

// Over the ground, a step at a time, or through the water.
bool IsWayFree(Vec3 from, Vec3 to, bool swims) {
    constexpr int steps = 40;
    // Walkers are checked a metre above the ground and follow its shape, so the ground is no
    // obstacle to them. Swimmers go in a straight line, which the ground can cut.
    const int inTheWay = thingsMask | leaves | (swims ? groundMask : 0);
    const auto over = [&](int step) {
        const Vec3 at = Blend(from, to, float(step) / steps);
        return swims ? at : PutOnGround(at) + Vec3{0, 1, 0};
    };
    for (int step = 0; step < steps; ++step) {
        const Vec3 here = over(step), way = over(step + 1) - here;
        // Two points at one place give a way of no length, which has no direction to cast a ray
        // in.
        if (Length(way) > 0 && CastRay({here, Normalized(way)}, Length(way), inTheWay)) return false;
    }
    return true;
}

TEST_P(WalksTest, WaysLeadRoundThingsAndBushesUpToThePlayer) {
    if (const auto tufts = FindObject("Leaves")) tufts->SetActive(false);  // they give way
    std::map<int, Vec3> players;
    for (const auto& stand : FindAll<PlayerMove>()) players[stand->Index] = stand->Owner().Position();
    const bool swims = GetParam().first == GameMissionData::underwaterLevelID;
    for (const auto& routes : FindAll<RouteHolder>())
        for (const auto& [id, route] : routes->navPointSpawnDict) {
            int ends = 0;
            for (const auto& point : route->Owner().GetAllBelow<Point>()) {
                // Ways to attack points are walked as well, but only a NavPoint has them, so they
                // are added to a copy of the list.
                std::vector<Ref<Point>> next = point->nextPoints;
                if (const auto* walked = point->As<NavPoint>())
                    next.insert(next.end(), walked->attackPoints.begin(), walked->attackPoints.end());
                const std::string name =
                    std::to_string(routes->spawnerNumber) + " " + route->Owner().name + "/" + point->Owner().name;
                for (const auto& to : next)
                    EXPECT_TRUE(IsWayFree(point->Position(), to->Position(), swims))
                        << name << " to " << to->Owner().name;
                // An attack point that leads nowhere is where the last run to the player begins,
                // and each route needs at least one.
                if (point->Type() != Point::PointType::Attack || !next.empty()) continue;
                ++ends;
                const Vec3 player = players.at(routes->spawnerNumber), way = player - point->Position();
                // The way is checked up to 8 metres before the player: from 30 metres off, the
                // first 22 must be free.
                EXPECT_TRUE(IsWayFree(point->Position(), player - Normalized(way) * 8, swims))
                    << name << " to the player";
            }
            EXPECT_GT(ends, 0) << routes->spawnerNumber << " " << id;
        }
}

// Else they would go through the hunt inside each other, and the player would see one of them.
TEST_P(WalksTest, NoTwoOfAHuntBeginAtOnePlace) {
    const auto check = [](MissionModes mode, const auto& rows) {
        for (const auto& [id, row] : rows) {
            const GameMissionData hunt = GameMissionData::Create(mode, id);
            if (hunt.levelID != GetParam().first) continue;
            std::map<int, std::size_t> animals;  // by route
            // Several entries may name the same route, so their animals are added up before they
            // are compared.
            for (const BaseRouteData& entry : hunt.spawns.singleSpawn) animals[entry.routeID] += entry.enemies.size();
            for (const auto& [number, count] : animals) {
                const auto route = Level::Current()->animals->GetRoute(hunt.spawnGroupID, number);
                ASSERT_TRUE(route) << id << ": " << number;
                // Each idle point can take one animal. With three of them a route holds three, but
                // with forceStartIndex all would begin at the same point, so it holds one.
                const auto starts = std::ranges::count_if(route->points, [](const auto& point) { return point->idle; });
                EXPECT_LE(count, route->forceStartIndex ? 1u : std::size_t(starts))
                    << NameOf(mode) << " " << id << ", route " << number;
            }
        }
    };
    check(MissionModes::Mission, global<GameDataHolder>().missions);
    check(MissionModes::Wanted, global<GameDataHolder>().wantedMissions);
}

// The number must be the map's levelID, as it selects both the kinds and the hunts. It also names
// the run, such as Map3.
INSTANTIATE_TEST_SUITE_P(All, WalksTest,
                         testing::Values(std::pair(1, "maps/Map1Harbor"), std::pair(2, "maps/Rev2Edid"),
                                         std::pair(3, "maps/Map3Desert"), std::pair(4, "maps/Map4Temple"),
                                         std::pair(5, "maps/Map5Base"),
                                         std::pair(GameMissionData::underwaterLevelID, "maps/MapUnderwater")),
                         [](const auto& info) { return "Map" + std::to_string(info.param.first); });

}
