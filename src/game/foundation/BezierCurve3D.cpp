/*
 * Turns four control points into polynomial coefficients, and measures the curve once in 1000
 * pieces so that GetPointAt can find a place by metres.
 */
#include "game/foundation/BezierCurve3D.h"

#include "game/foundation/GlobalHelper.h"

namespace game {

BezierCurve3D::BezierCurve3D(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3) : p0(p0), c((p1 - p0) * 3), distance(steps + 1) {
    b = (p2 - p1) * 3 - c;
    a = p3 - p0 - c - b;
    Vec3 before = p0;
    for (int i = 1; i <= steps; ++i) {
        const Vec3 point = GetPoint(float(i) / steps);
        distance[std::size_t(i)] = distance[std::size_t(i) - 1] + GlobalHelper::GetDistanceXZ(before, point);
        before = point;
    }
}

Vec3 BezierCurve3D::GetPoint(float t) const {
    t = Clamp(t, 0, 1);
    return a * (t * t * t) + b * (t * t) + c * t + p0;
}

Vec3 BezierCurve3D::GetPointAt(float along) const {
    const auto beyond = std::ranges::upper_bound(distance, along);
    if (beyond == distance.begin() || beyond == distance.end()) return GetPoint(beyond == distance.end() ? 1.f : 0.f);
    // upper_bound makes *beyond greater than `along`, so the divisor isn't zero. With 1.0 at entry
    // 3, 1.2 at entry 4 and 1.05 asked, t is 3.25 / 1000.
    const float before = *(beyond - 1), part = (along - before) / (*beyond - before);
    return GetPoint((float(beyond - distance.begin() - 1) + part) / steps);
}

}
