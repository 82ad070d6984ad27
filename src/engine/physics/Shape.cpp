/*
 * Measures how far apart two convex bodies are and how far one can move before it meets the other.
 * FindGap is the GJK method: it looks for the point nearest to zero in the difference of the two
 * hulls, keeping a simplex of a few corners and replacing it with a nearer one each round. The
 * radii play no part until the end, when they are taken off the distance. FindContact calls
 * FindGap repeatedly, moving the shape forward by a step that can't jump past the other.
 */
#include "engine/physics/Shape.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

struct Precise {  // floats would be off by centimetres at a hundred metres
    double x = 0, y = 0, z = 0;
    Precise() = default;
    Precise(double x, double y, double z) : x(x), y(y), z(z) {}
    Precise(Vec3 v) : x(v.x), y(v.y), z(v.z) {}
    Vec3 Rounded() const { return {float(x), float(y), float(z)}; }
};
Precise operator+(Precise a, Precise b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
Precise operator-(Precise a, Precise b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
Precise operator*(Precise a, double k) { return {a.x * k, a.y * k, a.z * k}; }
double Dot(Precise a, Precise b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
Precise Cross(Precise a, Precise b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }

// A point of the difference of two hulls. The hulls are as far apart as their difference is from zero.
struct Corner {
    // The other's own point is kept beside the difference, so the shares that blend the
    // differences into the nearest point also give the place on the other hull.
    Precise difference, onOther;
    double share = 0;  // in the point nearest to zero
};
struct Simplex {
    std::array<Corner, 4> corners;
    int count = 0;
    Precise Nearest() const {
        Precise sum;
        for (int i = 0; i < count; ++i) sum = sum + corners[std::size_t(i)].difference * corners[std::size_t(i)].share;
        return sum;
    }
};

Simplex NearestOnLine(const Corner& a, const Corner& b) {
    const Precise line = b.difference - a.difference;
    // Here t tells where zero falls along the line. For a = (-1, 1, 0) and b = (3, 1, 0), t is 4 /
    // 16 = 0.25, and shares of 0.75 and 0.25 give (0, 1, 0). Past an end, the other corner is
    // dropped. Two equal corners give t = 0 and leave a alone.
    const double length = Dot(line, line), t = length > 0 ? -Dot(a.difference, line) / length : 0;
    Simplex nearest;
    const auto add = [&](Corner corner, double share) {
        corner.share = share;
        nearest.corners[std::size_t(nearest.count++)] = corner;
    };
    if (t < 1) add(a, t <= 0 ? 1 : 1 - t);
    if (t > 0) add(b, t >= 1 ? 1 : t);
    return nearest;
}

const Simplex& Nearer(const Simplex& a, const Simplex& b) {
    const Precise nearestA = a.Nearest(), nearestB = b.Nearest();
    return Dot(nearestB, nearestB) < Dot(nearestA, nearestA) ? b : a;
}

Simplex NearestOnTriangle(const Corner& a, const Corner& b, const Corner& c) {
    const Precise normal = Cross(b.difference - a.difference, c.difference - a.difference);
    const double size = Dot(normal, normal);
    const auto area = [&](const Corner& from, const Corner& to) {
        return Dot(Cross(from.difference, to.difference), normal);
    };
    // Each area belongs to the corner opposite its edge, and the three add up to size, so the
    // shares add up to 1. If one isn't positive, or the triangle is flat, the nearest point is
    // sought on the edges.
    const double ofA = area(b, c), ofB = area(c, a), ofC = area(a, b);
    if (size > 0 && ofA > 0 && ofB > 0 && ofC > 0) {
        Simplex nearest{{a, b, c}, 3};
        const double shares[] = {ofA / size, ofB / size, ofC / size};
        for (std::size_t i = 0; i < 3; ++i) nearest.corners[i].share = shares[i];
        return nearest;
    }
    return Nearer(Nearer(NearestOnLine(a, b), NearestOnLine(b, c)), NearestOnLine(c, a));
}

// Empty when zero lies inside.
Simplex NearestOnBody(const Corner& a, const Corner& b, const Corner& c, const Corner& d) {
    const auto isOutside = [](const Corner& p, const Corner& q, const Corner& r, const Corner& opposite) {
        const Precise normal = Cross(q.difference - p.difference, r.difference - p.difference);
        // The first factor has the opposite sign of zero's side of the plane, so a product above 0
        // puts zero and the fourth corner on different sides. A product of 0 counts as outside,
        // which keeps a flat body from seeming to enclose zero.
        return Dot(normal, p.difference) * Dot(normal, opposite.difference - p.difference) >= 0;
    };
    if (!isOutside(a, b, c, d) && !isOutside(a, b, d, c) && !isOutside(a, c, d, b) && !isOutside(b, c, d, a)) return {};
    return Nearer(Nearer(NearestOnTriangle(a, b, c), NearestOnTriangle(a, b, d)),
                  Nearer(NearestOnTriangle(a, c, d), NearestOnTriangle(b, c, d)));
}

// Needs at least one point, as do Bounds and FindGap, which also begin with points[0].
Precise Farthest(const Shape& shape, Precise direction) {
    Precise farthest = shape.points[0];
    for (std::size_t i = 1; i < std::size_t(shape.count); ++i)
        if (const Precise point = shape.points[i]; Dot(point, direction) > Dot(farthest, direction)) farthest = point;
    return farthest;
}

}

Box Shape::Bounds() const {
    Box box{points[0], points[0]};
    for (std::size_t i = 1; i < std::size_t(count); ++i) box.Include(points[i]);
    const Vec3 edge{radius, radius, radius};
    return {box.low - edge, box.high + edge};
}

Gap FindGap(const Shape& shape, const Shape& other) {
    const auto cornerTowards = [&](Precise direction) {
        const Precise mine = Farthest(shape, direction), theirs = Farthest(other, direction * -1);
        return Corner{mine - theirs, theirs, 1};
    };
    Simplex simplex;
    simplex.corners[0] = cornerTowards(Precise(other.points[0]) - Precise(shape.points[0]));
    simplex.count = 1;
    Precise nearest = simplex.corners[0].difference;
    for (int round = 0; round < 50; ++round) {
        const double square = Dot(nearest, nearest);
        // Hulls closer than 1e-7 count as overlapping. The empty Gap has no away, and FindContact
        // recognizes the overlap by that.
        if (square < 1e-14) return {};
        const Corner next = cornerTowards(nearest * -1);
        if (square - Dot(nearest, next.difference) <= 1e-10 * square) break;  // nothing lies nearer
        const auto& c = simplex.corners;
        // The simplex holds three corners at most here, because NearestOnBody returns a triangle
        // or less, or nothing when zero is enclosed.
        Simplex closer = simplex.count == 1   ? NearestOnLine(c[0], next)
                         : simplex.count == 2 ? NearestOnTriangle(c[0], c[1], next)
                                              : NearestOnBody(c[0], c[1], c[2], next);
        if (closer.count == 0) return {};
        const Precise point = closer.Nearest();
        // Each round must come strictly nearer, or rounding could make the search go in circles.
        // The former simplex is kept.
        if (Dot(point, point) >= square) break;  // as near as the numbers allow
        simplex = closer;
        nearest = point;
    }
    const double hulls = std::sqrt(Dot(nearest, nearest));
    const Precise away = nearest * (1 / hulls);
    Precise onOther = away * other.radius;
    for (int i = 0; i < simplex.count; ++i)
        onOther = onOther + simplex.corners[std::size_t(i)].onOther * simplex.corners[std::size_t(i)].share;
    // Hulls 5 apart with radii 1 and 2 leave a gap of 2. If only the rounded parts overlap, the
    // distance is 0 but away is still set.
    return {float(std::max(hulls - shape.radius - other.radius, 0.0)), away.Rounded(), onOther.Rounded()};
}

bool FindContact(const Shape& shape, Vec3 direction, float distance, const Shape& other, Contact& contact) {
    Shape moved = shape;
    float way = 0;
    for (int round = 0; round < 100; ++round) {
        const Gap gap = FindGap(moved, other);
        const bool isInside = gap.away == Vec3();
        // This is how much of each unit of way closes the gap, for a direction of length 1. A gap
        // of 2 with closing 0.5 allows a step of 4. Overlapping hulls have no away, so 1 is taken
        // and the contact follows at once.
        const float closing = isInside ? 1 : -Dot(gap.away, direction);
        if (closing <= 1e-6f) return false;  // a plane keeps them apart for good
        // Tested after closing, so a body that touches but moves away is let go. Steps shrink near
        // a slanting surface, so a tiny gap has to count as contact.
        if (gap.distance < 0.0001f) {
            contact = {way, isInside ? moved.points[0] : gap.onOther, isInside ? -direction : gap.away};
            return true;
        }
        way += gap.distance / closing;
        if (way > distance) return false;
        // Moves from the starting points each time, so rounding errors of the steps do not pile
        // up.
        for (std::size_t i = 0; i < std::size_t(shape.count); ++i) moved.points[i] = shape.points[i] + direction * way;
    }
    return false;
}

}
