#include "game/meshcast/TriangleTests.h"

#include <algorithm>

namespace game {

namespace {

// Double, so that no ray slips through between two triangles that share an edge.
struct Exact {
    double x, y, z;
    Exact(Vec3 to, Vec3 from) : x(double(to.x) - from.x), y(double(to.y) - from.y), z(double(to.z) - from.z) {}
};

// Above 0 when the ray passes on the outside of the edge from a to b, as seen from the front.
double SideOf(Vec3 d, const Exact& a, const Exact& b) {
    return d.x * (a.y * b.z - a.z * b.y) + d.y * (a.z * b.x - a.x * b.z) + d.z * (a.x * b.y - a.y * b.x);
}

}

std::optional<Meeting> MeetFront(const DRCRay& ray, Vec3 p0, Vec3 p1, Vec3 p2) {
    const Exact to0(p0, ray.P0), to1(p1, ray.P0), to2(p2, ray.P0);
    if (SideOf(ray.P1, to0, to1) > 0 || SideOf(ray.P1, to1, to2) > 0 || SideOf(ray.P1, to2, to0) > 0) return {};

    const Vec3 normal = Normalized(Cross(Normalized(p1 - p0), Normalized(p2 - p0)));
    const float height = Dot(normal, ray.P0 - p0);
    const float approach = -Dot(normal, ray.P1);
    if (!(height > 0) || !(approach > 0)) return {};  // nor does a triangle without a surface count
    const Vec3 point = ray.GetPoint(height / approach);
    return Meeting{point, normal, Distance(point, ray.P0)};
}

std::optional<float> FindWayTo(const Box& box, const DRCRay& ray) {
    float entry = 0, exit = std::numeric_limits<float>::infinity();
    const auto narrow = [&](float from, float direction, float low, float high) {
        if (direction == 0) return from >= low && from <= high;
        const float a = (low - from) / direction, b = (high - from) / direction;
        entry = std::max(entry, std::min(a, b));
        exit = std::min(exit, std::max(a, b));
        return entry <= exit;
    };
    const bool meets = narrow(ray.P0.x, ray.P1.x, box.low.x, box.high.x) &&
                       narrow(ray.P0.y, ray.P1.y, box.low.y, box.high.y) &&
                       narrow(ray.P0.z, ray.P1.z, box.low.z, box.high.z);
    return meets ? std::optional(entry) : std::nullopt;
}

Vec3 Barycentric(Vec3 a, Vec3 b, Vec3 c, Vec3 point) {
    const Vec3 ab = b - a, ac = c - a, ap = point - a;
    const float bb = Dot(ab, ab), bc = Dot(ab, ac), cc = Dot(ac, ac), pb = Dot(ap, ab), pc = Dot(ap, ac);
    const float all = bb * cc - bc * bc;
    const float v = (cc * pb - bc * pc) / all, w = (bb * pc - bc * pb) / all;
    return {1 - v - w, v, w};
}

}
