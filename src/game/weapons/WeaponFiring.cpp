// One shot of the weapon, from the trigger to the alarm.
#include "engine/animation/Animator.h"
#include "engine/draw/Camera.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/ModificatorsManager.h"
#include "game/foundation/Phase.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/weapons/BulletHelper.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/GunController.h"
#include "game/weapons/PlayerMoveController.h"
#include "game/weapons/WeaponEffects.h"

namespace game {

namespace {

constexpr float killCamDistance = 13;  // metres; a nearer win is seen from where the player stands
constexpr float zoomDelay = 0.4f;      // the scope stays up after a shot

}

bool Weapon::IsLocked() const { return !Level::HasControl() || global<Lesson>().locksRifle; }

// The wait must be exceeded, not just reached: a bolt time of 1.5 with a bolt factor of 1.5 allows
// the next shot after more than 1 second. A ZoomIn trigger that is still pending also refuses,
// since the animator is about to leave its state.
bool Weapon::CanShoot() const {
    if (timeElapsed <= GetBoltTime() || weaponAnimator->IsInTransition() || weaponAnimator->Get("ZoomIn") > 0)
        return false;
    const Animator::State state = weaponAnimator->Current();
    return state.Is("WeaponBase.Idle") || (state.Is("WeaponBase.Zoomed") && Scope() == ScopeState::Open);
}

void Weapon::TryShoot() {
    timeZoom = global<Clock>().realTime;
    if (IsLocked()) return;
    // Comes before CanShoot, so an empty rifle clicks even while it is busy. The reload below
    // starts only once the rifle could have fired.
    if (ammoLeftInMagazine <= 0) SoundManager::Play("EmptyRifle");
    if (!CanShoot()) return;
    if (ammoLeftInMagazine <= 0) return Reload();
    Shoot();
    weaponAnimator->Set("BoltSpeed", GetBoltSpeed());
}

void Weapon::Shoot() {
    Lesson::Tell(Happened::Shot);
    timeElapsed = 0;
    SetAmmoLeft(ammoLeftInMagazine - 1);
    ++PlayerData::Prefs().totalShots;

    const Camera& eye = *GetCamera();
    // Through the scope the shot goes straight ahead from the camera; without it, through the
    // point on the screen that the gun controller gives.
    const Ray ray = IsZoomed() ? Ray{eye.Owner().Position(), eye.Owner().Forward()}
                               : eye.ToRay(gunController->GetShootPosition(zoomStatus));
    const bool isWinShot = BulletHelper::DetectCollision(ray.origin, ray.direction);
    GameStatusHolder& status = global<GameStatusHolder>();
    // A winning hit 20 metres away goes to the kill cam and returns before HandleShot, so no bolt
    // is worked and no alarm raised here. One at exactly 13 metres still counts as close.
    if (isWinShot && Distance(BulletHelper::HitPoint(), PlayerMoveController::PlayerPosition()) > killCamDistance) {
        status.postGameType = PostGameType::KillCam;
        return KillCamShot();
    }

    if (isWinShot) status.postGameType = PostGameType::CloseWinCam;
    BulletHelper::DoQuickShot();
    ShowShootEfect(1);
    if (isWinShot && Phase::IsEndPending()) {
        Level::GoToPostGameDelayed(2.5f);
        TimeManager::SetTimeScale(Timelines::Enemy, 0.2f);
        // With the scope up, the gun is lowered only when onZoomedOut is raised; Reset clears that
        // wish if a restart comes first.
        if (IsZoomed()) onZoomedOut.Add(this, &Weapon::PlayPutDownAnim);
        else PlayPutDownAnim();
    }
    HandleShot();
}

// The scope stays up; without it the rifle kicks, but no bolt is worked.
void Weapon::ReloadAtOnce() {
    if (!IsZoomed()) weaponAnimator->Trigger("Shoot");
    if (ammoLeftInMagazine == 0) SetAmmo();
    // Replaces the 0 that Shoot has set. With a bolt time of 1.5 and a delay of 0.3 the count
    // starts at 1.2, so CanShoot's time check passes after a little more than 0.3 seconds.
    timeElapsed = GetBoltTime() - ModificatorsManager::GetFloat("perk_instant_reload_delay", 0.3f);
    global<Events>().PostShoot.Raise();
}

void Weapon::HandleShot() {
    // The function may be unset, and calling an empty std::function throws, so it is tested first.
    const bool isReady = reloadsAtOnce && reloadsAtOnce();
    weaponAnimator->Set("InstantReload", isReady);
    if (isReady) return ReloadAtOnce();
    if (IsZoomed()) shotDelay = Start(DelayedShootAnim(zoomDelay));
    else ShootAnim();
    global<Events>().onHandsBusy.Raise(true);
    WaitForIdle();
    if (!Level::IsMatch()) AlertEnemies();
    global<Events>().PostShoot.Raise();
}

void Weapon::AlertEnemies() {
    // The shot that is kept silent also switches the buff off.
    if (global<GameStatusHolder>().silentShotActive) return GameStatusHolder::DisableSilentShotBuff();
    global<Events>().ShootAlertEvent.Raise();
}

Sequence Weapon::DelayedShootAnim(float delay) {
    co_await TimeWait(Timelines::Global, delay);
    ShootAnim();
}

void Weapon::ShootAnim() {
    SuspendScope();
    weaponAnimator->Trigger("Shoot");
}

// Covers the gaps in which weaponState still shows the old state: the scope's delay after a shot,
// a trigger not yet consumed, and a transition under way.
bool Weapon::IsAboutToMove() const {
    return shotDelay.IsRunning() || weaponAnimator->Get("Shoot") > 0 || weaponAnimator->IsInTransition();
}

void Weapon::KillCamShot() { Phase::Enter(LevelPhase::KillCam); }

void Weapon::ShowShootEfect(float playbackSpeed) {
    weaponEffects->ShootEffect(playbackSpeed, weaponState == WeaponState::Zoomed);
}

void Weapon::ShootState() { SetState(WeaponState::Shot); }

void Weapon::BoltState() {
    SetState(WeaponState::Bolt);
    weaponEffects->PlayReloadSound(GetBoltSpeed(), boltActionSoundSample);
    global<Events>().onHandsFree.Raise();
}

void Weapon::QTEShoot() {
    AlertEnemies();
    global<Events>().PostShoot.Raise();
    SetAmmoLeft(ammoLeftInMagazine - 1);
    // Leaves no empty magazine behind: the last round takes it from 1 to 0, and it is filled at
    // once without a reload.
    if (ammoLeftInMagazine < 1) SetAmmo();
}

void Weapon::QTEAfterShot() {
    SetState(WeaponState::Shot);  // its animator reports it too late for a press in this frame
    weaponAnimator->Play("WeaponBase.ShotSeen");
}

}
