/*
 * Puts marks into the world as new objects with a mesh renderer that casts no shadow. Both kinds
 * of mark go through Show, which gives the mesh a part to be drawn with and makes the object; the
 * callers then set its place, size or colour. Spheres share one mesh and differ by their object's
 * scale, while a snapshot shows the triangles it is handed.
 */
#include "game/samples/DRCD.h"

#include "engine/core/Random.h"
#include "engine/draw/Renderer.h"

#include <cmath>
#include <numbers>

namespace game {

namespace {

// Of the diameter 1, by rings from the top to the bottom.
std::shared_ptr<Mesh> MakeSphere() {
    constexpr unsigned rings = 8, sides = 12;
    const auto sphere = std::make_shared<Mesh>();
    // Both ends are included, so there are 9 rows of 13 vertices: the last vertex of a row lies
    // where the first does.
    for (unsigned ring = 0; ring <= rings; ++ring)
        for (unsigned side = 0; side <= sides; ++side) {
            const float down = std::numbers::pi_v<float> * float(ring) / rings;
            const float around = 2 * std::numbers::pi_v<float> * float(side) / sides;
            const Vec3 out{std::sin(down) * std::cos(around), std::cos(down), std::sin(down) * std::sin(around)};
            sphere->positions.push_back(out * 0.5f);
            sphere->normals.push_back(out);
        }
    for (unsigned ring = 0; ring < rings; ++ring)
        for (unsigned side = 0; side < sides; ++side) {
            // A row is 13 vertices long: ring 1, side 2 gives at 15 and below 28, hence the
            // triangles 15, 16, 28 and 28, 16, 29.
            const unsigned at = ring * (sides + 1) + side, below = at + sides + 1;
            for (const unsigned corner : {at, at + 1, below, below, at + 1, below + 1})
                sphere->indices.push_back(corner);
        }
    return sphere;
}

struct Sphere {  // all share it
    const std::shared_ptr<Mesh> mesh = MakeSphere();
};

Ref<MeshRenderer> Show(const std::string& name, const std::shared_ptr<Mesh>& mesh, const char* material) {
    // One part covers all indices. A mesh that already has parts keeps them, and then the
    // material's name passed here goes unused.
    if (mesh->parts.empty()) mesh->parts = {{0, int(mesh->indices.size()), material}};
    mesh->Changed();
    const Ref<MeshRenderer> renderer = NewObject(name)->Add<MeshRenderer>();
    renderer->castsShadow = false;
    renderer->mesh = mesh;
    return renderer;
}

}

Colour DRCColor::RandomColor() { return {RandomReal(0, 1), RandomReal(0, 1), RandomReal(0, 1), 1}; }

Ref<Object> DRCD::CreateSphere(Vec3 pos, float scale, const std::string& name) {
    const Ref<MeshRenderer> sphere = Show(name, global<Sphere>().mesh, "hit-mark");
    sphere->Owner().SetPosition(pos);
    sphere->Owner().scale = Vec3{scale, scale, scale};
    return sphere->Owner();
}

Ref<Object> DRCD::CreateMeshSnapshot(std::shared_ptr<Mesh> triangles) {
    const Ref<MeshRenderer> snapshot = Show("Snapshot", triangles, "snapshot");
    Colour colour = DRCColor::RandomColor();
    colour.a = 0.5f;
    // Set on the renderer and not in the shared material's name, so each snapshot has its own
    // colour.
    snapshot->values.Set("_Color", colour);
    return snapshot->Owner();
}

}
