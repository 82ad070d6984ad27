// A curve through space, from p0 to p3, with a table of how far along the ground it has come.
#pragma once

#include "engine/core/Maths.h"

#include <vector>

namespace game {

using namespace engine;

class BezierCurve3D {
public:
    static constexpr int steps = 1000;

    BezierCurve3D() = default;
    BezierCurve3D(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3);

    Vec3 GetPoint(float t) const;           // 0 to 1
    Vec3 GetPointAt(float distance) const;  // along the ground
    float Length() const { return distance.empty() ? 0 : distance.back(); }

private:
    Vec3 p0, a, b, c;
    std::vector<float> distance;
};

}
