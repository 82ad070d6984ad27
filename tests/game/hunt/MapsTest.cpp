/*
 * Loads the shipped maps and asks, mostly by rays cast to the ground or along a line of sight,
 * whether the missions' numbers and the routes in the maps hold good. MapsTest copies one map for
 * each parameter and compares it with the tables of GameDataHolder; HuntersWayTest inherits that
 * and adds the view from the player's place. There WayBy lists a route's corners, CanBeMet judges
 * one point and IsSoonSeen walks the corners with it. The last tests load whole scenes and hold
 * triangles, memory and draw calls to fixed limits.
 */
#include "WholeEngine.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/physics/Physics.h"
#include "game/content/BossMission.h"
#include "game/content/ExterminationMission.h"
#include "game/content/GameDataHolder.h"
#include "game/content/SurvivalMission.h"
#include "game/content/WantedMission.h"
#include "game/enemies/NavPointRoute.h"
#include "game/enemies/RouteHolder.h"
#include "game/level/GameMissionData.h"
#include "game/level/SpawnHolder.h"
#include "game/pages/camp/MenuCamp.h"
#include "game/weapons/PlayerMove.h"
#include "game/weapons/PlayerSpawnHelper.h"

#include <cmath>
#include <numbers>
#include <set>

using namespace tests;
using namespace game;

namespace {

constexpr int coverMask = 1 << 0, groundMask = 1 << 17;

// The shipped maps: each by the number that missions call it by.
class MapsTest : public WholeEngine, public testing::WithParamInterface<std::pair<int, const char*>> {
protected:
    // The tables must be read before a test goes through the missions. Faults logged meanwhile are
    // dropped before the map is copied, so later ones come from the map or the test.
    MapsTest() {
        GameDataHolder::Init();
        Faults().clear();
        map = Copy(global<Scenes>().FindTemplate(GetParam().second));
    }

    Ref<RouteHolder> FindHolder(int spawner) const {
        for (const auto& holder : FindAll<RouteHolder>())
            if (holder->spawnerNumber == spawner) return holder;
        return nullptr;
    }

    // Needs places to be filled beforehand. Without a holder the check still goes on: a mission
    // with two routes then reports the missing group and both routes, so that one run names all
    // that is wrong.
    template<class Rows> void CheckMissions(const Rows& rows) {
        for (const auto& [id, mission] : rows) {
            if (mission.mapGroupID != GetParam().first) continue;
            const Ref<RouteHolder> holder = FindHolder(mission.spawnGroupID);
            EXPECT_TRUE(holder) << "mission " << id << ": spawn_group_id " << mission.spawnGroupID;
            for (const int route : mission.GetMissionRoutes())
                EXPECT_TRUE(holder && holder->FindRoute(route)) << "mission " << id << ": route_id " << route;
            EXPECT_TRUE(places.contains(mission.playerSpawnID))
                << "mission " << id << ": player_spawn_id " << mission.playerSpawnID;
        }
    }

    // The ends that can be reached from a point: whether prey escapes, whether a hunter gets to the player.
    static std::pair<bool, bool> EndsFrom(const Point& start) {
        // Searches all branches depth first. A calm point's attackPoints count as ways on beside
        // its nextPoints, so a point is an end only when it has neither; its type then tells which
        // flag it sets. Both can come out true.
        std::pair<bool, bool> ends;
        // Holds the points that were ever put on the open list; without it a route that runs in a
        // circle would never finish.
        std::set<const Point*> seen{&start};
        for (std::vector<const Point*> open{&start}; !open.empty();) {
            const Point& point = *open.back();
            open.pop_back();
            std::vector<Ref<Point>> next = point.nextPoints;
            if (const auto* calm = dynamic_cast<const NavPoint*>(&point))
                next.insert(next.end(), calm->attackPoints.begin(), calm->attackPoints.end());
            if (next.empty()) (point.Type() == Point::PointType::Attack ? ends.second : ends.first) = true;
            for (const Ref<Point>& other : next)
                if (seen.insert(&*other).second) open.push_back(&*other);
        }
        return ends;
    }

    Ref<Object> map;
    std::set<int> places;
};

}

TEST_P(MapsTest, EveryMissionFindsItsPlaceAndItsRoutes) {
    for (const auto& place : FindAll<PlayerMove>()) {
        // A place goes by another number at each hour: Index 3 is entered as 3, 13, 23 and so on,
        // the tens being the position in hours.
        for (int hour = 0; hour < int(SpawnHolder::Instance()->hours.size()); ++hour)
            places.insert(10 * hour + place->Index);
        const auto floor = CastRay({place->Owner().Position() + Vec3{0, 10, 0}, {0, -1, 0}}, 30, groundMask);
        ASSERT_TRUE(floor) << place->Owner().Path();
        EXPECT_NEAR(floor->point.y, place->Owner().Position().y, 0.3f) << place->Owner().Path();
    }
    const GameDataHolder& content = global<GameDataHolder>();
    CheckMissions(content.missions);
    CheckMissions(content.bosses);
    CheckMissions(content.wantedMissions);
    CheckMissions(content.survivalMissions);
    CheckMissions(content.exterminationMissions);
}

// After a change of the map its routes are laid anew: tools/models/routes.
TEST_P(MapsTest, RoutesLeadOverFreeGroundToAnExitAndToThePlayer) {
    for (const auto& route : FindAll<NavPointRoute>())
        for (const auto& point : route->Owner().GetAllBelow<Point>()) {
            const std::string name = point->Owner().Path();
            const Vec3 at = point->Position();
            // Reaches from 5 above the point to 5 below it, and the first ground met counts, so a
            // roof on that layer would be measured instead of the floor.
            const auto floor = CastRay({at + Vec3{0, 5, 0}, {0, -1, 0}}, 10, groundMask);
            EXPECT_TRUE(floor && std::abs(floor->point.y - at.y) < 0.5f) << name << " is not on the ground";
            for (const Ref<Point>& next : point->nextPoints) {
                const Vec3 start = at + Vec3{0, 1.2f, 0}, way = next->Position() + Vec3{0, 1.2f, 0} - start;
                const auto wall = CastRay({start, Normalized(way)}, Length(way), coverMask);
                EXPECT_FALSE(wall) << name << " to " << next->Owner().name << " leads into something";
            }
            if (!point->IsIdlePoint()) continue;
            const auto [canEscape, canAttack] = EndsFrom(*point);
            EXPECT_TRUE(canEscape && canAttack) << name;
        }
}

// A boss walks towards the player while his name is shown; the hunter is looked at from before him.
TEST_P(MapsTest, BossAndHeroHaveRoomBeforeThem) {
    const auto holder = SpawnHolder::Instance();
    ASSERT_TRUE(holder && holder->bossSpawnPos && holder->postGameHeroPos);
    for (const auto& [place, room] : {std::pair(holder->bossSpawnPos, 22.f), std::pair(holder->postGameHeroPos, 6.f)}) {
        const Vec3 at = place->Position();
        const auto floor = CastRay({at + Vec3{0, 5, 0}, {0, -1, 0}}, 10, groundMask);
        EXPECT_TRUE(floor && std::abs(floor->point.y - at.y) < 0.6f) << place->name;
        // Two heights, because a low obstacle passes under the upper ray and a hanging one over
        // the lower. Unlike the check between route points, this one also stops at ground, so a
        // slope rising ahead fails too.
        for (const float up : {1.5f, 4.f}) {
            const auto wall = CastRay({at + Vec3{0, up, 0}, place->Forward()}, room, coverMask | groundMask);
            EXPECT_FALSE(wall) << place->name << " looks at something " << wall->distance << " m away";
        }
    }
}

TEST_P(MapsTest, BirdsSleepAtNight) {
    const auto fly = [this] {
        return std::ranges::count_if(map->GetAllBelow<ClipPlayer>(), [](const auto& player) {
            return std::set<std::string>{"Gull", "MountainBird", "Vulture"}.contains(player->Owner().name);
        });
    };
    // Must be above 0 by day, or the 0 at night would prove nothing.
    const auto birds = fly();
    EXPECT_GT(birds, 0);
    map->FindChild("Night")->SetActive(true);
    EXPECT_EQ(fly(), 0);
    map->FindChild("Night")->SetActive(false);
    EXPECT_EQ(fly(), birds);
}

const auto allMaps =
    testing::Values(std::pair(1, "maps/Map1Harbor"), std::pair(2, "maps/Rev2Edid"), std::pair(3, "maps/Map3Desert"),
                    std::pair(4, "maps/Map4Temple"), std::pair(5, "maps/Map5Base"));
const auto mapName = [](const auto& info) { return "Map" + std::to_string(info.param.first); };

INSTANTIATE_TEST_SUITE_P(All, MapsTest, allMaps, mapName);

namespace {
// Inherits the parameter, the copied map and FindHolder. The tests written for MapsTest do not run
// again under this name, so it is instantiated separately.
class HuntersWayTest : public MapsTest {
protected:
    // Its corners, to the player.
    static std::vector<Vec3> WayBy(const NavPoint& start, const Ref<Point>& first) {
        // At a fork it follows the first of nextPoints, and it stops at a point that has none. The
        // chain of first links must therefore not close into a ring, or the list would grow
        // without end.
        std::vector<Vec3> way{start.Position()};
        for (Ref<Point> next = first; next; next = next->nextPoints.empty() ? nullptr : next->nextPoints.front())
            way.push_back(next->Position());
        return way;
    }

    // Degrees to the right of the place's direction.
    static float Aside(const PlayerMove& place, Vec3 at) {
        // Turning the difference back by the place's rotation puts it into the place's own axes, z
        // ahead and x to the right: x 1 and z 1 give 45, x -1 and z 0 give -90.
        const Vec3 way = place.Owner().Rotation().Inverse() * (at - place.Owner().Position());
        return std::atan2(way.x, way.z) * 180 / std::numbers::pi_v<float>;
    }

    // Whether he who stands there sees it, and can turn to it.
    static bool CanBeMet(const PlayerMove& place, Vec3 at) {
        const auto ground = CastRay({at + Vec3{0, 20, 0}, {0, -1, 0}}, 40, groundMask);
        const Vec3 eye = place.Owner().Position() + Vec3{0, 1.7f, 0};
        const Vec3 way = (ground ? ground->point : at) + Vec3{0, 1.2f, 0} - eye;
        const float turn = Aside(place, at);
        // The ray sets out 4 m from the eye and is shortened by the same 4, so things close to him
        // don't block it and it still ends at the target: 30 m away, it is cast over 26.
        return turn >= place.leftMaxRotation && turn <= place.rightMaxRotation &&
               !CastRay({eye + Normalized(way) * 4.0f, Normalized(way)}, Length(way) - 4, coverMask | groundMask);
    }

    static constexpr float inPicture = 25;  // degrees from its middle, well inside

    static bool IsSoonSeen(const PlayerMove& place, const std::vector<Vec3>& way, float look) {
        // Goes down by one for each sample, and sampling begins anew at each corner, so a leg of
        // 10.5 m uses up 11.
        float left = 80;  // metres of its run
        for (std::size_t i = 0; i + 1 < way.size(); ++i) {
            const Vec3 leg = way[i + 1] - way[i];
            for (float far = 0; far < Length(leg); ++far, --left) {
                const Vec3 at = way[i] + Normalized(leg) * far;
                if (left < 0) return false;
                if (CanBeMet(place, at) && std::abs(Aside(place, at) - look) < inPicture) return true;
            }
        }
        return false;
    }

    void ExpectFirstAnimalInView(const BasicMission& hunt, int id) const {
        const Ref<PlayerMove> place = PlayerSpawnHelper::FindPlace(hunt.playerSpawnID);
        // Animals placed singly go before waves, and only the first entry is examined. Where there
        // are none, the hunt must have a first wave with a spawn in it.
        const auto& standing = hunt.spawns.singleSpawn;
        const int number = standing.empty() ? hunt.spawns.waves[0].spawns[0].routeID : standing[0].routeID;
        const Ref<NavPointRoute> route = FindHolder(hunt.spawnGroupID)->FindRoute(number);
        const auto look = float(hunt.playerStartRot);
        for (const Ref<NavPoint>& start : route->Owner().GetAllBelow<NavPoint>()) {
            if (!start->idle) continue;
            SCOPED_TRACE("hunt " + std::to_string(id) + ": " + start->Owner().Path());
            // A standing animal must be in the picture where it waits. One that comes in a wave
            // only has to run into it soon, but on each way that begins here.
            if (!standing.empty()) EXPECT_NEAR(Aside(*place, start->Position()), look, inPicture);
            else
                for (const Ref<Point>& first : start->attackPoints)
                    EXPECT_TRUE(IsSoonSeen(*place, WayBy(*start, first), look));
        }
    }
};
}

// A pole may hide a step.
TEST_P(HuntersWayTest, LiesInPlainViewOverItsLast70Metres) {
    for (const auto& place : FindAll<PlayerMove>())
        for (const auto& [id, route] : FindHolder(place->Index)->navPointSpawnDict) {
            if (id == 20)
                continue;  // of the first hunt, whose close fight can't be lost: it climbs below the hill's edge
            for (const auto& idle : route->Owner().GetAllBelow<NavPoint>())
                for (const Ref<Point>& first : idle->attackPoints) {
                    std::vector<Vec3> way = WayBy(*idle, first);
                    // The 70 m are counted from the player, so the straight gap between him and
                    // the route's end is taken off: a route that ends 10 m from him is examined
                    // over its last 60.
                    float left = 70 - Distance(way.back(), place->Owner().Position());
                    int hidden = 0;
                    // Goes backwards from the end and drops a corner after each leg. With 25 m
                    // left on a leg of 40, only the 25 nearest the end are sampled, once a metre,
                    // and hidden counts the samples that fail.
                    for (; way.size() > 1 && left > 0; way.pop_back()) {
                        const Vec3 end = way.back(), back = way[way.size() - 2] - end;
                        for (float far = 0; far < std::min(Length(back), left); far += 1)
                            hidden += !CanBeMet(*place, end + Normalized(back) * far);
                        left -= Length(back);
                    }
                    EXPECT_LE(hidden, 6) << idle->Owner().Path() << " to place " << place->Index;
                }
        }
}

TEST_P(HuntersWayTest, BeginsWhereThePlayerLooksAtFirst) {
    // Rows of other maps are passed by, since their holders and places are not in the map that was
    // copied; underwater hunts are not held to this rule.
    const auto check = [this](const auto& rows) {
        for (const auto& [id, hunt] : rows)
            if (hunt.mapGroupID == GetParam().first && !GameMissionData(hunt).IsUnderwater())
                ExpectFirstAnimalInView(hunt, id);
    };
    const GameDataHolder& content = global<GameDataHolder>();
    check(content.missions);
    check(content.bosses);
    check(content.wantedMissions);
    check(content.survivalMissions);
    check(content.exterminationMissions);
}

INSTANTIATE_TEST_SUITE_P(All, HuntersWayTest, allMaps, mapName);

namespace {
class ToursTest : public WholeEngine, public testing::WithParamInterface<const char*> {};
using CampsTest = WholeEngine;

// What a phone's graphics card draws 60 times a second.
void ExpectLightEnoughForAPhone() {
    // Counted for each renderer, so a model that stands ten times counts ten times. The lower
    // limit keeps a scene that stayed empty from passing as a light one.
    std::size_t triangles = 0;
    for (const auto& thing : FindAll<MeshRenderer>()) triangles += thing->mesh ? thing->mesh->indices.size() / 3 : 0;
    for (const auto& animal : FindAll<SkinnedRenderer>()) triangles += animal->mesh->indices.size() / 3;
    EXPECT_GT(triangles, 50'000u);
    EXPECT_LE(triangles, 200'000u);
    // A mesh takes its memory once however many renderers share it, hence a set. A renderer
    // without a mesh puts a null in it, which the sum passes over.
    std::set<const Mesh*> meshes;
    for (const auto& thing : FindAll<MeshRenderer>()) meshes.insert(thing->mesh.Pointer().get());
    for (const auto& animal : FindAll<SkinnedRenderer>()) meshes.insert(animal->mesh.Pointer().get());
    // These 33,554,432 bytes leave about 26 million for the meshes. At 48 a vertex and 4 an index,
    // 1000 vertices with 3000 indices take 60,000.
    std::size_t bytes = 2 * 2048 * 2048 * 4;  // the shadow map
    for (const Mesh* mesh : meshes)
        if (mesh) bytes += mesh->positions.size() * 48 + mesh->indices.size() * 4;
    EXPECT_LE(bytes, 60'000'000u);
    for (const auto& camera : FindAll<Camera>()) camera->SetEnabled(camera == Camera::Main());
    TakePicture();
    EXPECT_LE(global<Screen>().drawCalls, 150);
}
}

TEST_P(ToursTest, IsLightEnoughForAPhone) {  // with ten animals in view
    global<Scenes>().Load(GetParam());
    Frames(20);
    ExpectLightEnoughForAPhone();
}

TEST_F(CampsTest, AreLightEnoughForAPhone) {
    GameDataHolder::Init();
    global<Scenes>().Load("TourMenu");
    // The camps follow each other in one scene, so whatever an earlier one leaves standing is
    // counted with the next.
    for (int map = 1; map <= 5; ++map) {
        SCOPED_TRACE(map);
        Frames(2);
        Find<MenuCamp>()->Show(map);
        Frames(20);
        ExpectLightEnoughForAPhone();
    }
}

INSTANTIATE_TEST_SUITE_P(All, ToursTest,
                         testing::Values("TourHarbour", "TourValley", "TourCanyon", "TourTemple", "TourOutpost"),
                         [](const auto& info) { return std::string(info.param); });
