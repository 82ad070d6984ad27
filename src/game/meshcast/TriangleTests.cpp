/*
 * Finds where a ray, a moving sphere or a turned box meets a triangle or a box, from the arguments
 * alone and without keeping state. The ray test against triangles works in double through Exact
 * and SideOf. The sphere test reduces the movement to at most two places of its centre and asks
 * ClosestPointToTriangle about them. Both box tests build a Body for each side and leave the
 * answer to Overlap. For rays and spheres the order of the corners matters, because the cross
 * product of the edges decides which side is the front.
 */
#include "game/meshcast/TriangleTests.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

// Double, so that no ray slips through between two triangles that share an edge.
struct Exact {
    double x, y, z;
    Exact(Vec3 to, Vec3 from) : x(double(to.x) - from.x), y(double(to.y) - from.y), z(double(to.z) - from.z) {}
};

// Above 0 when the ray passes on the outside of the edge from a to b, as seen from the front.
double SideOf(Vec3 d, const Exact& a, const Exact& b) {
    // Swapping a and b flips the sign. Neighbours with the same winding run along their shared
    // edge in opposite directions, so a ray beside it is outside for only one of them.
    return d.x * (a.y * b.z - a.z * b.y) + d.y * (a.z * b.x - a.x * b.z) + d.z * (a.x * b.y - a.y * b.x);
}

}

std::optional<Meeting> MeetFront(const DRCRay& ray, Vec3 p0, Vec3 p1, Vec3 p2) {
    const Exact to0(p0, ray.P0), to1(p1, ray.P0), to2(p2, ray.P0);
    if (SideOf(ray.P1, to0, to1) > 0 || SideOf(ray.P1, to1, to2) > 0 || SideOf(ray.P1, to2, to0) > 0) return {};

    const Exact a(p1, p0), b(p2, p0);  // a ray that only grazes it is millimetres off otherwise
    const double x = a.y * b.z - a.z * b.y, y = a.z * b.x - a.x * b.z, z = a.x * b.y - a.y * b.x;
    // Height is how far the ray's start stands in front of the plane, approach how fast the ray
    // nears it. Both carry the length of the unnormalised normal, which cancels in the division.
    // Corners (0,0,0), (0,1,0), (1,0,0) and a ray from (0.25,0.25,-2) along (0,0,1) give 2 and 1,
    // so GetPoint receives 2.
    const double height = -(x * to0.x + y * to0.y + z * to0.z);
    const double approach = -(x * ray.P1.x + y * ray.P1.y + z * ray.P1.z);
    if (!(height > 0) || !(approach > 0)) return {};  // nor does a triangle without a surface count
    const Vec3 point = ray.GetPoint(float(height / approach));
    return Meeting{point, Normalized(Cross(Normalized(p1 - p0), Normalized(p2 - p0))), Distance(point, ray.P0)};
}

std::optional<float> FindWayTo(const Box& box, const DRCRay& ray) {
    // The stretch of the ray that lies between all faces handled so far. As entry begins at 0, a
    // box wholly behind the ray ends with exit below entry and is missed.
    float entry = 0, exit = std::numeric_limits<float>::infinity();
    const auto narrow = [&](float from, float direction, float low, float high) {
        // A ray parallel to these faces is decided by its start alone; dividing would give 0 / 0
        // for a start on a face.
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
    // Zero when the corners lie on one line, so the triangle must have a surface for the shares to
    // be finite.
    const float all = bb * cc - bc * bc;
    const float v = (cc * pb - bc * pc) / all, w = (bb * pc - bc * pb) / all;
    return {1 - v - w, v, w};
}

// Voronoi regions: corners, then edges, then the inside. Where p0 and p1 are one place, there is no edge between them.
Vec3 ClosestPointToTriangle(Vec3 point, Vec3 p0, Vec3 p1, Vec3 p2) {
    const Vec3 ab = p1 - p0, ac = p2 - p0;
    const float b0 = Dot(ab, point - p0), c0 = Dot(ac, point - p0);
    if (b0 <= 0 && c0 <= 0) return p0;
    const float b1 = Dot(ab, point - p1), c1 = Dot(ac, point - p1);
    if (b1 >= 0 && c1 <= b1) return p1;
    const float b2 = Dot(ab, point - p2), c2 = Dot(ac, point - p2);
    if (c2 >= 0 && b2 <= c2) return p2;

    // Each is 0 or less when the point, seen along the normal, lies on or beyond that edge.
    // Inside, all three are positive and serve as the weights of the corners opposite to them.
    const float outsideAB = b0 * c1 - b1 * c0, outsideAC = b2 * c0 - b0 * c2, outsideBC = b1 * c2 - b2 * c1;
    if (outsideAB <= 0 && b0 >= 0 && b1 <= 0 && b0 > b1) return p0 + ab * (b0 / (b0 - b1));
    if (outsideAC <= 0 && c0 >= 0 && c2 <= 0) return p0 + ac * (c0 / (c0 - c2));
    if (outsideBC <= 0 && c1 >= b1 && b2 >= c2) return p1 + (p2 - p1) * ((c1 - b1) / ((c1 - b1) + (b2 - c2)));
    const float all = outsideAB + outsideAC + outsideBC;
    return p0 + ab * (outsideAC / all) + ac * (outsideAB / all);
}

std::optional<Meeting> MeetSphere(float radius, Vec3 from, Vec3 to, Vec3 p0, Vec3 p1, Vec3 p2) {
    // With radius 0.5 this is 0.25 + 0.05 = 0.3, so a closest point up to about 0.55 away still
    // counts.
    const float reach = radius * radius + 0.1f * radius;  // squared, a little more than the radius
    const Vec3 normal = Normalized(Cross(p1 - p0, p2 - p0));
    const float before = Dot(normal, from - p0), after = Dot(normal, to - p0);
    const auto touches = [&](Vec3 centre) -> std::optional<Meeting> {
        const Vec3 point = ClosestPointToTriangle(centre, p0, p1, p2), way = point - centre;
        if (Dot(way, way) > reach) return {};
        return Meeting{point, normal, Distance(from, centre)};
    };
    if (std::abs(before) <= radius)
        if (const auto resting = touches(from)) return resting;
    // From here on only a sphere that starts more than a radius in front of the plane and ends
    // nearer than that can meet it.
    if (before <= radius || after >= radius) return {};
    // The centre where it is one radius from the plane: radius 0.5, before 2 and after -1 give 1.5
    // / 3, half of the way.
    return touches(FreeBlend(from, to, (before - radius) / (before - after)));
}

namespace {

struct Body {  // a convex one
    std::vector<Vec3> corners, normals, edges;
};

Body BodyOf(const OBB& box) {
    Body body{{}, {box.d.begin(), box.d.end()}, {box.d.begin(), box.d.end()}};
    // Each bit of the number picks a side along one axis: corner 5 is plus on the first, minus on
    // the second, plus on the third.
    for (int corner = 0; corner < 8; ++corner)
        body.corners.push_back(box.c + box.d[0] * (corner & 1 ? box.e.x : -box.e.x) +
                               box.d[1] * (corner & 2 ? box.e.y : -box.e.y) +
                               box.d[2] * (corner & 4 ? box.e.z : -box.e.z));
    return body;
}

// Two convex bodies are apart when there is a direction along which their shadows are.
bool Overlap(const Body& a, const Body& b) {
    const auto areApart = [&](Vec3 axis) {
        const auto shadow = [&](const Body& body) {
            Vec2 range{std::numeric_limits<float>::max(), std::numeric_limits<float>::lowest()};
            for (const Vec3 corner : body.corners) {
                const float along = Dot(corner, axis);
                range = {std::min(range.x, along), std::max(range.y, along)};
            }
            return range;
        };
        const Vec2 first = shadow(a), second = shadow(b);
        // Strictly less, so bodies whose shadows share just an end still overlap.
        return first.y < second.x || second.y < first.x;
    };
    for (const Vec3 axis : a.normals)
        if (areApart(axis)) return false;
    for (const Vec3 axis : b.normals)
        if (areApart(axis)) return false;
    // Parallel edges give a zero axis. Both shadows are then the single value 0, which never
    // reports a gap, so such pairs need no special case.
    for (const Vec3 edge : a.edges)
        for (const Vec3 other : b.edges)
            if (areApart(Cross(edge, other))) return false;
    return true;
}

}

bool OverlapOBBOBB(const OBB& a, const OBB& b) { return Overlap(BodyOf(a), BodyOf(b)); }

bool OverlapOBBTriangle(const OBB& box, Vec3 p0, Vec3 p1, Vec3 p2) {
    return Overlap(BodyOf(box), {{p0, p1, p2}, {Cross(p1 - p0, p2 - p0)}, {p1 - p0, p2 - p1, p0 - p2}});
}

}
