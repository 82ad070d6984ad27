/*
 * Readies the rifle for a level, puts it back to its start and keeps its clock. Init takes a copy
 * of the gun's stats and passes numbers on to the animator; until it has run, Frame and Reset do
 * nothing. After that, Frame counts the time since the last shot, which CanShoot compares with the
 * bolt time. Reset and ShowFPSEnd share one order: stop what runs, drop the scope, rebind the
 * animator, write its parameters anew and play idle.
 */
#include "game/weapons/Weapon.h"

#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/draw/Camera.h"
#include "engine/program/Device.h"
#include "game/content/ModificatorsManager.h"
#include "game/foundation/Global.h"
#include "game/level/Level.h"
#include "game/player/Lesson.h"
#include "game/weapons/CamSway.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/WeaponEffects.h"
#include "game/weapons/WeaponShootHelper.h"

namespace game {

DESCRIBE(Weapon, Component) {
    FIELDS(gunViewCamera, fov4_3, fov16_9, fovCurve, weaponScale, boltActionSoundSample, weaponAnimator, weaponEffects,
           weaponShootHelper);
    UNSAVED(weaponState, zoomStatus, zoomed, clipSize, ammoLeftInMagazine, currentZoom, timeElapsed);
}

void Weapon::Created() {
    Level::Current()->rifle = this;
    ResetHandler::Register(*this);
}

void Weapon::Enabled() { TimeManager::RegisterItem(Timelines::Global, *this, true); }
void Weapon::Disabled() { TimeManager::UnregisterItem(Timelines::Global, *this); }
void Weapon::Destroyed() { ResetHandler::Unregister(*this); }

// The controllers are stored before LoadGunData, which sets the sway through fpsController. The
// flag initialized is true before InitEvent goes out, so a listener that calls Reset is not turned
// away.
void Weapon::Init(const WeaponStats& gun, const Ref<GunController>& itsController, const Ref<FPSController>& itsFPS) {
    gunController = itsController;
    fpsController = itsFPS;
    SetState(WeaponState::Idle);
    LoadGunData(gun);
    SetCurrentZoom(minimalZoom);
    SetAmmo();
    ResetQueuedZoom();
    zoomed = false;

    baseFOV = global<Global>().fpsCameraFOV;
    const auto cameras = Level::Current()->cameras;
    cameras->SetFPSCamFov(baseFOV);
    cameras->SetStartFOV();
    cameras->gunViewCamera = gunViewCamera;
    weaponEffects->Init();
    initialized = true;
    global<Events>().InitEvent.Raise();
}

float Weapon::ForScreen(float at4_3, float at16_9) {
    const Device& device = global<Device>();
    const float longer = float(std::max(device.width, device.height)),
                shorter = float(std::min(device.width, device.height));
    // The part is 0 at 4:3 and about 1 at 16:9. For 1920x1200 it is (1.6 - 1.333) / 0.444, about
    // 0.6, so 40 and 50 give 46. The floor of 1 keeps a window without height from dividing by
    // zero.
    return Blend(at4_3, at16_9, (longer / std::max(shorter, 1.f) - 1.333f) / 0.444f);
}

void Weapon::LoadGunData(const WeaponStats& gun) {
    equippedGun = gun;
    if (fpsController && fpsController->swayController)
        fpsController->swayController->baseSwayAmount =
            (100 - GetStability()) / ModificatorsManager::GetFloat("swayAmount", 100);
    if (global<Lesson>().isFirstHunt) {
        equippedGun.gunStats.damage = 60;
        equippedGun.gunStats.magazineSize = 1;
        equippedGun.reloadZoomedSpeed *= 0.7f;
        equippedGun.reloadUnzoomedSpeed *= 0.7f;
    }
    WriteGunToAnimator();
}

void Weapon::WriteGunToAnimator() {
    weaponAnimator->Set("BoltSpeed", GetBoltSpeed());
    weaponAnimator->Set("ShootSpeed", equippedGun.shootSpeed);
    weaponAnimator->Set("AmmoLeft", float(ammoLeftInMagazine));
}

// A bolt factor of 2 doubles the bolt's speed and halves GetBoltTime, the wait before the next
// shot. It must not be 0, since GetBoltTime divides by it.
void Weapon::SetSpeeds(float bolt, float reload) {
    boltFactor = bolt;
    reloadFactor = reload;
    WriteGunToAnimator();
    weaponAnimator->Set("ReloadSpeedZoomed", GetReloadSpeed());
}

void Weapon::Reset() {
    if (!initialized) return;
    onZoomedOut.Clear();
    // This comes before ApplyTime, which would otherwise ignore the 1 and leave the rifle slowed
    // or stopped.
    timeManipulationEnabled = true;
    SetCurrentZoom(minimalZoom);
    ApplyTime(1);
    weaponEffects->ResetToDefault();
    SetAmmo();
    ResetWeaponState();
    if (gunViewCamera) gunViewCamera->Owner().at = {};
    weaponAnimator->Rebind();
    WriteGunToAnimator();
    weaponAnimator->Play("WeaponBase.Idle", 1);
    lastTimeShoot = 0;
    timeElapsed = GetBoltTime() + 1;  // the first shot may come at once
    SetState(WeaponState::Idle);
    global<Events>().onHandsFree.Raise();  // whatever was cut short
}

void Weapon::ResetWeaponState() {
    StopAll();
    // The receiver cancels the animator's queued reports here; one from the old state could
    // otherwise still change weaponState after the reset.
    wasReset.Raise();
    DisableBlur();
    DeactivateScope();
    zoomed = false;
    ResetQueuedZoom();
    weaponEffects->SetBlendAmount(equippedGun.scopeSlot, 0);
    Level::Current()->cameras->SetFPSCamFov(baseFOV);
    weaponAnimator->SetEnabled(true);
    for (const char* const due : {"ZoomIn", "Shoot", "Reload"}) weaponAnimator->Untrigger(due);
    weaponAnimator->Play("WeaponBase.Idle", 1);
}

void Weapon::ShowFPSEnd() {
    ResetWeaponState();
    weaponAnimator->Rebind();
    WriteGunToAnimator();
    weaponAnimator->Play("WeaponBase.Idle", 1);
}

void Weapon::ForceIdle() {
    // A reload that is cut short may never reach the clip's call of ReloadComplete, so the rounds
    // are granted here.
    if (weaponState == WeaponState::Reload) SetAmmo();
    weaponAnimator->Trigger("ForceIdle");
}

void Weapon::QTEEnded() {
    weaponAnimator->Set("QTEActive", 0);
    WaitForIdle();
}

void Weapon::Frame() {
    if (!initialized) return;
    timeElapsed += timeScale * FrameTime();
    gunCamBaseFov = ForScreen(fov4_3, fov16_9);  // the window may have another shape by now
    if (gunViewCamera) gunViewCamera->fieldOfView = gunCamBaseFov;
    if (!IsZoomed()) return;
    SetZoomCameraFov();
    if (fpsController) fpsController->SetSensitivityFOV(desiredFOV);
}

void Weapon::SetState(WeaponState state) {
    weaponState = state;
    onWeaponStateChanged.Raise(state);
}

void Weapon::IdleState() { Start(IdleSettling()); }

Sequence Weapon::IdleSettling() {
    // Idle can be reported while the animator is still blending into it, and CanShoot refuses
    // during a transition, so the state waits for its end.
    co_await Until([this] { return !weaponAnimator->IsInTransition(); });
    if (Scope() == ScopeState::Opening) co_return;  // he pressed for it in the meantime
    SetState(WeaponState::Idle);
    global<Events>().onHandsFree.Raise();
}

void Weapon::WaitForIdle() {
    if (weaponState == WeaponState::Idle) global<Events>().onHandsFree.Raise();  // else once it is
}

float Weapon::GetMinimalScale() const { return weaponEffects->GetMinimalScale(equippedGun.scopeSlot); }
void Weapon::PlayPutDownAnim() { weaponEffects->PlayPutDownAnim(); }
void Weapon::ForceWeaponDown() { weaponEffects->ForceWeaponDown(); }
void Weapon::PlayPutUpAnim() { weaponEffects->PlayPutUpAnim(); }

Ref<Camera> Weapon::GetCamera() const { return Level::Current()->cameras->GetFPSCam(); }

// Frame's count and the animator share this scale, so the bolt's movement and the wait for the
// next shot slow down together. A change that comes while manipulation is off is lost; enabling it
// again does not catch up.
void Weapon::ApplyTime(float scale) {
    if (!timeManipulationEnabled) return;
    timeScale = scale;
    weaponAnimator->speed = scale;
}
void Weapon::StopTime(Timelines) { ApplyTime(0); }
void Weapon::StartTime(Timelines, float scale) { ApplyTime(scale); }
void Weapon::SetTime(Timelines, float scale) { ApplyTime(scale); }

}
