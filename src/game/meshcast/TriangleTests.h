// How rays, spheres and boxes meet triangles. The corners of a triangle stand clockwise for who looks at its front.
#pragma once

#include "game/meshcast/DRCRay.h"

#include <array>

namespace game {

struct OBB {                                                   // a turned box
    Vec3 c;                                                    // its centre
    std::array<Vec3, 3> d{{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}};  // its axes, of length 1
    Vec3 e;                                                    // half its size along them
};

struct Meeting {
    Vec3 point, normal;
    float distance = 0;
};

// Only from the front: a ray that begins on the triangle, or behind it, does not meet it. Edges and corners count.
std::optional<Meeting> MeetFront(const DRCRay& ray, Vec3 p0, Vec3 p1, Vec3 p2);

// The distance to the box; 0 for a ray that begins in it.
std::optional<float> FindWayTo(const Box& box, const DRCRay& ray);

// Where a moving sphere meets the front of a triangle. A triangle that it touches at its start is met at distance 0.
std::optional<Meeting> MeetSphere(float radius, Vec3 from, Vec3 to, Vec3 p0, Vec3 p1, Vec3 p2);

Vec3 ClosestPointToTriangle(Vec3 point, Vec3 p0, Vec3 p1, Vec3 p2);
bool OverlapOBBOBB(const OBB& a, const OBB& b);  // touching counts
bool OverlapOBBTriangle(const OBB& box, Vec3 p0, Vec3 p1, Vec3 p2);

Vec3 Barycentric(Vec3 a, Vec3 b, Vec3 c, Vec3 point);  // the shares of the corners, 1 in all

}
