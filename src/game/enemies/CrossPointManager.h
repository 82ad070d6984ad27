// Where the routes of a mission cross, and who runs through there when. By it the alarm sends the animals off so that
// nobody runs into anybody.
#pragma once

#include "game/enemies/Point.h"

namespace game {

class RouteHolder;

struct CrossPoint {
    struct LineSegment {
        Ref<Point> point1, point2;
        bool Joins(const Ref<Point>& a, const Ref<Point>& b) const;  // in either direction
    };
    struct CrossTimes {
        Ref<NavPointEnemyController> enemy;
        float startTime = 0, endTime = 0;  // seconds since the alarm
    };

    LineSegment lineSegment1, lineSegment2;
    Vec3 position;
    std::vector<CrossTimes> crossTimeList;

    void AddEnemy(NavPointEnemyController& enemy, float startTime, float endTime);
    bool IsValid(const NavPointEnemyController& enemy, float startTime, float endTime) const;  // nobody else is there
};

struct CrossPointManager {
    static std::vector<CrossPoint::LineSegment> GetLineSegments(const NavPointRoute& route);
    static std::shared_ptr<CrossPoint> GetCrossPoint(const CrossPoint::LineSegment& lineSegment1,
                                                     const CrossPoint::LineSegment& lineSegment2);  // none: they don't
    static std::vector<std::shared_ptr<CrossPoint>> GetCrossPointsMission(const std::vector<int>& missionRoutes,
                                                                          const RouteHolder& routeHolder);
};

}
