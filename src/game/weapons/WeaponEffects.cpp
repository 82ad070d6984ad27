/*
 * Plays the sound, smoke and colours of the rifle's shots and moves the gun out of the picture and
 * back. Init comes before the first shot, since it loads the particles below the barrel's end, one
 * set for the bare rifle and one for the scope. A shot then starts its sound, its particles and a
 * colour blend that runs on the Global timeline until EndColours. Lowering and raising the gun
 * share one clip, played forwards or backwards or set to either end.
 */
#include "game/weapons/WeaponEffects.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Particles.h"
#include "game/audiovisual/SceneLUT.h"
#include "game/audiovisual/SoundManager.h"
#include "game/foundation/TimeManager.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/weapons/FPSController.h"

namespace game {

namespace {

const std::string putDownClip = "camera_weapon_down";

}

DESCRIBE(ZoomAnimPosHelper) { FIELDS(unzoomed, zoomed, startScale); }

DESCRIBE(WeaponEffects, Component) {
    FIELDS(barrelEnd, shootAS, reloadAS, zoomAS, echo, putGunDownAnimation, gunCamHolder, zoomHelpers);
}

// PlayReloadSound multiplies this stored pitch, not the current one, so speeds don't pile up: two
// reloads at 1.2 both play at 1.2 times the sound's own pitch, not the second at 1.44.
void WeaponEffects::Created() {
    if (reloadAS) reloadPitch = reloadAS->pitch;
}

void WeaponEffects::Init() {
    const bool isUnderwater = Level::IsUnderwater();
    const std::string name = isUnderwater ? "ShotParticleUnderwater" : "ShotParticle";
    // A set that is already there is kept, so a second Init adds no further copies below the
    // barrel.
    if (!shootParticles) shootParticles = LoadParticles(name, barrelEnd->layer);
    if (!shootParticlesZoom) shootParticlesZoom = LoadParticles(name + "Zoom", 0);  // the scope hides the gun's
    for (const Ref<SoundSource>& source : {shootAS, reloadAS, zoomAS}) {
        if (!source) continue;
        source->group = SoundManager::GroupHere("Weapon");
        if (source->sound) source->sound->Prepare();
    }
    if (!isUnderwater) return;
    for (const char* hand : {"hand_left", "hand_right", "hand_bolt"})
        if (const Ref<Object> drawn = Owner().FindChild(std::string("Upright/Model/rifle/") + hand))
            drawn->Get<Renderer>()->materials = {Resource<Material>("wetsuit")};
}

// Returns null when no template has this name; ShootEffect then goes without smoke.
Ref<Particles> WeaponEffects::LoadParticles(const std::string& name, int layer) const {
    const Ref<Object> original = global<Scenes>().FindTemplate(name);
    if (!original) return nullptr;
    const Ref<Object> particles = Copy(original, barrelEnd);
    particles->SetLayerOfAll(layer);
    return particles->Get<Particles>();
}

void WeaponEffects::PlayShootSound() {
    shootAS->Play();
    global<Events>().onShot.Raise(echo);
}

void WeaponEffects::ShootEffect(float playbackSpeed, bool isZoomed) {
    PlayShootSound();
    if (global<GameStatusHolder>().crystalBulletActive) shootAS->PlayOnce(Resource<Sound>("CrystalShot"));
    shotColours = Level::Current()->aim->isOnAnimal ? LutAnimTypes::CustomsShoot : LutAnimTypes::Shoot;
    BlendColours(0);
    const auto colours = SceneLUT::Instance();
    // A second shot may come while the colours of the first still blend; without this, two blends
    // would write to them in turn.
    Stop(blending);
    blending = Start(TimeCoroutine(Timelines::Global, colours ? colours->shootLutSettings.Time() : 0,
                                   {this, &WeaponEffects::BlendColours}, {this, &WeaponEffects::EndColours}));
    const Ref<Particles>& particles = isZoomed ? shootParticlesZoom : shootParticles;
    if (!particles) return;
    particles->pace = playbackSpeed;
    particles->Play();
}

void WeaponEffects::ReparentParticles(const Ref<Particles>& smoke) {
    if (smoke) Start(HoldSmoke(smoke));
}

// Takes over the smoke's object: it is moved to the barrel's end, set to normal pace and destroyed
// after two seconds. The Ref is passed by value because the sequence outlives the call, and the
// caller's reference may be gone by the time it resumes.
Sequence WeaponEffects::HoldSmoke(Ref<Particles> smoke) {
    const Ref<Object> object = smoke->Owner();
    object->SetParent(barrelEnd, Transform::Keep::Local);
    object->at = {};
    object->turn = {};
    object->scale = {1, 1, 1};
    object->SetLayerOfAll(barrelEnd->layer);
    for (const auto& part : object->GetAllBelow<Particles>()) part->timeScale = 1;
    co_await Seconds(2);
    object->Destroy();
}

void WeaponEffects::BlendColours(float part) {
    const auto colours = SceneLUT::Instance();
    if (!colours) return;
    colours->PrepareLut(shotColours);
    colours->SetBlendTime(LutAnimTypes::Shoot, part * colours->shootLutSettings.Time());
}

void WeaponEffects::EndColours() {
    if (const auto colours = SceneLUT::Instance()) colours->EndBlendAnimCurrent(0);
}

void WeaponEffects::PlayZoomSound() { zoomAS->Play(); }

void WeaponEffects::PlayReloadSound(float speed, float from) {
    reloadAS->pitch = reloadPitch * speed;
    reloadAS->Play(0, from);
}

void WeaponEffects::PlayPutDownAnim() {
    // Set at each start, since PlayPutUpAnim leaves the speed at -1 and the clip would run
    // backwards.
    putGunDownAnimation->speed = 1;
    putGunDownAnimation->Play(putDownClip);
}

void WeaponEffects::ForceWeaponDown() {
    putGunDownAnimation->Stop();
    putGunDownAnimation->Sample(putDownClip, putGunDownAnimation->Length(putDownClip));
}

void WeaponEffects::PlayPutUpAnim() {
    // The clip has to stand at its end before it can run backwards from there.
    ForceWeaponDown();  // not a frame later
    putGunDownAnimation->speed = -1;
    putGunDownAnimation->Play(putDownClip);
}

void WeaponEffects::ResetToDefault() {
    putGunDownAnimation->Stop();
    putGunDownAnimation->Sample(putDownClip, 0);
}

// Slots count from 0; for -1, or 3 with three helpers, the default of 0.8 is returned.
float WeaponEffects::GetMinimalScale(int scopeIndex) const {
    const bool isKnown = scopeIndex >= 0 && scopeIndex < int(zoomHelpers.size());
    return isKnown ? zoomHelpers[std::size_t(scopeIndex)].startScale : ZoomAnimPosHelper().startScale;
}

void WeaponEffects::SetBlendAmount(int scopeIndex, float amount) {
    // An unknown slot leaves the camera holder where it is.
    if (scopeIndex < 0 || scopeIndex >= int(zoomHelpers.size())) return;
    const ZoomAnimPosHelper& places = zoomHelpers[std::size_t(scopeIndex)];
    gunCamHolder->at = Blend(places.unzoomed, places.zoomed, amount);
}

}
