// The map as bullets, cameras and feet meet it.
#pragma once

#include "engine/physics/Physics.h"
#include "game/foundation/Constants.h"

namespace game {

inline constexpr int sceneLayers = 1 << 0 | 1 << Constants::terrainLayer;  // what stands there, and the ground

// Straight below, at most so many metres.
inline std::optional<engine::Hit> FindGround(engine::Vec3 from, float depth) {
    return engine::CastRay({from, {0, -1, 0}}, depth, 1 << Constants::terrainLayer);
}

// This place on the ground; as it is where that is missing.
inline engine::Vec3 PutOnGround(engine::Vec3 at) {
    if (const auto ground = FindGround(at + engine::Vec3{0, 10, 0}, 30)) at.y = ground->point.y;
    return at;
}

}
