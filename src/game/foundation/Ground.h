// The map as bullets, cameras and feet meet it.
#pragma once

#include "engine/physics/Physics.h"
#include "game/foundation/Constants.h"

namespace game {

inline constexpr int sceneLayers = 1 << 0 | 1 << Constants::terrainLayer;  // what stands there, and the ground
inline constexpr int leaves = 1 << 16;  // bullets pass them, cameras don't see through them

inline constexpr int groundLayer = 1 << Constants::terrainLayer;
inline constexpr int shownGround =
    groundLayer | 1 << 15;  // around a look-out it is drawn once more, finer and a little higher
inline constexpr int hidingLayers = sceneLayers | shownGround | leaves;  // what a camera doesn't see through

// Straight below, at most so many metres.
inline std::optional<engine::Hit> FindGround(engine::Vec3 from, float depth, int layers = groundLayer) {
    return engine::CastRay({from, {0, -1, 0}}, depth, layers);
}

// As it is drawn. Around a look-out that is a little higher; what stands out farther there is grass, or a rail.
inline std::optional<float> HeightOfGround(engine::Vec3 from, float depth) {
    constexpr float finer = 0.31f, usual = 0.15f;
    const auto shown = FindGround(from, depth, shownGround);
    if (!shown) return {};
    if (shown->collider->Owner().layer == Constants::terrainLayer) return shown->point.y;
    const auto plain = FindGround(from, depth);
    if (!plain || shown->point.y < plain->point.y + finer) return shown->point.y;
    return plain->point.y + usual;
}

// This place on the ground; as it is where that is missing.
inline engine::Vec3 PutOnGround(engine::Vec3 at) {
    if (const auto ground = FindGround(at + engine::Vec3{0, 10, 0}, 2000)) at.y = ground->point.y;
    return at;
}

// Where who is put at this place stands: a little above the ground; at height 0 where that is missing.
inline engine::Vec3 TerrainFloor(engine::Vec3 at) {
    constexpr float above = 0.1f;
    const auto ground = FindGround(at + engine::Vec3{0, 10, 0}, 2000);
    return {at.x, ground ? ground->point.y + above : 0, at.z};
}

// Whether the map hides a place from a camera. Leaves have but one side for a ray.
inline bool IsHidden(engine::Vec3 place, engine::Vec3 camera) {
    const engine::Vec3 way = place - camera;
    const float length = engine::Length(way) - 0.3f;
    const engine::Vec3 direction = engine::Normalized(way);
    return engine::CastRay({camera, direction}, length, hidingLayers) ||
           engine::CastRay({camera + direction * length, -direction}, length, leaves);
}

}
