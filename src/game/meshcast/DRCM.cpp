/*
 * Finds where rays and moving spheres meet the triangles of one mesh in its present pose, and
 * whether spheres or boxes overlap it. A cast is prepared first: cheap refusals, the box around
 * the mesh, then a Cast that holds pose and query. The search works on that Cast alone, and
 * ToHitInfo turns its result into a hit. Direct calls do this in one go; the split ones keep the
 * Cast in underWay and have to run as PreProcess, cast, PostProcess, so that only the middle step
 * leaves the calling thread.
 */
#include "game/meshcast/DRCM.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Renderer.h"
#include "game/meshcast/DRCS.h"
#include "game/meshcast/IHittable.h"
#include "game/meshcast/TriangleTests.h"

#include <algorithm>

namespace game {

DESCRIBE(DRCHitInfo) {
    FIELDS(hitPoint, hitNormal, hitDistance, barycentricCoordinate, textureCoordinates, triangleIndex, drcTag,
           hitObjectType);
}
DESCRIBE(DRCM, Component) {
    FIELDS(excludeFromSystem, aabbIntersectionTest, useLODMesh, LODMesh, renderComponent, rootTransform, DRCGroupID,
           hitboxType);
}

void DRCM::Created() {
    if (!renderComponent) renderComponent = Owner().Get<Renderer>();
    // The search for the body starts from a given rootTransform, so it comes before the next line
    // fills in a default. With neither a root nor a body above, the object is its own root.
    hittable = (rootTransform ? *rootTransform : Owner()).GetAbove<IHittable>();
    if (!rootTransform) rootTransform = hittable ? hittable->GetObject() : Owner();
}

void DRCM::Started() {
    const Mesh* mesh = FindMesh();
    // The searches count triangles by tags and read three indices for each, so a mesh is entered
    // only when both agree: 300 indices need 100 tags.
    if (!mesh) global<Log>().Fault(FullName() + " can't be hit: it has no mesh");
    else if (mesh->tags.size() != mesh->indices.size() / 3)
        global<Log>().Fault(FullName() + " can't be hit: not every triangle of '" + mesh->name + "' has a tag");
    else DRCS::Add(*this);
}

void DRCM::Destroyed() { DRCS::Remove(*this); }

bool DRCM::IsActiveInScene() const {
    return Owner().IsActiveInScene() && rootTransform && rootTransform->IsActiveInScene();
}

namespace {

// On which sides of the ray each point lies, one bit each. What is so near that rounding could move it across has
// neither bit of that axis. A triangle whose corners share a side is passed by.
std::vector<unsigned char> FindSides(const std::vector<Vec3>& points, const DRCRay& ray) {
    constexpr float near = 0.002f;
    const Quat view = Quat::Looking(Normalized(ray.P1));
    const Vec3 right = view * Vec3{1, 0, 0}, up = view * Vec3{0, 1, 0};
    std::vector<unsigned char> sides(points.size());
    for (std::size_t i = 0; i < points.size(); ++i) {
        const float x = Dot(points[i] - ray.P0, right), y = Dot(points[i] - ray.P0, up);
        // Offsets of 0.5, 0.3 and 0.1 in x all set the bit of value 2, a shared side. Were the
        // last 0.001, it would set neither x bit, and x could no longer rule the triangle out.
        sides[i] = static_cast<unsigned char>((x < -near) | (x > near) << 1 | (y < -near) << 2 | (y > near) << 3);
    }
    return sides;
}

}

std::array<unsigned, 3> DRCM::Shape::CornersOf(std::size_t triangle) const {
    const unsigned* at = &mesh.indices[3 * triangle];
    // Mirroring turns triangles inside out; swapping the last two corners turns their fronts
    // outward again. Stored 7, 8, 9 becomes 7, 9, 8.
    return {at[0], at[isMirrored ? 2 : 1], at[isMirrored ? 1 : 2]};
}

std::array<Vec3, 3> DRCM::Shape::Triangle(std::size_t triangle) const {
    const std::array<unsigned, 3> at = CornersOf(triangle);
    return {positions[at[0]], positions[at[1]], positions[at[2]]};
}

// Dereferences the mesh without a test, so callers ask FindMesh first.
DRCM::Shape DRCM::CurrentShape() { return {*FindMesh(), CurrentPositions(), renderComponent->IsMirrored()}; }

std::shared_ptr<DRCM::Cast> DRCM::PrepareRay(const DRCRay& ray, float distance) {
    if (excludeFromSystem || !FindMesh()) return {};
    if (aabbIntersectionTest) {
        // Refusing by the box spares the pose and the search. A box that begins at 12 is out of
        // reach for a distance of 10; one that begins at 9 is searched whole.
        const std::optional<float> way = FindWayTo(renderComponent->WorldBounds(), ray);
        if (!way || *way > distance) return {};
    }
    return std::make_shared<Cast>(Cast{.shape = CurrentShape(), .ray = ray});
}

// All fronts that the ray passes, in the order of the triangles.
std::vector<DRCM::Found> DRCM::FindHits(const Cast& cast) {
    const Shape& shape = cast.shape;
    const std::vector<unsigned char>& tags = shape.mesh.tags;
    const std::vector<unsigned char> sides = FindSides(shape.positions, cast.ray);
    std::vector<Found> all;
    for (std::size_t i = 0; i < tags.size(); ++i) {
        const unsigned* at = &shape.mesh.indices[3 * i];
        if ((sides[at[0]] & sides[at[1]] & sides[at[2]]) || tags[i] == DRCS::SKIPPED_TAG) continue;
        const Vec3 a = shape.positions[at[0]], b = shape.positions[at[1]], c = shape.positions[at[2]];
        const std::optional<Meeting> met =
            shape.isMirrored ? MeetFront(cast.ray, a, c, b) : MeetFront(cast.ray, a, b, c);
        if (!met) continue;

        // The shares follow the stored order a, b, c even in a mirrored mesh, since the texture
        // places below and DRCMesh::GetPointOnSkinnedMesh weigh the corners in that order.
        Found found{int(i), tags[i], met->point, met->normal, met->distance, Barycentric(a, b, c, met->point), {}};
        if (const std::vector<Vec2>& places = shape.mesh.places; !places.empty())
            found.place =
                places[at[0]] * found.shares.x + places[at[1]] * found.shares.y + places[at[2]] * found.shares.z;
        all.push_back(found);
    }
    return all;
}

DRCHitInfo DRCM::ToHitInfo(const Found& found) {
    return {.hitObject = rootTransform,
            .hitPoint = found.point,
            .hitNormal = found.normal,
            .hitDistance = found.distance,
            .barycentricCoordinate = found.shares,
            .textureCoordinates = GetObjectType() == ObjectType::RigidMesh ? found.place : Vec2(),
            .triangleIndex = found.triangle,
            .drcTag = DRCS::GetTag(found.tag),
            .hitObjectType = GetObjectType(),
            .drcmObject = this};
}

std::optional<DRCM::Found> DRCM::FindNearest(const Cast& cast) {
    const std::vector<Found> all = FindHits(cast);
    if (all.empty()) return {};
    return *std::ranges::min_element(all, {}, &Found::distance);
}

std::optional<DRCHitInfo> DRCM::RayCast(const DRCRay& ray, float distance) {
    const std::shared_ptr<Cast> prepared = PrepareRay(ray, distance);
    const std::optional<Found> nearest = prepared ? FindNearest(*prepared) : std::nullopt;
    return nearest ? std::optional(ToHitInfo(*nearest)) : std::nullopt;
}

bool DRCM::RayCastMultiHit(const DRCRay& ray, float distance, Dictionary<int, DRCHitInfo>& hitInfos) {
    const std::shared_ptr<Cast> prepared = PrepareRay(ray, distance);
    if (!prepared) return false;
    for (const Found& found : FindHits(*prepared)) {
        // Entries may come from earlier calls with other meshes, so the nearest is kept over all
        // of them. Tag 2 at 5.0 gives way to tag 2 at 4.2; a head hit at 4.0 stays though one at
        // 3.8 follows.
        const DRCHitInfo* known = std::as_const(hitInfos).Find(found.tag);
        if (!known || (found.tag != DRCS::HEAD_TAG && found.distance < known->hitDistance))
            hitInfos[found.tag] = ToHitInfo(found);
        // Stops after the first front even if it was not entered because a nearer hit with its tag
        // was known.
        if (GetObjectType() == ObjectType::RigidMesh) break;
    }
    return hitInfos.Count() > 0;
}

std::shared_ptr<DRCM::Cast> DRCM::PrepareSphere(float radius, Vec3 from, Vec3 to) {
    if (excludeFromSystem || !IsEnabled() || !FindMesh()) return {};
    if (aabbIntersectionTest) {
        const Box box = renderComponent->WorldBounds();
        const Vec3 reach{radius, radius, radius}, way = to - from;
        // The sphere is treated as its centre, and the box grows by the radius instead. With
        // radius 0.5 a box from 0 to 1 spans -0.5 to 1.5, so a centre that goes from -3 to -1 is
        // 2.5 away but travels 2: no contact.
        const std::optional<float> start = FindWayTo({box.low - reach, box.high + reach}, {from, Normalized(way)});
        if (!start || *start > Length(way)) return {};
    }
    return std::make_shared<Cast>(Cast{.shape = CurrentShape(), .radius = radius, .from = from, .to = to});
}

std::optional<DRCM::Found> DRCM::FindContact(const Cast& cast) {
    std::optional<Found> nearest;
    const Shape& shape = cast.shape;
    for (std::size_t i = 0; i < shape.mesh.tags.size(); ++i) {
        if (shape.mesh.tags[i] == DRCS::SKIPPED_TAG) continue;
        const std::array<Vec3, 3> at = shape.Triangle(i);
        const std::optional<Meeting> met = MeetSphere(cast.radius, cast.from, cast.to, at[0], at[1], at[2]);
        if (!met || (nearest && met->distance >= nearest->distance)) continue;
        // Shares and texture place keep their defaults, so a sphere's hit has no barycentric
        // coordinate to find the spot again.
        nearest = Found{int(i), shape.mesh.tags[i], met->point, met->normal, met->distance, {}, {}};
    }
    return nearest;
}

std::optional<DRCHitInfo> DRCM::SphereCast(float radius, Vec3 oldPosition, Vec3 currentPosition) {
    const std::shared_ptr<Cast> prepared = PrepareSphere(radius, oldPosition, currentPosition);
    const std::optional<Found> contact = prepared ? FindContact(*prepared) : std::nullopt;
    return contact ? std::optional(ToHitInfo(*contact)) : std::nullopt;
}

// Replaces what an earlier cast left. Without a Cast the next two steps do nothing and report no
// hit.
void DRCM::PreProcessRCMT(const DRCRay& ray, float distance) {
    underWay = IsEnabled() ? PrepareRay(ray, distance) : nullptr;
}
void DRCM::PreProcessSCMT(float radius, Vec3 oldPosition, Vec3 currentPosition) {
    underWay = PrepareSphere(radius, oldPosition, currentPosition);
}
void DRCM::RayCastRCMT() {
    if (underWay) underWay->nearest = FindNearest(*underWay);
}
void DRCM::SphereCastMT() {
    if (underWay) underWay->nearest = FindContact(*underWay);
}
std::optional<DRCHitInfo> DRCM::PostProcess() {
    // Takes the Cast out, so a second call without a new preparation finds no hit.
    const std::shared_ptr<Cast> done = std::exchange(underWay, nullptr);
    return done && done->nearest ? std::optional(ToHitInfo(*done->nearest)) : std::nullopt;
}

std::shared_ptr<Mesh> DRCM::GetTrianglesFromTag(int tagID) {
    const auto found = std::make_shared<Mesh>();
    if (!FindMesh()) return found;
    const Shape shape = CurrentShape();
    for (std::size_t i = 0; i < shape.mesh.tags.size(); ++i) {
        if (shape.mesh.tags[i] != tagID) continue;
        const std::array<Vec3, 3> at = shape.Triangle(i);
        // Each triangle gets corners of its own, so that all three can carry its flat normal.
        const Vec3 normal = Normalized(Cross(at[1] - at[0], at[2] - at[0]));
        for (std::size_t corner = 0; corner < 3; ++corner) {
            // Read before the position is added, so the size is the index of the corner to come:
            // 0, 1, 2, then 3 for the next triangle.
            found->indices.push_back(unsigned(found->positions.size()));
            found->positions.push_back(at[corner]);
            found->normals.push_back(normal);
            if (!shape.mesh.places.empty()) found->places.push_back(shape.mesh.places[shape.CornersOf(i)[corner]]);
        }
    }
    return found;
}

// Asks triangles of every tag, the skipped one too, and stops at the first that fits.
template<class Condition> bool DRCM::HasTriangle(Condition condition) {
    const Shape shape = CurrentShape();
    for (std::size_t i = 0; i < shape.mesh.tags.size(); ++i)
        if (const std::array<Vec3, 3> at = shape.Triangle(i); condition(at[0], at[1], at[2])) return true;
    return false;
}

bool DRCM::OverlapSphere(Vec3 center, float radius, bool testTriangleMesh) {
    if (!FindMesh()) return false;
    const Box box = renderComponent->WorldBounds();
    // Clamping gives the point of the box nearest to the centre; a centre inside is its own
    // nearest point, at distance 0. From x = 3 a box that ends at 1 is 2 away, so a radius of 1.5
    // misses it.
    const Vec3 nearest{std::clamp(center.x, box.low.x, box.high.x), std::clamp(center.y, box.low.y, box.high.y),
                       std::clamp(center.z, box.low.z, box.high.z)};
    if (Distance(nearest, center) > radius) return false;
    return !testTriangleMesh || HasTriangle([&](Vec3 a, Vec3 b, Vec3 c) {
        return Distance(ClosestPointToTriangle(center, a, b, c), center) <= radius;
    });
}

bool DRCM::OverlapBox(const OBB& box, bool testTriangleMesh) {
    if (!FindMesh()) return false;
    const Box around = renderComponent->WorldBounds();
    if (!OverlapOBBOBB(box, {.c = around.Centre(), .e = around.Size() * 0.5f})) return false;
    return !testTriangleMesh || HasTriangle([&](Vec3 a, Vec3 b, Vec3 c) { return OverlapOBBTriangle(box, a, b, c); });
}

}
