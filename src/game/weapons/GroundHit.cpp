/*
 * Show picks a pooled effect by what the bullet met, turns it along the surface's normal and hands
 * over to Play. Play sizes the particles by distance and view, tints them by the mesh's vertex
 * colour and starts the sound late by its travel time. Marks are used again, so Play works from
 * the near distance saved at creation, not from what the last shot left.
 */
#include "game/weapons/GroundHit.h"

#include "engine/audio/SoundSource.h"
#include "engine/core/Describe.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Particles.h"
#include "game/audiovisual/SoundManager.h"
#include "game/foundation/GamePrefabHolder.h"
#include "game/foundation/Ground.h"
#include "game/level/Level.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/PlayerMoveController.h"

#include <cmath>

namespace game {

namespace {

const Mesh* MeshOf(const Hit& place) {
    const auto* shape = place.collider->As<MeshCollider>();
    return shape && shape->mesh ? shape->mesh->mesh.get() : nullptr;
}

// Water is tested first, so a water mesh on the terrain layer still splashes. Under water all
// other ground counts as soft.
PoolableObject KindOf(const Hit& place) {
    if (GroundHit::IsWater(place)) return PoolableObject::WaterHit;
    const bool isSoft = place.collider->Owner().layer == Constants::terrainLayer || Level::IsUnderwater();
    return isSoft ? PoolableObject::GroundHit : PoolableObject::StoneHit;
}

// As particles count it; the mesh's own is linear.
std::optional<Colour> ColourOf(const Hit& place) {
    const Mesh* mesh = MeshOf(place);
    if (!mesh || mesh->colours.empty() || place.triangle < 0) return {};
    // The first of the triangle's three corners stands for all of it: triangle 7 reads index 21.
    const Colour& seen = mesh->colours[mesh->indices[std::size_t(place.triangle) * 3]];
    // Clamped first, since a negative base would give no number here. Linear 0.5 becomes about
    // 0.73.
    const auto part = [](float linear) { return std::pow(Clamp(linear, 0, 1), 1 / 2.2f); };
    return Colour{part(seen.r), part(seen.g), part(seen.b)};
}

void Take(Particles& particles, const Colour& colour) {
    const float alpha = particles.colour.a;
    particles.colour = colour;
    particles.colour.a = alpha;
}

}

bool GroundHit::IsWater(const Hit& place) {
    const Mesh* mesh = MeshOf(place);
    return mesh && !mesh->parts.empty() && mesh->parts.front().material == "water";
}

// Without this copy, loudness would pile up in a pooled mark: two shots at 0.5 would leave a
// quarter.
void GroundHit::Created() { nearDistance = sound->nearDistance; }

void GroundHit::Show(const Hit& place, float loudness) {
    const Ref<PoolObject> mark = GamePrefabHolder::GetPoolableObject(KindOf(place), place.point);
    if (!mark) return;
    mark->Owner().SetRotation(Quat::Looking(place.normal));
    mark->Owner().Get<GroundHit>()->Play(place, loudness);
}

void GroundHit::Play(const Hit& place, float loudness) {
    constexpr float speedOfSound = 340;
    const float distance = Distance(place.point, PlayerMoveController::PlayerPosition());
    const auto cameras = Level::Current()->cameras;
    // At 60 degrees and 50 metres growth is about 2.1. Below some 23 degrees the floor of 1/60
    // takes over, so a narrow scope gives 0.83 there.
    const float view = cameras->GetFPSCam()->fieldOfView, perDegree = 1 / 1400.0f;
    // Larger where it is far, and without the scope, so that it is seen from there.
    const float growth = Clamp(distance * std::max(1 / 60.0f, view * perDegree), 0.6f, 4.5f);
    for (const Ref<Particles>& particles : Owner().GetAllBelow<Particles>(true)) particles->growth = growth;
    if (const auto colour = ColourOf(place)) {
        // Grass and snow don't fly up, what lies below them does: it is seen against them.
        constexpr Colour pale{0.9f, 0.85f, 0.76f}, dark{0.22f, 0.18f, 0.14f};
        // Grey ground of 0.6 counts as bright, so its dust goes four fifths of the way to the dark
        // tone and red ends near 0.3.
        const bool isBright = 0.3f * colour->r + 0.55f * colour->g + 0.15f * colour->b > 0.5f;
        if (dust) Take(*dust, Blend(*colour, isBright ? dark : pale, 0.8f));
        if (chips) Take(*chips, *colour);
    }
    sound->group = SoundManager::GroupHere("Effects");
    sound->nearDistance = nearDistance * loudness;
    // From 170 metres away the sound comes half a second late.
    sound->Play(distance / speedOfSound);
}

DESCRIBE(GroundHit, Component) { FIELDS(dust, chips, sound); }

}
