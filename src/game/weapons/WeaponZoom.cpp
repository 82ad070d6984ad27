// The weapon's scope, and its reload.
#include "engine/animation/Animator.h"
#include "game/audiovisual/SceneLUT.h"
#include "game/level/Level.h"
#include "game/player/Lesson.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/GunController.h"
#include "game/weapons/PlayerMoveController.h"
#include "game/weapons/WeaponEffects.h"
#include "game/weapons/WeaponShootHelper.h"

namespace game {

namespace {

constexpr float zoomOutFov = 48;        // by which the aim is slowed without the scope
constexpr float zoomDamp = 0.2f;        // seconds until a new zoom stands
constexpr float scopeFadeTime = 0.45f;  // seconds
constexpr float fakeScopeMaxAlpha = 0.8f;

Ref<SceneLUT> FindColours() {  // films and close fights have their own
    const auto colours = SceneLUT::Instance();
    return colours && colours->IsCalm() ? colours : nullptr;
}

void ShowColours(LutAnimTypes type) {
    const auto colours = FindColours();
    if (!colours) return;
    colours->ChangeCurrentLut(type);
    colours->EndBlendAnimCurrent(0);
}

void BlendColours(float open) {
    const auto colours = FindColours();
    if (!colours) return;
    colours->PrepareLut(LutAnimTypes::Zooming);
    colours->SetBlendTime(LutAnimTypes::Zooming, open * colours->blurCamLutSettings.Time());
}

}

void Weapon::SetZoomStatus(ZoomStatus status) {
    zoomStatus = status;
    (IsZoomed() ? global<Events>().onScopeEnabled : global<Events>().onScopeDisabled).Raise();
    if (!fpsController) return;
    fpsController->Noise = IsZoomed();
    if (!IsZoomed()) fpsController->SetSensitivityFOV(zoomOutFov);
}

void Weapon::SetCurrentZoom(float zoom) {
    if (std::exchange(currentZoom, zoom) != zoom) onZoomChanged.Raise(zoom);
}

bool Weapon::CanZoom() const {
    const Lesson& lesson = global<Lesson>();
    return (Level::HasControl() || lesson.needsScope) && !lesson.locksScope;
}

void Weapon::Zoom() {
    if (!CanZoom()) return;
    const bool isClosing =
        weaponState == WeaponState::ZoomOut || (!zoomed && (action || weaponState == WeaponState::Zoomed));
    if (isClosing) return TryQueueZoom();
    if (action) return;
    if (weaponState != WeaponState::Idle && weaponState != WeaponState::Zoomed) return TryQueueZoom();
    action = true;
    zoomed = !zoomed;
    if (zoomed) {
        ResetQueuedZoom();
        ZoomIn();
        global<Events>().onScopeEnabledStart.Raise();
        return;
    }
    Lesson::Tell(Happened::ScopeLeft);
    ZoomOut();
    global<Events>().onScopeDisabledStart.Raise();
    SetState(WeaponState::ZoomOut);
    global<Events>().onHandsBusy.Raise(false);
    WaitForIdle();
}

void Weapon::ZoomIn() {
    SetState(WeaponState::ZoomIn);
    weaponAnimator->Trigger("ZoomIn");
    weaponAnimator->Untrigger("ZoomOut");
    global<Events>().onHandsBusy.Raise(false);
    Start(ZoomedWait());
}

Sequence Weapon::ZoomedWait() {
    co_await Until([this] { return weaponState == WeaponState::Zoomed; });
    global<Events>().onHandsFree.Raise();
}

void Weapon::ZoomOut() { global<Events>().onScopeShrinks.Raise(); }

void Weapon::BreakOffZoom() {
    if (weaponState != WeaponState::ZoomIn) return;
    zoomed = false;
    wasReset.Raise();  // it may just have arrived
    weaponAnimator->Untrigger("ZoomIn");
    weaponAnimator->Play("WeaponBase.ZoomOut", 1 - open);
    SetState(WeaponState::ZoomOut);
}

void Weapon::TryQueueZoom() {
    if (gunController->isZoomOffered && !queuedZoom) QueueZoom();
}

void Weapon::QueueZoom() {
    queuedZoom = true;
    Start(QueuedZoom());
}

Sequence Weapon::QueuedZoom() {
    co_await Until([this] {
        const bool isReady = weaponState == WeaponState::Idle && !action && CanZoom();
        return !queuedZoom || (isReady && !Level::Current()->steps->IsMoving());  // not while he steps aside
    });
    if (queuedZoom) Zoom();
}

void Weapon::GunViewPlayZoomIn() {
    Level::Current()->steps->ResetToDefault();
    Stop(scopeFade);
    scopeFade = Start(ScopeFade(true));
    weaponEffects->PlayZoomSound();
}

void Weapon::GunViewPlayZoomOut() {
    if (!Owner().IsActiveInScene()) return;  // the level has ended meanwhile
    Stop(scopeFade);
    scopeFade = Start(ScopeFade(false));
    weaponEffects->PlayZoomSound();
}

Sequence Weapon::ScopeFade(bool isIn) {
    isZooming = true;
    weaponShootHelper->ChangeScopeState(true);
    for (float t = isIn ? glass : 1 - glass; t < 1; t += timeScale * FrameTime() / scopeFadeTime) {
        glass = isIn ? t : 1 - t;
        weaponShootHelper->SetGlassAlpha(glass * fakeScopeMaxAlpha);
        if (!IsZoomed()) BlendColours(glass);
        co_await NextFrame();
    }
    glass = isIn ? 1 : 0;
    if (isIn) action = false;
    else DisableBlur();
}

void Weapon::DisableBlur() {
    ShowColours(LutAnimTypes::Normal);
    action = false;
    glass = 0;
    weaponShootHelper->ChangeScopeState(false);
    isZooming = false;
}

void Weapon::ZoomProgress(float progress, bool isZoomIn) {
    open = isZoomIn ? progress : 1 - progress;
    const float wanted = gunController->zoomFovCurve.At(currentZoom);
    weaponEffects->SetBlendAmount(equippedGun.scopeSlot, open);
    desiredFOV = wanted;
    global<Events>().onScopeNears.Raise(open);
    const auto cameras = Level::Current()->cameras;
    cameras->RenderFakeWorld(wanted, currentZoom, open);
    cameras->SetFPSCamFov(Blend(cameras->startFov, wanted, fovCurve.At(open)));
}

void Weapon::ZoomedState() {
    SetState(WeaponState::Zoomed);
    isZooming = false;
    ActiveZoom();
}

void Weapon::ActiveZoom() {
    if (Phase::Now() == LevelPhase::CloseFight) return SetZoomStatus(ZoomStatus::UnZoomed);
    Level::Current()->steps->ShowSurroundings(false);  // no rail in the way
    if (fpsController) fpsController->SetGunVisible(false);
    SetZoomStatus(ZoomStatus::Zoomed);
    ShowColours(LutAnimTypes::Zoomed);
    ForceZoomFov();
    Lesson::Tell(Happened::ScopeOpened);
}

void Weapon::ScopeHasClosed() {
    DeactivateScope();
    Level::Current()->cameras->RenderFakeWorld(desiredFOV, currentZoom, 1);
}

void Weapon::DeactivateScope() {
    Lesson::Tell(Happened::ScopeClosed);
    SetZoomStatus(ZoomStatus::UnZoomed);
    ShowColours(LutAnimTypes::Normal);
    weaponAnimator->Trigger("ZoomOut");
    Level::Current()->cameras->startFov = baseFOV;
    Level::Current()->steps->ShowSurroundings(true);
    if (fpsController) fpsController->SetGunVisible(true);
    ZoomedOutState();
}

void Weapon::ZoomedOutState() {
    const Event<> waiting = onZoomedOut;
    onZoomedOut.Clear();
    waiting.Raise();
}

void Weapon::SetZoomCameraFov() {
    desiredFOV = Smooth(desiredFOV, gunController->zoomFovCurve.At(currentZoom), fovVelocity, zoomDamp, FrameTime());
    Level::Current()->cameras->SetFPSCamFov(desiredFOV);
}

void Weapon::ForceZoomFov() {
    desiredFOV = gunController->zoomFovCurve.At(currentZoom);
    fovVelocity = 0;
    Level::Current()->cameras->SetFPSCamFov(desiredFOV);
}

bool Weapon::ZoomChangeSupressed() const { return !Level::HasControl() || global<Lesson>().locksZoom; }

bool Weapon::ZoomWithJoystick(float value) {
    Lesson::Tell(Happened::KnobTurned);
    if (ZoomChangeSupressed()) return true;
    const Lesson& lesson = global<Lesson>();
    const float change = lesson.zoomsOnlyIn ? std::max(value, 0.f) : lesson.zoomsOnlyOut ? std::min(value, 0.f) : value;
    const float wanted = currentZoom + value;
    SetCurrentZoom(Clamp(currentZoom + change, minimalZoom, std::max(minimalZoom, GetMaxZoom())));
    return currentZoom != wanted;
}

bool Weapon::CanReload() const {
    const bool isBoltDue =
        shotDelay.IsRunning() || weaponAnimator->Get("Shoot") > 0 || weaponAnimator->IsInTransition();
    return !isBoltDue && (weaponState == WeaponState::Idle || weaponState == WeaponState::Zoomed);
}

void Weapon::Reload() {
    if (!CanReload()) return;
    const bool wasZoomed = weaponState == WeaponState::Zoomed;
    if (wasZoomed) {
        zoomed = false;
        ZoomOut();
    }
    weaponAnimator->Trigger("Reload");
    SetState(WeaponState::Reload);
    if (wasZoomed) QueueZoom();
    global<Events>().onHandsBusy.Raise(false);
    WaitForIdle();
}

void Weapon::ReloadState() {
    const float speed = GetReloadSpeed();
    weaponAnimator->Set("ReloadSpeedZoomed", speed);
    SetState(WeaponState::Reload);
    global<Events>().onHandsFree.Raise();
    weaponEffects->PlayReloadSound(speed);
}

float Weapon::GetReloadSpeed() const {
    const bool isUnzoomed = weaponState == WeaponState::Shot || weaponState == WeaponState::Idle;
    return reloadFactor * (isUnzoomed ? equippedGun.reloadUnzoomedSpeed : equippedGun.reloadZoomedSpeed);
}

void Weapon::ReloadStateExit() { Level::Current()->cameras->SetStartFOV(); }

}
