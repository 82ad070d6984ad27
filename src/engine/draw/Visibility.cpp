/*
 * Finds the renderers in a camera's picture and tells their components when they come into view or
 * leave it. FindSeen stamps what it finds with the frame's number. TellChanges compares that stamp
 * with the current frame, so it must run after the cameras, and being seen by one of them is
 * enough.
 */
#include "engine/draw/Visibility.h"

#include "engine/core/World.h"
#include "engine/draw/Drawn.h"
#include "engine/draw/Material.h"

#include <algorithm>

namespace engine {

Frustum::Frustum(const Camera& camera) : Frustum(camera.Projection() * camera.View()) {}

Frustum::Frustum(const Matrix& toScreen, bool hasFront) {
    const float* m = toScreen.m;
    // The matrix is stored by columns, so a row takes every fourth number. From -w <= x comes the
    // plane w + x >= 0, from x <= w the plane w - x >= 0.
    const Vec4 w{m[3], m[7], m[11], m[15]};
    for (int axis = 0; axis < 3; ++axis) {  // -w <= x, y, z <= w
        const Vec4 row{m[axis], m[axis + 4], m[axis + 8], m[axis + 12]};
        planes[std::size_t(axis) * 2] = {w.x + row.x, w.y + row.y, w.z + row.z, w.w + row.w};
        planes[std::size_t(axis) * 2 + 1] = {w.x - row.x, w.y - row.y, w.z - row.z, w.w - row.w};
    }
    // Plane 4 is the near one; this gives 1 for any box and so turns none away.
    if (!hasFront) planes[4] = {0, 0, 0, 1};
}

bool Frustum::Holds(const Box& box) const {
    return std::all_of(planes.begin(), planes.end(), [&](const Vec4& plane) {
        // The corner farthest along the plane's direction: if even that is behind it, the whole
        // box is.
        const Vec3 inmost{plane.x > 0 ? box.high.x : box.low.x, plane.y > 0 ? box.high.y : box.low.y,
                          plane.z > 0 ? box.high.z : box.low.z};
        return plane.x * inmost.x + plane.y * inmost.y + plane.z * inmost.z + plane.w >= 0;
    });
}

Vec2 Visibility::ShownPart(const Camera& camera) {
    const Vec2 size = camera.Size();
    for (const Resource<Material>& pass : camera.passes) {
        const float shown = pass ? pass->values.Get<float>("shown") : 0;
        // The first pass with a positive value decides. On 1920 by 1080, 0.5 gives about 0.28 of
        // the width and 0.5 of the height.
        if (shown > 0) return {std::min(shown * size.y / size.x, 1.0f), std::min(shown, 1.0f)};
    }
    return {1, 1};
}

std::vector<Renderer*> Visibility::FindSeen(const Camera& camera) {
    const Frustum frustum(camera);
    const unsigned frame = global<Clock>().frame;
    std::vector<Renderer*> seen;
    for (Renderer* renderer : global<Drawn>().renderers) {
        if (!(camera.mask >> renderer->Owner().layer & 1) || !frustum.Holds(renderer->WorldBounds())) continue;
        renderer->lastSeen = frame;
        seen.push_back(renderer);
    }
    return seen;
}

void Visibility::TellChanges() {
    const unsigned frame = global<Clock>().frame;
    const auto tell = [frame](Renderer& renderer) {
        const bool isSeen = renderer.isListed && renderer.lastSeen == frame;
        // exchange stores the new state and returns the old, so hooks run only on a change.
        if (!renderer.IsAlive() || std::exchange(renderer.isVisible, isSeen) == isSeen) return;
        const auto& components = renderer.Owner().Components();
        for (std::size_t i = 0; i < components.size(); ++i)
            if (components[i]->IsAlive()) World::TellVisibility(*components[i], isSeen);
    };
    // The list is emptied before hooks run, so what is added to it meanwhile waits for the next
    // call.
    for (const Ref<Renderer>& renderer : std::exchange(global<Drawn>().switchedOff, {}))
        if (renderer) tell(*renderer);
    const std::vector<Renderer*> renderers = global<Drawn>().renderers;  // hooks may switch some off
    for (Renderer* renderer : renderers) tell(*renderer);
}

}
