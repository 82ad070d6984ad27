#include "WholeEngine.h"
#include "engine/physics/Physics.h"
#include "game/content/GameDataHolder.h"
#include "game/enemies/AlertManager.h"
#include "game/enemies/GroundNavPointEnemyController.h"
#include "game/enemies/MissionEnemyBundles.h"
#include "game/enemies/RouteHolder.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Ground.h"
#include "game/foundation/ResetHandler.h"
#include "game/level/GameController.h"
#include "game/level/PlayerMove.h"
#include "game/modes/GameMissionData.h"
#include "game/tutorial/TutorialManager.h"

#include <map>
#include <set>

using namespace tests;
using namespace game;

namespace {

constexpr int thingsMask = 1 << 0, groundMask = 1 << Constants::terrainLayer;

// The animals of a map's hunts on its own routes, calm and alarmed.
class WalksTest : public WholeEngine, public testing::WithParamInterface<std::pair<int, const char*>> {
protected:
    using Animal = Ref<GroundNavPointEnemyController>;

    WalksTest() {
        GameDataHolder::Init();
        global<TutorialManager>().step = TutorialStep::MainTutorialFinished;
        WriteFile("scenes/Walks", std::string("- {from: ") + GetParam().second + R"(}
- {name: Enemies, from: level/Enemies}
- {name: Pools, MissionEnemyBundles: {}, GameController: {}}
- {name: Player, PlayerMoveController: {}, Fighter: {steps: .}}
)");
        global<Scenes>().Load("Walks");
        Frames(3, 0.02);
        std::set<int> found;
        for (const auto& [id, hunt] : global<GameDataHolder>().missions)
            if (hunt.mapGroupID == GetParam().first)
                for (const int kind : hunt.GetMissionUniqueEnemies()) found.insert(kind);
        kinds.assign(found.begin(), found.end());
    }

    // One on each of the place's routes: calm ones, a leader's, and those that hunters come from.
    void Release(int place, int firstKind) {
        for (const auto& stand : FindAll<PlayerMove>())
            if (stand->Index == place) FindObject("Player")->SetPosition(stand->Owner().Position());
        mission.spawnGroupID = place;
        mission.spawns.singleSpawn.clear();
        for (const int route : {1, 2, 3, 4, 5, 6, 7, 8, 11, 12, 13, 14, 15, 16})
            mission.spawns.singleSpawn.push_back(
                {route, false, {{kinds[std::size_t(route + firstKind) % kinds.size()]}}});
        ResetHandler::ResetAll();
        const auto pools = MissionEnemyBundles::Instance();
        pools->Start(pools->LoadMissionEnemyBundles(mission));
        Frames(12, 0.02);
        SpawnController::Instance()->PrepareMissionSpawners(mission);
        GameController::Instance()->StartGame();
    }

    static Vec3 Part(const Animal& animal, const std::string& path) {
        return animal->Owner().FindChild("Movement/Tilt/Model/root/hips" + path)->Position();
    }

    // Metres from the ground to the lower of its hind feet.
    static float Height(const Animal& animal) {
        float lowest = 99;
        for (const std::string side : {"_left", "_right"}) {
            const Vec3 toes = Part(animal, "/thigh" + side + "/shin" + side + "/foot" + side + "/toes1" + side);
            const auto ground = CastRay({toes + Vec3{0, 2, 0}, {0, -1, 0}}, 9, groundMask);
            lowest = std::min(lowest, ground ? toes.y - ground->point.y : 9.f);
        }
        return lowest;
    }

    // Whether something stands in its trunk.
    static bool IsInSomething(const Animal& animal) {
        const Vec3 hips = Part(animal, ""), way = Part(animal, "/spine1/spine2/spine3") - hips;
        const Vec3 aside = animal->Owner().Right() * (animal->length * 0.06f);
        for (const Vec3 from : {hips, hips + aside, hips - aside})
            if (CastRay({from, Normalized(way)}, Length(way), thingsMask)) return true;
        return false;
    }

    GameMissionData mission;
    std::vector<int> kinds;
};

TEST_P(WalksTest, NobodySinksFloatsOrGoesThroughThings) {
    struct Count {
        int all = 0, sunk = 0, floating = 0, inside = 0;
        float stands = 0;  // its toes' joint over the ground
    };
    std::map<int, Count> counts;
    for (int place = 0; place < 3; ++place)
        for (std::size_t first = 0; first < kinds.size(); first += 4) {
            Release(place, int(first));
            for (int moment = 0; moment < 120; ++moment) {
                if (moment == 70) AlertManager::Instance()->Alert();
                Frames(12, 1 / 40.0);
                for (const Animal& animal : FindAll<GroundNavPointEnemyController>()) {
                    animal->BecameVisible();
                    if (animal->IsDead()) continue;
                    Count& count = counts[animal->GetEnemyID()];
                    const float height = Height(animal);
                    if (++count.all == 1) count.stands = height;
                    count.sunk += height < count.stands - 0.15f;
                    count.floating += !animal->IsAlerted() && height > count.stands + 0.15f;
                    count.inside += IsInSomething(animal);
                }
            }
        }
    EXPECT_EQ(counts.size(), kinds.size());
    for (const auto& [kind, count] : counts) {
        EXPECT_LE(count.sunk, count.all / 50) << "kind " << kind;
        EXPECT_LE(count.floating, count.all / 50) << "kind " << kind;
        EXPECT_EQ(count.inside, 0) << "kind " << kind;
    }
}

// Over the ground, a step at a time.
bool IsWayFree(Vec3 from, Vec3 to) {
    constexpr int steps = 40, inTheWay = thingsMask | leaves;
    const auto over = [&](int step) { return PutOnGround(Blend(from, to, float(step) / steps)) + Vec3{0, 1, 0}; };
    for (int step = 0; step < steps; ++step) {
        const Vec3 here = over(step), way = over(step + 1) - here;
        if (Length(way) > 0 && CastRay({here, Normalized(way)}, Length(way), inTheWay)) return false;
    }
    return true;
}

TEST_P(WalksTest, WaysLeadRoundThingsAndBushesUpToThePlayer) {
    if (const auto tufts = FindObject("Leaves")) tufts->SetActive(false);  // they give way
    std::map<int, Vec3> players;
    for (const auto& stand : FindAll<PlayerMove>()) players[stand->Index] = stand->Owner().Position();
    int ends = 0;
    for (const auto& routes : FindAll<RouteHolder>())
        for (const auto& point : routes->Owner().GetAllBelow<Point>()) {
            std::vector<Ref<Point>> next = point->nextPoints;
            if (const auto* walked = point->As<NavPoint>())
                next.insert(next.end(), walked->attackPoints.begin(), walked->attackPoints.end());
            const std::string name = point->Owner().Parent()->name + "/" + point->Owner().name;
            for (const auto& to : next)
                EXPECT_TRUE(IsWayFree(point->Position(), to->Position()))
                    << routes->spawnerNumber << " " << name << " to " << to->Owner().name;
            if (point->Type() != Point::PointType::Attack || !next.empty()) continue;
            ++ends;
            const Vec3 player = players.at(routes->spawnerNumber), way = player - point->Position();
            EXPECT_TRUE(IsWayFree(point->Position(), player - Normalized(way) * 8))
                << routes->spawnerNumber << " " << name << " to the player";
        }
    EXPECT_GT(ends, 40);
}

INSTANTIATE_TEST_SUITE_P(All, WalksTest,
                         testing::Values(std::pair(1, "maps/Map1Harbor"), std::pair(2, "maps/Rev2Edid"),
                                         std::pair(3, "maps/Map3Desert"), std::pair(4, "maps/Map4Temple"),
                                         std::pair(5, "maps/Map5Base")),
                         [](const auto& info) { return "Map" + std::to_string(info.param.first); });

}
