/*
 * Draws helper lines into a running level: the zones around players' places, the ways of routes,
 * and the sight lines between places. ShowSpawnViews and ShowSights hang new objects below the
 * scene's own and add a component that does the drawing. Those objects are noted in one shared
 * list, which both functions clear first, so that one kind of view replaces the other. Zones look
 * for changes on each frame, while ways and sight lines stay as they were when drawn.
 */
#include "game/debug/SpawnViews.h"

#include "engine/draw/Renderer.h"
#include "game/enemies/NavPointRoute.h"
#include "game/enemies/RouteHolder.h"
#include "game/foundation/Ground.h"
#include "game/weapons/PlayerMove.h"
#include "game/weapons/PlayerSpawnHelper.h"

#include <cmath>
#include <numbers>

namespace game {

namespace {

// Each line is an object of its own below the parent, so destroying the parent takes all its lines
// away.
void DrawLine(const Ref<Object>& parent, std::vector<Vec3> points, Colour colour, bool isLoop = false) {
    const Ref<LineRenderer> line = NewObject("Line", parent)->Add<LineRenderer>();
    line->materials = {Resource<Material>("marker")};
    line->points = std::move(points);
    line->startWidth = line->endWidth = 0.15f;
    line->startColour = line->endColour = colour;
    line->isLoop = isLoop;
}

// Stands on a player's place, whose fields may be changed meanwhile.
class DrawRestrictedPlayerZone : public Component {
protected:
    void Frame() override {
        const auto playerMove = Owner().GetAbove<PlayerMove>();
        const Object& place = playerMove->Owner();
        const Zone now{playerMove->distanceLeft, playerMove->distanceRight, minimalDistance, place.Position(),
                       place.Rotation()};
        // Stores the present zone while comparing it with the last one, so the lines are rebuilt
        // only after a change. The first frame differs from the empty zone and draws.
        if (std::exchange(drawn, now) == now) return;
        if (lines) lines->Destroy();
        lines = NewObject("Lines", Owner());
        Draw(now);
    }

private:
    // Holds each value that shapes the drawing. One that Draw used but that was missing here could
    // change without the lines following.
    struct Zone {
        float distanceLeft = 0, distanceRight = 0, minimalDistance = 0;
        Vec3 position;
        Quat rotation;
        bool operator==(const Zone&) const = default;
    };

    void Draw(const Zone& zone) {
        constexpr Colour blue{0.3f, 0.6f, 1, 1};
        const float half = (zone.distanceLeft + zone.distanceRight) / 2, deep = zone.minimalDistance;
        // Turns x, y, z around the strip's centre into world space. With 2 to the left and 4 to
        // the right, half is 3 and the centre lies at x = 1, so -half and half end at -2 and 4
        // from the place.
        const auto at = [&](float x, float y, float z) {
            return zone.position + zone.rotation * Vec3{half - zone.distanceLeft + x, y, z};
        };
        for (const float y : {-1.f, 1.f})
            DrawLine(lines, {at(-half, y, 0), at(half, y, 0), at(half, y, deep), at(-half, y, deep)}, blue, true);
        // At both ends of the strip stand two uprights and a sphere with the minimal distance as
        // its radius.
        for (const float x : {-half, half}) {
            for (const float z : {0.f, deep}) DrawLine(lines, {at(x, -1, z), at(x, 1, z)}, blue);
            constexpr Vec3 right{1, 0, 0}, up{0, 1, 0}, ahead{0, 0, 1};
            // Each pair of axes spans one plane: level, across and lengthwise.
            for (const auto& [one, other] : {std::pair(right, ahead), {right, up}, {up, ahead}}) {
                std::vector<Vec3> round;  // three make a sphere
                for (int i = 0; i < 32; ++i) {
                    // 32 steps of 11.25 degrees. The last point stops one step short of the first,
                    // and the loop flag closes the gap.
                    const float angle = 2 * std::numbers::pi_v<float> * float(i) / 32;
                    const Vec3 to = (one * std::sin(angle) + other * std::cos(angle)) * deep;
                    round.push_back(at(x + to.x, to.y, to.z));
                }
                DrawLine(lines, std::move(round), blue, true);
            }
        }
    }

    float minimalDistance = 14;
    Zone drawn;
    Ref<Object> lines;
    DESCRIBED(DrawRestrictedPlayerZone)
};
DESCRIBE(DrawRestrictedPlayerZone, Component) { FIELDS(minimalDistance); }

// Looks from 30 above the point over a length of 60, so ground up to 30 above or below it is
// found. The higher of ground and point counts, plus 0.5 to keep the line visible: a point at 2
// under ground at 5 gives 5.5, a swimmer at 12 gives 12.5. Without ground the point's own height
// is used.
Vec3 OverGround(const Point& point) {  // swimmers' ways lead high over it
    const Vec3 at = point.Position();
    const auto ground = FindGround(at + Vec3{0, 30, 0}, 60);
    return {at.x, std::max(at.y, ground ? ground->point.y : at.y) + 0.5f, at.z};
}

class DebugSP : public Component {  // the ways of one route: calm ones green, attacks red
public:
    // Draws one line per connection, so a fork shows each of its branches. What leads to an attack
    // point and what leads on from it are both red.
    void Draw(const NavPointRoute& route) {
        const auto draw = [&](const Point& from, const std::vector<Ref<Point>>& next, Colour colour) {
            for (const Ref<Point>& to : next) DrawLine(Owner(), {OverGround(from), OverGround(*to)}, colour);
        };
        constexpr Colour green{0.4f, 1, 0.4f, 1}, red{1, 0.35f, 0.25f, 1};
        for (const Ref<NavPoint>& point : route.points) {
            draw(*point, point->nextPoints, green);
            draw(*point, point->attackPoints, red);
        }
        for (const Ref<AttackPoint>& point : route.attackPoints) draw(*point, point->nextPoints, red);
    }
    DESCRIBED(DebugSP)
};
DESCRIBE(DebugSP, Component) {}

class PvPSpawnPointsVisualizer : public Component {  // stands on a place of the arena: lines to those that it sees
public:
    void Draw() {
        const auto here = Owner().GetAbove<PlayerMove>();
        const Vec3 eye = PlayerSpawnHelper::StandsAt(*here) + offset;
        for (const Ref<PlayerMove>& there : FindAll<PlayerMove>()) {
            if (there == here || !here->Sees(there->Index)) continue;
            const Vec3 end = PlayerSpawnHelper::StandsAt(*there) + offset;
            // Cuts 6 from both ends of the sight line: of 50 between two places, 38 are drawn.
            const Vec3 free = Normalized(end - eye) * 6;  // before the eyes of who stands there
            DrawLine(Owner(), {eye + free, end - free}, {1, 0.85f, 0.3f, 1});
        }
    }

private:
    Vec3 offset{0, 1.6f, 0};
    DESCRIBED(PvPSpawnPointsVisualizer)
};
DESCRIBE(PvPSpawnPointsVisualizer, Component) { FIELDS(offset); }

struct Views {
    std::vector<Ref<Object>> shown;
};

}

// The first view is tested too, not only the list: views hang below objects of the scene and can
// go with it, while their entries stay.
bool AreSpawnViewsShown() {
    const auto& shown = global<Views>().shown;
    return !shown.empty() && shown.front();
}

void HideSpawnViews() {
    for (const Ref<Object>& view : global<Views>().shown)
        if (view) view->Destroy();
    global<Views>().shown.clear();
}

// The route id narrows only the ways; the zones of all places are shown in either case.
void ShowSpawnViews(int routeID) {
    HideSpawnViews();
    auto& shown = global<Views>().shown;
    for (const Ref<PlayerMove>& place : FindAll<PlayerMove>()) {
        shown.push_back(NewObject("Zone", place->Owner()));
        shown.back()->Add<DrawRestrictedPlayerZone>();
    }
    for (const Ref<RouteHolder>& holder : FindAll<RouteHolder>())
        for (const auto& [id, route] : holder->navPointSpawnDict) {
            if (routeID != 0 && id != routeID) continue;
            shown.push_back(NewObject("Ways", holder->Owner()));
            shown.back()->Add<DebugSP>()->Draw(*route);
        }
}

void ShowSights(int place) {
    HideSpawnViews();
    for (const Ref<PlayerMove>& from : FindAll<PlayerMove>()) {
        if (place >= 0 && from->Index != place) continue;
        // The reference points into the vector and holds only until the next emplace_back, so it
        // is used within this turn alone.
        const Ref<Object>& view = global<Views>().shown.emplace_back(NewObject("Sights", from->Owner()));
        view->Add<PvPSpawnPointsVisualizer>()->Draw();
    }
}

}
