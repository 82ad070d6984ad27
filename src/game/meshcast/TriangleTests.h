// How rays meet triangles and boxes. The corners of a triangle stand clockwise for who looks at its front.
#pragma once

#include "game/meshcast/DRCRay.h"

namespace game {

struct Meeting {
    Vec3 point, normal;
    float distance = 0;
};

// Only from the front: a ray that begins on the triangle, or behind it, does not meet it. Edges and corners count.
std::optional<Meeting> MeetFront(const DRCRay& ray, Vec3 p0, Vec3 p1, Vec3 p2);

// How far it is to the box; 0 for a ray that begins in it.
std::optional<float> FindWayTo(const Box& box, const DRCRay& ray);

Vec3 Barycentric(Vec3 a, Vec3 b, Vec3 c, Vec3 point);  // the shares of the corners, 1 in all

}
