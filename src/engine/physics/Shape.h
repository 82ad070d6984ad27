// A convex body in the world: the hull of a few points, and all that lies within a radius of it. Boxes, spheres,
// capsules and triangles are such bodies; one distance answers all questions about two of them.
#pragma once

#include "engine/core/Maths.h"

#include <array>

namespace engine {

struct Shape {
    std::array<Vec3, 8> points;
    int count = 0;
    float radius = 0;

    Box Bounds() const;
};

struct Gap {
    float distance = 0;  // between the surfaces; 0 when they touch or overlap
    Vec3 away;           // from the other towards this one, of length 1; none when their hulls overlap
    Vec3 onOther;        // the nearest point of the other's surface
};
Gap FindGap(const Shape& shape, const Shape& other);

// How far the shape can go along the direction, up to a distance, before it touches the other.
struct Contact {
    float distance = 0;
    Vec3 point, normal;
};
bool FindContact(const Shape& shape, Vec3 direction, float distance, const Shape& other, Contact& contact);

}
