/*
 * Gathers the points of one route, makes their turns and hands out places to start. PrepareRoute
 * refills the list of idle points on each call, but runs CheckData on the first only. GetIdlePoint
 * uses that list up, then falls back on the first point, or null on an empty route.
 */
#include "game/enemies/NavPointRoute.h"

#include "engine/core/Describe.h"

#include "game/enemies/NavPointEnemyController.h"
#include "game/foundation/Lists.h"

namespace game {

void NavPointRoute::Created() {
    if (points.empty()) points = Owner().GetAllBelow<NavPoint>(true);
    if (attackPoints.empty()) attackPoints = Owner().GetAllBelow<AttackPoint>(true);
}

void NavPointRoute::PrepareRoute() {
    spawnPoints.clear();
    for (const Ref<NavPoint>& point : points)
        if (point->idle) spawnPoints.push_back(point);
    if (!std::exchange(prepared, true)) CheckData();
}

Ref<NavPoint> NavPointRoute::GetIdlePoint() {
    if (!spawnPoints.empty()) return PopRandom(spawnPoints);
    return points.empty() ? nullptr : points.front();
}

void NavPointRoute::CheckData() {
    std::vector<Ref<Point>> all(points.begin(), points.end());
    all.insert(all.end(), attackPoints.begin(), attackPoints.end());
    for (const Ref<Point>& point : all) {
        point->navPointRoute = this;
        point->SetPoints();
    }
    // Each pass ends before the next begins: fitting reads the neighbours' tables, and the curves
    // need the final distances.
    for (const Ref<Point>& point : all) point->CheckDataValues();
    for (const Ref<Point>& point : all) point->FitTurns();
    for (const Ref<Point>& point : all) point->UpdateDataValues();
}

DESCRIBE(NavPointRoute, Component) {
    FIELDS(points, attackPoints, minP0, maxP0, minP1, maxP1, minSpeedMultiplier, maxSpeedMultiplier, forceStartIndex,
           statrtIndex);
}

}
