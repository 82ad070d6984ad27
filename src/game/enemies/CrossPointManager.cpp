/*
 * Finds where the segments of a mission's routes cross on the ground plane, and keeps for each
 * crossing the times at which animals pass. GetCrossPointsMission collects the segments through
 * GetLineSegments and tests them in pairs with GetCrossPoint. The crossings start without times;
 * AddEnemy books a passage and IsValid tests a planned one against those booked.
 */
#include "game/enemies/CrossPointManager.h"

#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/NavPointRoute.h"
#include "game/enemies/RouteHolder.h"

namespace game {

bool CrossPoint::LineSegment::Joins(const Ref<Point>& a, const Ref<Point>& b) const {
    return (point1 == a && point2 == b) || (point1 == b && point2 == a);
}

// Books without testing, so IsValid has to be asked beforehand. An animal may have several
// entries.
void CrossPoint::AddEnemy(NavPointEnemyController& enemy, float startTime, float endTime) {
    crossTimeList.push_back({enemy, startTime, endTime});
}

bool CrossPoint::IsValid(const NavPointEnemyController& enemy, float startTime, float endTime) const {
    return std::none_of(crossTimeList.begin(), crossTimeList.end(), [&](const CrossTimes& other) {
        // An animal's own bookings don't stand in its way. One whose animal is gone still blocks
        // the others.
        if (other.enemy && &*other.enemy == &enemy) return false;
        // Needed because a span around another has neither end inside it: 1 to 9 around 4 to 6.
        // Spans that merely touch, such as 2 to 4 and 4 to 6, are let through.
        const bool encloses = startTime < other.startTime && other.endTime < endTime;
        const bool startsInside = other.startTime < startTime && startTime < other.endTime;
        const bool endsInside = other.startTime < endTime && endTime < other.endTime;
        return encloses || startsInside || endsInside;
    });
}

// Takes the links as the points list them, so a link listed at both its ends comes out twice, once
// in each direction.
std::vector<CrossPoint::LineSegment> CrossPointManager::GetLineSegments(const NavPointRoute& route) {
    std::vector<CrossPoint::LineSegment> segments;
    const auto add = [&](const Ref<Point>& from, const std::vector<Ref<Point>>& next) {
        for (const Ref<Point>& to : next) segments.push_back({from, to});
    };
    for (const Ref<NavPoint>& point : route.points) {
        add(point, point->nextPoints);
        add(point, point->attackPoints);
    }
    for (const Ref<AttackPoint>& point : route.attackPoints) add(point, point->nextPoints);
    return segments;
}

std::shared_ptr<CrossPoint> CrossPointManager::GetCrossPoint(const CrossPoint::LineSegment& lineSegment1,
                                                             const CrossPoint::LineSegment& lineSegment2) {
    const auto& [a, b] = lineSegment1;
    const auto& [c, d] = lineSegment2;
    // Segments that share a point meet there by design and are no crossing.
    if (a == c || a == d || b == c || b == d) return nullptr;

    const Vec3 start = a->Position(), way = b->Position() - start;
    const Vec3 otherStart = c->Position(), otherWay = d->Position() - otherStart;
    // Zero when the two are parallel or one has no length; it is the divisor below, so that case
    // has to leave first.
    const float cross = way.x * otherWay.z - way.z * otherWay.x;
    if (cross == 0) return nullptr;
    const Vec3 between = otherStart - start;
    // Shares of each segment's length up to the crossing. From (0, 0) by (4, 0) against (1, -1) by
    // (0, 2), in x and z: cross is 8, along 2 / 8 = 0.25, alongOther 4 / 8 = 0.5, so they meet at
    // (1, 0).
    const float along = (between.x * otherWay.z - between.z * otherWay.x) / cross;
    const float alongOther = (between.x * way.z - between.z * way.x) / cross;
    if (along <= 0 || along >= 1 || alongOther <= 0 || alongOther >= 1) return nullptr;

    const auto point = std::make_shared<CrossPoint>();
    point->lineSegment1 = lineSegment1;
    point->lineSegment2 = lineSegment2;
    // Height plays no part in the test; the point simply takes that of the first segment's start.
    point->position = {start.x + way.x * along, start.y, start.z + way.z * along};
    return point;
}

std::vector<std::shared_ptr<CrossPoint>> CrossPointManager::GetCrossPointsMission(const std::vector<int>& missionRoutes,
                                                                                  const RouteHolder& routeHolder) {
    std::vector<CrossPoint::LineSegment> segments;
    for (const int id : missionRoutes)
        if (const Ref<NavPointRoute> route = routeHolder.FindRoute(id)) {
            const auto more = GetLineSegments(*route);
            segments.insert(segments.end(), more.begin(), more.end());
        }
    std::vector<std::shared_ptr<CrossPoint>> points;
    for (std::size_t i = 0; i < segments.size(); ++i)
        for (std::size_t j = i + 1; j < segments.size(); ++j)
            if (auto point = GetCrossPoint(segments[i], segments[j])) points.push_back(std::move(point));
    return points;
}

}
