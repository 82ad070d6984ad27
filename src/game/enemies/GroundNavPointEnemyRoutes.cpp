// Where an animal can run from where it is.
#include "game/enemies/GroundNavPointEnemyController.h"

#include "game/foundation/GlobalHelper.h"

#include "engine/core/Dictionary.h"

namespace game {

namespace {

// Also limits how often one point is expanded in a search. Up to four times as many routes, 64,
// are gathered before the list is cut to this.
constexpr std::size_t mostRoutes = 16;  // for each animal
constexpr int mostPasses = 3;           // of a route through one point

// A hunter leaves for attack points as soon as a point has some, and otherwise follows the round.
// Prey at an idle point prefers plain move points that aren't idle, but takes what there is if
// none leads away.
std::vector<Ref<Point>> NextOnTheWay(const Ref<Point>& point, bool toAttack) {
    auto* walked = point->As<NavPoint>();
    if (toAttack) return walked && !walked->attackPoints.empty() ? walked->attackPoints : point->nextPoints;
    if (!point->IsIdlePoint()) return point->nextPoints;
    std::vector<Ref<Point>> away;
    for (const Ref<Point>& next : point->nextPoints)
        if (!next->IsIdlePoint() && next->Type() == Point::PointType::Move) away.push_back(next);
    return away.empty() ? point->nextPoints : away;
}

}

// Breadth first: the first way found to an end is its shortest. No point is passed more often than ways are wanted,
// so that loops can't make it endless.
std::vector<RouteData> GroundNavPointEnemyController::FindRoutes(const std::vector<Ref<Point>>& prefix,
                                                                 const Ref<Point>& start, bool toAttack) const {
    // Steps form a tree that is stored flat: each knows the index of the one before it, so a route
    // is read backwards from its end and branches share their beginnings.
    struct Step {
        Ref<Point> point;
        int before;  // the step that led here
    };
    std::vector<Step> steps;
    // The prefix is already decided and is only chained, not searched. With A, B and start C the
    // links are -1, 0 and 1 and the search begins at index 2. Without a start nothing is searched
    // and no route results.
    for (const Ref<Point>& point : prefix) steps.push_back({point, int(steps.size()) - 1});
    std::size_t next = steps.size();
    if (start) steps.push_back({start, int(next) - 1});

    std::vector<RouteData> shortest, others;
    std::vector<Ref<Point>> ends;
    Dictionary<const Point*, std::size_t> visits;
    for (; next < steps.size() && shortest.size() + others.size() < mostRoutes * 4; ++next) {
        const Ref<Point> point = steps[next].point;
        if (++visits[&*point] > mostRoutes) continue;
        // Counts how often this route, prefix included, has been at the point before. With three
        // earlier passes the branch is dropped, so a route holds a point three times at most.
        int passes = 0;
        for (int step = steps[next].before; step >= 0; step = steps[std::size_t(step)].before)
            passes += steps[std::size_t(step)].point == point;
        if (passes >= mostPasses) continue;

        for (const Ref<Point>& to : NextOnTheWay(point, toAttack)) steps.push_back({to, int(next)});
        const bool isAtPlayer = point->Type() == Point::PointType::Attack;  // a round can lead prey there, too
        // An end has no next points and is of the wanted kind: an attack point for a hunter,
        // anything else for prey. Other dead ends yield nothing.
        if (!point->nextPoints.empty() || isAtPlayer != toAttack) continue;

        RouteData route;
        for (int step = int(next); step >= 0; step = steps[std::size_t(step)].before)
            route.pointList.insert(route.pointList.begin(), steps[std::size_t(step)].point);
        const bool isNew = std::find(ends.begin(), ends.end(), point) == ends.end();
        if (isNew) ends.push_back(point);
        (isNew ? shortest : others).push_back(std::move(route));
    }
    // The shortest way to each end goes first, so the cut hits the longer alternatives: 3 ends and
    // 20 others leave those 3 and 13 more.
    shortest.insert(shortest.end(), others.begin(), others.end());
    if (shortest.size() > mostRoutes) shortest.resize(mostRoutes);
    return shortest;
}

// Without those whose first turn it has passed already.
std::vector<RouteData> GroundNavPointEnemyController::CheckAlertRoute(std::vector<RouteData> routes) const {
    std::erase_if(routes, [&](const RouteData& route) {
        const auto& points = route.pointList;
        if (points.size() < 3) return false;
        const Point::Turn turn = Walk::FindTurn(points[0], points[1], points[2]);
        const Vec3 corner = points[1]->Position();
        // The turn is missed if the animal is nearer to the corner than the curve's beginning is:
        // 3 away from it, with a curve that begins at 4. Routes of two points have no turn to
        // miss.
        return turn && GlobalHelper::GetDistanceXZ(walk.place, corner) <
                           GlobalHelper::GetDistanceXZ(turn->bezierCurve.GetPoint(0), corner);
    });
    return routes;
}

std::vector<RouteData> GroundNavPointEnemyController::GetAlertRoutes() {
    if (!walk.From() || !walk.Next()) return {};
    const auto find = [&](const std::vector<Ref<Point>>& prefix, const Ref<Point>& start) {
        if (!start || start->Type() == Point::PointType::Attack) return std::vector<RouteData>();
        return FindRoutes(prefix, start, stats.type == TypesOfEnemies::Hunter);
    };
    if (!walk.IsTurning()) {
        auto routes = CheckAlertRoute(find({walk.From()}, walk.Next()));
        if (!routes.empty()) return routes;
    }
    // In a turn, or when every route from the next corner is missed, that corner is taken as fixed
    // and the choice begins at the point after it.
    return find({walk.From(), walk.Next()}, walk.AfterNext());
}

// A hunter of a wave may leave its way for the player at any point ahead.
std::vector<RouteData> GroundNavPointEnemyController::GetWaveAlertRoutes() {
    if (!walk.From()) return {};
    std::vector<Ref<Point>> prefix{walk.From()};
    if (walk.IsTurning()) prefix.push_back(walk.Next());
    Ref<Point> point = walk.IsTurning() ? walk.AfterNext() : walk.Next();
    std::vector<RouteData> routes;
    // Follows the first next point of each and stops at the end of the way or where it closes a
    // loop, as the prefix holds all points passed.
    while (point && std::find(prefix.begin(), prefix.end(), point) == prefix.end()) {
        for (RouteData& route : FindRoutes(prefix, point, true))
            if (routes.size() < mostRoutes) routes.push_back(std::move(route));
        prefix.push_back(point);
        point = point->nextPoints.empty() ? nullptr : point->nextPoints.front();
    }
    // In a turn the first corner is already being taken, so the check for a missed one would be
    // meaningless.
    return walk.IsTurning() ? routes : CheckAlertRoute(std::move(routes));
}

}
