/*
 * Puts the lens of the close fight in its place and reddens the map's light, out of values that
 * the clips write into the fields. Enable comes first and remembers the light, which Disable gives
 * back. Between them Face turns the whole rig to the attacker, Show samples a clip, and Follow
 * names the point to look at. PlaceLens works all of it out anew each time, so it may run twice in
 * a frame.
 */
#include "game/moments/QTECamera.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/core/Describe.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Light.h"
#include "engine/draw/Particles.h"
#include "game/audiovisual/SoundManager.h"
#include "game/foundation/Ground.h"
#include "game/foundation/TimeManager.h"
#include "game/level/Level.h"
#include "game/weapons/PlayerMoveController.h"

#include <cmath>

namespace game {

DESCRIBE(QTECamera, Component) {
    FIELDS(muzzle, mouth, lens, place, clips, spit, breath, bites, dusk, flash, sway, lookShare);
}

QTECamera::Light QTECamera::LightOf(const Air& air) {
    return {air.skyTop, air.horizon, air.shade, air.sunGlow, air.fogDensity, air.exposure};
}

void QTECamera::SetLight(Air& air, const Light& light) {
    air.skyTop = light.skyTop;
    air.horizon = light.horizon;
    air.shade = light.shade;
    air.sunGlow = light.sunGlow;
    air.fogDensity = light.fogDensity;
    air.exposure = light.exposure;
}

void QTECamera::Darken() {
    // There is none under water, nor before Enable or after Disable.
    if (!air) return;
    static constexpr Light evening{
        {0.36f, 0.12f, 0.12f, 1}, {0.95f, 0.48f, 0.28f, 1}, {0.42f, 0.46f, 0.62f, 1}, 0.8f, 0.004f, 0.8f};
    // From 0.65 at a horizon without red to 1 at a full one.
    const float bright = 0.65f + 0.35f * day.horizon.r;  // a night's red is darker than that of noon
    const auto redden = [&](Colour own, Colour red) {
        return Blend(own, {red.r * bright, red.g * bright, red.b * bright, 1}, 0.9f * dusk);
    };
    // Blends from the remembered day, not from the present air, so the red doesn't pile up from
    // frame to frame.
    SetLight(*air,
             {redden(day.skyTop, evening.skyTop), redden(day.horizon, evening.horizon),
              redden(day.shade, evening.shade), Blend(day.sunGlow, evening.sunGlow * day.horizon.r, dusk),
              Blend(day.fogDensity, evening.fogDensity, dusk), Blend(day.exposure, evening.exposure, dusk) * flash});
}

void QTECamera::Enable(float headLength) {
    // Only while no air is held: a second Enable would otherwise take the reddened light for the
    // map's own.
    if (!air && !Level::IsUnderwater() && (air = Find<Air>())) day = LightOf(*air);
    Owner().SetActive(true);
    const float size = 0.36f + 0.55f * headLength;  // nearer than the feet of a small one
    muzzle->scale = {size, size, size};
    // A headLength of 0.8 gives a size of 0.8 and a setback of 0.112; up to 0.4 the lens isn't set
    // back at all.
    setback = 0.28f * std::max(headLength - 0.4f, 0.f);
    const auto lamp = muzzle->GetBelow<Lamp>();
    // Read once, as the next line overwrites it and each fight scales from the lamp's own reach.
    if (lampReach == 0) lampReach = lamp->reach;
    lamp->reach = lampReach * size;
    for (const Ref<Particles>& part : {spit, breath}) part->Owner().SetActive(!Level::IsUnderwater());
    lens->SetEnabled(true);
}

void QTECamera::Disable() {
    if (air) SetLight(*air, day);
    air = nullptr;
    lens->SetEnabled(false);
    Owner().SetActive(false);
}

void QTECamera::Face(Vec3 attacker) {
    Owner().SetPosition(PlayerMoveController::PlayerPosition());
    Vec3 way = attacker - Owner().Position();
    way.y = 0;
    // An attacker right above or below gives no direction, so the old one stays.
    if (Length(way) > 0) Owner().SetRotation(Quat::Looking(way));
}

void QTECamera::Show(const std::string& clip, float seconds) {
    // The clip counts the bites up while it is sampled, so a higher count afterwards means that
    // the teeth met in this step. A clip that starts again lowers it and makes no sound.
    const int before = bites;
    clips->Sample(clip, seconds);
    const Vec2 size = lens->Size();
    // Multiplies what is there, so the clip must set the field of view in each sample, or it would
    // grow with every call.
    lens->fieldOfView *= Clamp(16 / 9.f * size.y / size.x, 1, 1.5f);  // the hunter has room in narrow windows, too
    if (bites <= before) return;
    spit->Play();
    SoundManager::Play("TeethSnap" + std::to_string(bites));
}

void QTECamera::Jolt() {
    jolt = 1;
    spit->Play();
}

void QTECamera::SeeWithOwnEyes() {
    muzzle->scale = {1, 1, 1};  // all come as near
    setback = 0;
}

void QTECamera::Follow(Vec3 point) {
    followed = point;
    PlaceLens();  // its late hook doesn't see the frame in which it is enabled
}

void QTECamera::LateFrame() {
    const float passed = TimeManager::GetDeltaTime(Timelines::Global);
    time += passed;
    // A tap's jolt is gone after an eighth of a second.
    jolt = std::max(0.f, jolt - 8 * passed);
    PlaceLens();
}

void QTECamera::PlaceLens() {
    Darken();
    Vec3 at = Owner().ToWorld(place->at);
    at = at + Normalized(at - muzzle->Position()) * setback;
    // Comes after the setback, which may push the lens into a slope. The search begins 2 metres
    // higher, so ground above the lens is found too.
    if (const auto ground = FindGround(at + Vec3{0, 2, 0}, 4)) at.y = std::max(at.y, ground->point.y + 0.15f);
    lens->Owner().SetPosition(at);
    lens->Owner().LookAt(Blend(muzzle->Position(), followed, lookShare));
    // Each pair of sines stays within -2 and 2, so half of sway makes at most sway degrees.
    const Vec3 hand{std::sin(time * 5.3f) + std::sin(time * 8.9f), std::sin(time * 4.1f) + std::sin(time * 11.3f), 0};
    const Quat shake = Quat::FromEuler(hand * (0.5f * sway) + Vec3{0.4f, 0, 0.6f} * jolt);
    // LookAt has just set the turn afresh, so neither the clip's turn nor the shaking adds up.
    lens->Owner().turn = lens->Owner().turn * place->turn * shake;
}

}
