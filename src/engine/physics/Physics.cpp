/*
 * Answers questions about rays, moving bodies and overlaps by walking the list from
 * Colliders::Now(), leaving out what IsAsked refuses, and choosing the work by the kind held in
 * each entry's variant. Rays are solved directly for boxes and balls and handed to the
 * TriangleTree for meshes. Capsules, sweeps and overlaps turn the colliders into world Shapes and
 * rest on FindGap and FindContact. The Cast helpers leave the collider of a hit empty, and CastRay
 * and CastRayThrough fill it in. No results are kept here between questions.
 */
#include "engine/physics/Physics.h"

#include "engine/core/Describe.h"
#include "engine/physics/Colliders.h"

#include <algorithm>
#include <cmath>

namespace engine {

DESCRIBE(Collider, Component) { FIELDS(isTrigger); }
DESCRIBE(BoxCollider, Collider) { FIELDS(centre, size); }
DESCRIBE(SphereCollider, Collider) { FIELDS(centre, radius); }
DESCRIBE(CapsuleCollider, Collider) { FIELDS(centre, radius, height, axis); }
DESCRIBE(MeshCollider, Collider) { FIELDS(mesh); }

void Collider::TreeChanged() { global<Colliders>().Note(*this); }

namespace {

using Known = Colliders::Known;
using Place = Colliders::Place;

// Multiplies by the transpose of toLocal, because a normal turned like a direction would lean
// wrongly under uneven scale. With x stretched by 2, toLocal halves x, so (1, 1, 0) becomes (0.5,
// 1, 0) before normalizing, still at right angles to the stretched edge (2, -1, 0).
Vec3 NormalToWorld(const Matrix& toLocal, Vec3 normal) {
    const float* m = toLocal.m;
    return Normalized(
        {Dot({m[0], m[1], m[2]}, normal), Dot({m[4], m[5], m[6]}, normal), Dot({m[8], m[9], m[10]}, normal)});
}

// Each corner goes through the matrix by itself, so turns and uneven scales need no special case.
// The matrix may lead either way: ForEachNear uses this with toLocal to bring a world box into a
// mesh's axes.
Shape MakeBox(Vec3 centre, Vec3 half, const Matrix& toWorld) {
    Shape shape;
    for (const float x : {-half.x, half.x})
        for (const float y : {-half.y, half.y})
            for (const float z : {-half.z, half.z})
                shape.points[std::size_t(shape.count++)] = toWorld.Point(centre + Vec3{x, y, z});
    return shape;
}

Shape MakeShape(const BoxCollider& box, const Place& place) {
    return MakeBox(box.centre, box.size * 0.5f, place.toWorld);
}

Shape MakeShape(const SphereCollider& sphere, const Place& place) {
    return {{place.toWorld.Point(sphere.centre)}, 1, sphere.radius * place.largestScale};
}

Shape MakeShape(const CapsuleCollider& capsule, const Place& place) {
    const auto scaleOf = [&](int axis) {
        const float* m = place.toWorld.m + axis * 4;
        return Length({m[0], m[1], m[2]});
    };
    // The axis picks a column of the matrix, so a value outside 0 to 2 would read the wrong
    // numbers or run past its end.
    const int axis = std::clamp(capsule.axis, 0, 2);
    // The ends stay round under uneven scale, so the radius takes the larger of the two scales
    // across.
    const float along = scaleOf(axis), across = std::max(scaleOf((axis + 1) % 3), scaleOf((axis + 2) % 3));
    const float radius = capsule.radius * across;
    // Half the line between the two end centres, in local units, since toWorld stretches it
    // afterwards; that is why the world radius is divided by the scale along. Height 2 and radius
    // 0.5, scaled by 2 along and 1 across, give 1 - 0.25 = 0.75, in the world 1.5, and with the
    // radius 2, half of the height of 4. A capsule shorter than its two radii gets 0 and becomes a
    // ball.
    const float half = along > 0 ? std::max(capsule.height * 0.5f - radius / along, 0.0f) : 0;
    const Vec3 end = axis == 0 ? Vec3{half, 0, 0} : axis == 1 ? Vec3{0, half, 0} : Vec3{0, 0, half};
    return {{place.toWorld.Point(capsule.centre - end), place.toWorld.Point(capsule.centre + end)}, 2, radius};
}

Shape MakeTriangle(const TriangleTree& mesh, int triangle, const Matrix& toWorld) {
    const auto corners = mesh.Corners(triangle);
    return {{toWorld.Point(corners[0]), toWorld.Point(corners[1]), toWorld.Point(corners[2])}, 3, 0};
}

// For each triangle of a mesh that may touch the shape somewhere on its way.
template<class Use> void ForEachNear(const Shape& shape, Vec3 way, const MeshCollider& collider, const Place& place,
                                     Use use) {
    if (!collider.mesh) return;
    // The world box is grown to hold the shape at both ends of its way, and so everywhere between,
    // as the way is straight.
    Box box = shape.Bounds();
    const Box end{box.low + way, box.high + way};
    box.Include(end.low);
    box.Include(end.high);
    // Starts from a corner that belongs to the box, so that the mesh's origin isn't included by
    // accident.
    Box local{place.toLocal.Point(box.low), place.toLocal.Point(box.low)};
    for (const Vec3 corner : MakeBox(box.Centre(), box.Size() * 0.5f, place.toLocal).points) local.Include(corner);
    // The tree is asked with a point and a distance, so the box is wrapped in a ball of half its
    // diagonal. This offers triangles that the shape does not touch, and callers must still test
    // each one.
    const float reach = Length(local.Size()) * 0.5f;
    collider.mesh->ForEachNear(local.Centre(), reach, [&](int triangle) {
        use(triangle, MakeTriangle(*collider.mesh, triangle, place.toWorld));
    });
}

// Boxes that only share a face count as overlapping, in keeping with the tests for a gap of 0 that
// follow it.
bool Overlaps(const Box& a, const Box& b) {
    return a.low.x <= b.high.x && b.low.x <= a.high.x && a.low.y <= b.high.y && b.low.y <= a.high.y &&
           a.low.z <= b.high.z && b.low.z <= a.high.z;
}

// Half the way across each kind around its middle, in its object's axes. For a quick look whether a ray comes near.
Vec3 MiddleOf(const MeshCollider& collider) { return collider.mesh ? collider.mesh->bounds.Centre() : Vec3(); }
template<class T> Vec3 MiddleOf(const T& collider) { return collider.centre; }
float ReachOf(const BoxCollider& box) { return Length(box.size) * 0.5f; }
float ReachOf(const SphereCollider& sphere) { return sphere.radius; }
// More than half the height is needed when the capsule is shorter than its two radii and turns
// into a ball. Height 0.2 and radius 0.5 give 0.6, which still covers the ball.
float ReachOf(const CapsuleCollider& capsule) { return capsule.height * 0.5f + capsule.radius; }
float ReachOf(const MeshCollider& collider) { return collider.mesh ? Length(collider.mesh->bounds.Size()) * 0.5f : 0; }

bool PassesNear(const Ray& ray, const Known& known, const Place& place) {
    return std::visit(
        [&](const auto* collider) {
            const Vec3 to = place.toWorld.Point(MiddleOf(*collider)) - ray.origin;
            const float reach = ReachOf(*collider) * place.largestScale * 1.001f;
            // With a direction of length 1, the cross product is as long as the middle is far from
            // the ray's line. Things behind the origin or beyond the distance pass too; Cast sorts
            // those out. The small extra in the reach keeps rounding from dropping a ray that
            // grazes.
            const Vec3 aside = Cross(to, ray.direction);
            return Dot(aside, aside) <= reach * reach;
        },
        known.kind);
}

// A ray against each kind. Its hit has no collider yet.
std::optional<Hit> Cast(const Ray& ray, float distance, const BoxCollider& box, const Place& place) {
    // The local way is not brought back to length 1, so the numbers found along it are still
    // distances on the world ray and fit ray.At.
    const Vec3 from = place.toLocal.Point(ray.origin) - box.centre, way = place.toLocal.Direction(ray.direction);
    const Vec3 half = box.size * 0.5f;
    const float starts[] = {from.x, from.y, from.z}, ways[] = {way.x, way.y, way.z},
                halves[] = {half.x, half.y, half.z};
    // The ray is inside the box between the last near face it crosses and the first far one. From
    // x = -3 along +x at a half size of 1, it enters at 2 and leaves at 4. Beginning inside puts
    // the near faces behind the origin, so enters stays below 0 and there is no hit.
    float enters = -1, leaves = distance;
    int side = 0;
    for (int axis = 0; axis < 3; ++axis) {
        // A ray along the slab crosses neither face and would divide by zero; it misses if it
        // starts outside the slab, and otherwise this axis sets no limit.
        if (ways[axis] == 0) {
            if (std::abs(starts[axis]) > halves[axis]) return {};
            continue;
        }
        const float near = (-std::copysign(halves[axis], ways[axis]) - starts[axis]) / ways[axis];
        const float far = (std::copysign(halves[axis], ways[axis]) - starts[axis]) / ways[axis];
        if (near > enters) enters = near, side = axis;
        leaves = std::min(leaves, far);
    }
    if (enters < 0 || enters > leaves) return {};
    float normal[3] = {};
    // The face entered last is the one hit, and its normal points against the way on that axis.
    normal[side] = ways[side] > 0 ? -1 : 1;
    return Hit{ray.At(enters), NormalToWorld(place.toLocal, {normal[0], normal[1], normal[2]}), enters, nullptr, -1};
}

// Of a ball around a point; none when the ray begins inside.
std::optional<float> CastAtBall(const Ray& ray, Vec3 centre, double radius) {
    const Vec3 from = ray.origin - centre;
    // Solves the quadratic for a direction of length 1. From 5 before the centre with radius 1,
    // along is -5, outside 24 and root 1, so the way is 5 - 1 = 4. A negative outside means the
    // ray begins within, a positive along that it heads away, and a negative root that its line
    // misses.
    const double along = Dot(from, ray.direction), outside = double(Dot(from, from)) - radius * radius;
    const double root = along * along - outside;
    if (outside < 0 || along > 0 || root < 0) return {};
    return float(-along - std::sqrt(root));
}

std::optional<Hit> CastAtRound(const Ray& ray, float distance, const Shape& shape) {
    Contact contact;
    const Shape point{{ray.origin}, 1, 0};
    // One point is a ball and has an exact answer; a capsule has two points, even when they
    // coincide, and takes the stepwise search.
    if (shape.count == 1) {
        const auto way = CastAtBall(ray, shape.points[0], shape.radius);
        if (!way || *way > distance) return {};
        const Vec3 at = ray.At(*way);
        return Hit{at, Normalized(at - shape.points[0]), *way, nullptr, -1};
    }
    // FindContact would report a ray that begins inside as a contact at once, so the gap is
    // checked first to give no hit there.
    if (FindGap(point, shape).distance <= 0 || !FindContact(point, ray.direction, distance, shape, contact)) return {};
    return Hit{contact.point, contact.normal, contact.distance, nullptr, -1};
}

std::optional<Hit> Cast(const Ray& ray, float distance, const SphereCollider& sphere, const Place& place) {
    return CastAtRound(ray, distance, MakeShape(sphere, place));
}
std::optional<Hit> Cast(const Ray& ray, float distance, const CapsuleCollider& capsule, const Place& place) {
    return CastAtRound(ray, distance, MakeShape(capsule, place));
}

// The tree measured in lengths of the local direction, which are distances on the world ray, so
// found.distance is used as it is. Its normal may have any length, and NormalToWorld evens that
// out.
Hit MeshHit(const Ray& ray, const TriangleTree::Hit& found, const Place& place) {
    return {ray.At(found.distance), NormalToWorld(place.toLocal, found.normal), found.distance, nullptr,
            found.triangle};
}

std::optional<Hit> Cast(const Ray& ray, float distance, const MeshCollider& collider, const Place& place) {
    if (!collider.mesh) return {};
    const auto found =
        collider.mesh->FindFirst(place.toLocal.Point(ray.origin), place.toLocal.Direction(ray.direction), distance);
    return found ? std::optional(MeshHit(ray, *found, place)) : std::nullopt;
}

bool IsCloser(const Hit& a, const Hit& b) { return a.distance < b.distance; }

std::optional<Hit> CastShape(const Shape& shape, Vec3 direction, float distance, int mask, Triggers triggers) {
    Colliders& colliders = global<Colliders>();
    std::optional<Hit> first;
    // The best distance so far becomes the limit of the next search, so a later contact replaces
    // the first only if it is as near or nearer. The unmoved shape is used, which keeps distances
    // counted from the start of the sweep.
    const auto meet = [&](const Known& known, const Shape& other, int triangle) {
        Contact contact;
        if (FindContact(shape, direction, first ? first->distance : distance, other, contact))
            first = Hit{contact.point, contact.normal, contact.distance, known.collider, triangle};
    };
    for (const Known& known : colliders.Now()) {
        if (!known.IsAsked(mask, triggers)) continue;
        const Place& place = colliders.PlaceOf(known);
        std::visit(
            [&]<class T>(const T* collider) {
                if constexpr (std::is_same_v<T, MeshCollider>) {
                    // In pieces, so that only the triangles along the way are looked at.
                    const float size = Length(shape.Bounds().Size()), piece = 4 * size + 1;
                    const Vec3 middle = place.toWorld.Point(MiddleOf(*collider));
                    // Beyond this way the shape has passed the whole mesh, whatever the direction.
                    // It bounds the number of pieces when the asked distance is huge.
                    const float farthest =
                        Length(middle - shape.points[0]) + ReachOf(*collider) * place.largestScale + size;
                    // The limit is worked out anew for each piece, so a hit that lies before the
                    // next piece ends the search.
                    for (float way = 0; way < std::min(first ? first->distance : distance, farthest); way += piece) {
                        Shape there = shape;
                        for (Vec3& point : there.points) point += direction * way;
                        ForEachNear(there, direction * std::min(piece, distance - way), *collider, place,
                                    [&](int triangle, const Shape& corners) { meet(known, corners, triangle); });
                    }
                } else {
                    meet(known, MakeShape(*collider, place), -1);
                }
            },
            known.kind);
    }
    return first;
}

// The colliders come in the order of Now(), not by nearness, and the list is empty when nothing
// touches.
std::vector<Ref<Collider>> FindTouching(const Shape& shape, int mask, Triggers triggers) {
    Colliders& colliders = global<Colliders>();
    std::vector<Ref<Collider>> found;
    for (const Known& known : colliders.Now())
        if (known.IsAsked(mask, triggers) && Touches(shape, known, colliders.PlaceOf(known)))
            found.emplace_back(known.collider);
    return found;
}

}

// A mesh is tested triangle by triangle, so a shape that floats inside a closed mesh without
// reaching its surface does not touch it.
bool Touches(const Shape& shape, const Known& known, const Place& place) {
    return std::visit(
        [&]<class T>(const T* collider) {
            if constexpr (std::is_same_v<T, MeshCollider>) {
                bool touches = false;
                ForEachNear(shape, {}, *collider, place, [&](int, const Shape& triangle) {
                    // The walk over the triangles can't be stopped from here, so after the first
                    // touch the costly gap is skipped instead.
                    touches = touches || FindGap(shape, triangle).distance <= 0;
                });
                return touches;
            } else {
                const Shape other = MakeShape(*collider, place);
                // Comparing boxes is cheap and spares most distant pairs the search in FindGap.
                return Overlaps(shape.Bounds(), other.Bounds()) && FindGap(shape, other).distance <= 0;
            }
        },
        known.kind);
}

// The first collider has to become a Shape, which a mesh can't, so a mesh in first place is
// swapped with the other. Two meshes do not touch by this rule, and the check for that also keeps
// the swap from repeating forever.
bool Touches(const Known& a, const Place& placeOfA, const Known& b, const Place& placeOfB) {
    return std::visit(
        [&]<class T>(const T* collider) {
            if constexpr (!std::is_same_v<T, MeshCollider>) return Touches(MakeShape(*collider, placeOfA), b, placeOfB);
            else return !std::holds_alternative<const MeshCollider*>(b.kind) && Touches(b, placeOfB, a, placeOfA);
        },
        a.kind);
}

std::optional<Hit> CastRay(const Ray& ray, float distance, int mask, Triggers triggers) {
    Colliders& colliders = global<Colliders>();
    std::optional<Hit> first;
    for (const Known& known : colliders.Now()) {
        if (!known.IsAsked(mask, triggers)) continue;
        const Place& place = colliders.PlaceOf(known);
        if (!PassesNear(ray, known, place)) continue;
        auto hit = std::visit([&](const auto* collider) { return Cast(ray, distance, *collider, place); }, known.kind);
        // At equal distances the collider found earlier stays.
        if (!hit || (first && hit->distance >= first->distance)) continue;
        first = hit;
        first->collider = known.collider;
        // Shortening the ray lets the following colliders reject anything farther by themselves.
        distance = hit->distance;
    }
    return first;
}

std::vector<Hit> CastRayThrough(const Ray& ray, float distance, int mask, Triggers triggers) {
    Colliders& colliders = global<Colliders>();
    std::vector<Hit> all;
    for (const Known& known : colliders.Now()) {
        if (!known.IsAsked(mask, triggers)) continue;
        const Place& place = colliders.PlaceOf(known);
        if (!PassesNear(ray, known, place)) continue;
        // A mesh may add several hits and the other kinds one at most; this marks where the new
        // ones begin, so that just they get this collider.
        const std::size_t before = all.size();
        if (const auto* mesh = std::get_if<const MeshCollider*>(&known.kind)) {
            if (!(*mesh)->mesh) continue;
            const Vec3 from = place.toLocal.Point(ray.origin), way = place.toLocal.Direction(ray.direction);
            for (const auto& found : (*mesh)->mesh->FindAll(from, way, distance))
                all.push_back(MeshHit(ray, found, place));
        } else if (auto hit = std::visit([&](const auto* collider) { return Cast(ray, distance, *collider, place); },
                                         known.kind)) {
            all.push_back(*hit);
        }
        for (std::size_t i = before; i < all.size(); ++i) all[i].collider = known.collider;
    }
    // Hits of one mesh come sorted already, but those of different colliders are still mixed.
    std::sort(all.begin(), all.end(), IsCloser);
    return all;
}

std::optional<Hit> CastSphere(const Ray& ray, float radius, float distance, int mask, Triggers triggers) {
    return CastShape({{ray.origin}, 1, radius}, ray.direction, distance, mask, triggers);
}
// Here the size is given as half, unlike the full size of a BoxCollider, which MakeShape halves.
// The corners are built around the ray's origin, so the sweep starts there.
std::optional<Hit> CastBox(const Ray& ray, Vec3 halfSize, Quat turn, float distance, int mask, Triggers triggers) {
    return CastShape(MakeBox({}, halfSize, Matrix::Placed(ray.origin, turn, {1, 1, 1})), ray.direction, distance, mask,
                     triggers);
}

std::vector<Ref<Collider>> FindInSphere(Vec3 centre, float radius, int mask, Triggers triggers) {
    return FindTouching({{centre}, 1, radius}, mask, triggers);
}
std::vector<Ref<Collider>> FindInBox(Vec3 centre, Vec3 halfSize, Quat turn, int mask, Triggers triggers) {
    return FindTouching(MakeBox({}, halfSize, Matrix::Placed(centre, turn, {1, 1, 1})), mask, triggers);
}

}
