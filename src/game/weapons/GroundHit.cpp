#include "game/weapons/GroundHit.h"

#include "engine/audio/SoundSource.h"
#include "engine/core/Describe.h"
#include "engine/draw/Particles.h"
#include "game/audiovisual/SoundEnemyManager.h"
#include "game/foundation/GamePrefabHolder.h"
#include "game/foundation/Ground.h"
#include "game/level/MissionInitializer.h"
#include "game/level/PlayerMoveController.h"

#include <cmath>

namespace game {

namespace {

const Mesh* MeshOf(const Hit& place) {
    const auto* shape = place.collider->As<MeshCollider>();
    return shape && shape->mesh ? shape->mesh->mesh.get() : nullptr;
}

PoolableObject KindOf(const Hit& place) {
    if (GroundHit::IsWater(place)) return PoolableObject::WaterHit;
    const bool isSoft = place.collider->Owner().layer == Constants::terrainLayer || MissionInitializer::IsUnderwater();
    return isSoft ? PoolableObject::GroundHit : PoolableObject::StoneHit;
}

// As particles count it; the mesh's own is linear.
std::optional<Colour> ColourOf(const Hit& place) {
    const Mesh* mesh = MeshOf(place);
    if (!mesh || mesh->colours.empty() || place.triangle < 0) return {};
    const Colour& seen = mesh->colours[mesh->indices[std::size_t(place.triangle) * 3]];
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

void GroundHit::Show(const Hit& place, float nearDistance) {
    const Ref<PoolObject> mark = GamePrefabHolder::GetPoolableObject(KindOf(place), place.point);
    if (!mark) return;
    mark->Owner().SetRotation(Quat::Looking(place.normal));
    mark->Owner().Get<GroundHit>()->Play(place, nearDistance);
}

// Larger where it is far, so that it is seen from there.
void GroundHit::Grow(float wanted) {
    const float factor = wanted / std::exchange(grown, wanted);
    for (const Ref<Particles>& particles : Owner().GetAllBelow<Particles>(true)) {
        for (Particles::Range* range : {&particles->size, &particles->speed})
            *range = {range->low * factor, range->high * factor};
        particles->pull = particles->pull * factor;
    }
}

void GroundHit::Play(const Hit& place, float nearDistance) {
    constexpr float speedOfSound = 340;
    const float distance = Distance(place.point, PlayerMoveController::PlayerPosition());
    Grow(Clamp(distance / 60, 0.6f, 3));
    if (const auto colour = ColourOf(place)) {
        constexpr Colour earth{0.56f, 0.5f, 0.44f};  // grass and snow don't fly up, what lies below them does
        if (dust) Take(*dust, Blend(*colour, earth, 0.6f));
        if (chips) Take(*chips, *colour);
    }
    sound->group = MissionInitializer::IsUnderwater() ? "Effects under water" : "Effects";
    sound->nearDistance = nearDistance;
    sound->pitch = global<SoundChance>().Real(0.88f, 1.14f);
    sound->Play(distance / speedOfSound);
}

DESCRIBE(GroundHit, Component) { FIELDS(dust, chips, sound); }

}
