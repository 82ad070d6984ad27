// The scope, from the press that opens it to the one that closes it.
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

constexpr double zoomPause = 0.8;       // seconds between two presses that count, or a shot and a press
constexpr double doubleClick = 0.3;     // seconds within which a second press is none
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

// Two facts are compared: zoomed is where the scope should go, IsZoomed() whether it has got
// there. Wanted but not yet reached is Opening. Given up but still reached, as after LeaveScope,
// is Closing, until the status has changed and the weapon has left Zoomed and ZoomOut.
ScopeState Weapon::Scope() const {
    if (zoomed) return IsZoomed() ? ScopeState::Open : ScopeState::Opening;
    const bool isNear = IsZoomed() || weaponState == WeaponState::Zoomed || weaponState == WeaponState::ZoomOut;
    return isNear ? ScopeState::Closing : ScopeState::Closed;
}

bool Weapon::CanZoom() const {
    const Lesson& lesson = global<Lesson>();
    return (Level::HasControl() || lesson.needsScope) && !lesson.locksScope;
}

// While a press waits, others change nothing. But a scope that waits for nothing but the end of his steps opens at once.
void Weapon::PressZoom() {
    // Say a press at 10.0 s opens the scope. One at 10.2 is dropped and leaves timePressed alone.
    // One at 10.5 counts but isn't steady yet, so PressSoon holds it until 10.8 at the earliest,
    // and until the scope has opened.
    const double now = global<Clock>().realTime;
    if (now - timePressed < doubleClick) return;
    timePressed = now;
    // Has to come before the next check and before Zoom, which does nothing while a zoom is
    // queued.
    if (HasQueuedZoom() && CanOpenScope()) ResetQueuedZoom();
    if (IsZoomAwaited()) return;
    if (IsSteady()) Zoom();
    else earlyPress = Start(PressSoon());
}

bool Weapon::IsSteady() const {
    const bool isPauseOver = global<Clock>().realTime - timeZoom >= zoomPause;
    return isPauseOver && !IsAboutToMove() && Scope() != ScopeState::Opening;
}

Sequence Weapon::PressSoon() {
    co_await Until([this] { return IsSteady(); });
    if (gunController->isZoomOffered) Zoom();  // else a lesson goes on from the scope that is open
}

void Weapon::Zoom() {
    if (!CanZoom() || HasQueuedZoom()) return;
    // Set even if the press merely queues a zoom; IsSteady measures its pause from here.
    timeZoom = global<Clock>().realTime;
    if (Scope() == ScopeState::Open) CloseScope();
    else if (CanOpenScope()) OpenScope();
    else if (Scope() != ScopeState::Opening && gunController->isZoomOffered) QueueZoom();
}

bool Weapon::CanOpenScope() const { return weaponState == WeaponState::Idle && !IsAboutToMove(); }

void Weapon::QueueZoom() {
    ResetQueuedZoom();
    queuedZoom = Start(OpenSoon());
}

Sequence Weapon::OpenSoon() {
    // CanZoom is asked again, since a lesson or a loss of control may have changed the answer
    // since the press.
    co_await Until([this] { return CanOpenScope() && CanZoom() && !Level::Current()->steps->IsMoving(); });
    OpenScope();
}

void Weapon::ResetQueuedZoom() {
    Stop(earlyPress);
    Stop(queuedZoom);
}

void Weapon::OpenScope() {
    zoomed = true;
    SetState(WeaponState::ZoomIn);
    weaponAnimator->Trigger("ZoomIn");
    // A ZoomOut trigger still pending from DeactivateScope could otherwise send the rifle down
    // again.
    weaponAnimator->Untrigger("ZoomOut");
    global<Events>().onHandsBusy.Raise(false);
    global<Events>().onScopeEnabledStart.Raise();
}

void Weapon::GunViewPlayZoomIn() {
    Level::Current()->steps->ResetToDefault();
    Stop(scopeFade);
    scopeFade = Start(ScopeFade(true));
    weaponEffects->PlayZoomSound();
}

// In each frame of the rifle's way to the eye, and back.
void Weapon::ZoomProgress(float progress, bool isZoomIn) {
    // 0 with the rifle down, 1 with it at the eye, whichever way it moves: a quarter of the way
    // back gives 0.75.
    open = isZoomIn ? progress : 1 - progress;
    desiredFOV = gunController->zoomFovCurve.At(currentZoom);
    weaponEffects->SetBlendAmount(equippedGun.scopeSlot, open);
    global<Events>().onScopeNears.Raise(open);
    const auto cameras = Level::Current()->cameras;
    cameras->RenderFakeWorld(desiredFOV, currentZoom, open);
    cameras->SetFPSCamFov(Blend(cameras->startFov, desiredFOV, fovCurve.At(open)));
}

Sequence Weapon::ScopeFade(bool isIn) {
    weaponShootHelper->ChangeScopeState(true);
    // Goes on from where an earlier fade was cut short. Stopped at glass 0.4 on the way in, the
    // way out starts at t = 0.6 and takes 0.4 × 0.45 = 0.18 s at normal speed.
    for (float t = isIn ? glass : 1 - glass; t < 1; t += timeScale * FrameTime() / scopeFadeTime) {
        glass = isIn ? t : 1 - t;
        weaponShootHelper->SetGlassAlpha(glass * fakeScopeMaxAlpha);
        // Once the scope is open, ZoomedState has set colours of its own, which the rest of the
        // fade must not overwrite.
        if (!IsZoomed()) BlendColours(glass);
        co_await NextFrame();
    }
    // The loop's last value was below 1; an exact 1 makes the next way out start at t = 0.
    if (isIn) glass = 1;
    else DisableBlur();
}

void Weapon::DisableBlur() {
    ShowColours(LutAnimTypes::Normal);
    glass = 0;
    weaponShootHelper->ChangeScopeState(false);
}

void Weapon::ZoomedState() {
    SetState(WeaponState::Zoomed);
    if (Phase::Now() == LevelPhase::CloseFight) {  // nobody looks through it now
        // Cleared before DeactivateScope raises its events, or Scope() would tell their listeners
        // Opening.
        zoomed = false;
        return DeactivateScope();
    }
    Level::Current()->steps->ShowSurroundings(false);  // no rail in the way
    if (fpsController) fpsController->SetGunVisible(false);
    SetZoomStatus(ZoomStatus::Zoomed);
    ShowColours(LutAnimTypes::Zoomed);
    // Ends the approach on the exact value, without a leftover velocity that SetZoomCameraFov
    // would carry on.
    ForceZoomFov();
    Lesson::Tell(Happened::ScopeOpened);
    global<Events>().onHandsFree.Raise();
}

void Weapon::SetZoomStatus(ZoomStatus status) {
    // Stored first, since the choice of the event below goes by the new status.
    zoomStatus = status;
    (IsZoomed() ? global<Events>().onScopeEnabled : global<Events>().onScopeDisabled).Raise();
    if (!fpsController) return;
    fpsController->Noise = IsZoomed();
    if (!IsZoomed()) fpsController->SetSensitivityFOV(zoomOutFov);
}

bool Weapon::ZoomChangeSupressed() const { return !Level::HasControl() || global<Lesson>().locksZoom; }

// Returns true if the zoom could not follow the knob in full. At zoom 5 with a maximum of 6, a
// turn of +2 wants 7, gets 6 and returns true; so does a turn in a direction that the lesson
// forbids.
bool Weapon::ZoomWithJoystick(float value) {
    Lesson::Tell(Happened::KnobTurned);
    if (ZoomChangeSupressed()) return true;
    const Lesson& lesson = global<Lesson>();
    const float change = lesson.zoomsOnlyIn ? std::max(value, 0.f) : lesson.zoomsOnlyOut ? std::min(value, 0.f) : value;
    const float wanted = currentZoom + value;
    // If the maximum lies below minimalZoom, the range shrinks to that one value instead of being
    // upside down.
    SetCurrentZoom(Clamp(currentZoom + change, minimalZoom, std::max(minimalZoom, GetMaxZoom())));
    return currentZoom != wanted;
}

void Weapon::SetCurrentZoom(float zoom) {
    // exchange returns the old value, so onZoomChanged is raised for real changes only.
    if (std::exchange(currentZoom, zoom) != zoom) onZoomChanged.Raise(zoom);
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

void Weapon::CloseScope() {
    Lesson::Tell(Happened::ScopeLeft);
    LeaveScope();
    global<Events>().onScopeDisabledStart.Raise();
    SetState(WeaponState::ZoomOut);
    global<Events>().onHandsBusy.Raise(false);
}

// Acts on an open scope alone; one that is still opening isn't touched.
void Weapon::SuspendScope() {
    if (!IsZoomed()) return;
    LeaveScope();
    QueueZoom();
}

// First its ring shrinks to the eyepiece, then the rifle goes down.
void Weapon::LeaveScope() {
    zoomed = false;
    global<Events>().onScopeShrinks.Raise();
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
    // Copied and cleared before it is raised: each listener runs once, and one that signs up
    // during the call waits for the next time.
    const Event<> waiting = onZoomedOut;
    onZoomedOut.Clear();
    waiting.Raise();
}

void Weapon::GunViewPlayZoomOut() {
    if (!Owner().IsActiveInScene()) return;  // the level has ended meanwhile
    Stop(scopeFade);
    scopeFade = Start(ScopeFade(false));
    weaponEffects->PlayZoomSound();
}

void Weapon::BreakOffZoom() {
    if (Scope() != ScopeState::Opening) return;
    zoomed = false;
    wasReset.Raise();  // it may just have arrived
    weaponAnimator->Untrigger("ZoomIn");
    // Starts the way down where the way up broke off: at open 0.3 the clip begins at 0.7, so the
    // rifle doesn't jump.
    weaponAnimator->Play("WeaponBase.ZoomOut", 1 - open);
    SetState(WeaponState::ZoomOut);
}

}
