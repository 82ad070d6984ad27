// The player's gun in a level: its magazine, its zoom and a small state machine that follows the gun's animator. The
// weapon asks the animator by triggers; the animator's states report back through WeaponEventReceiver. The other
// fighters of a match only show a rifle.
#pragma once

#include "engine/core/Curve.h"
#include "engine/core/SharedEvent.h"
#include "game/foundation/ResetHandler.h"
#include "game/foundation/TimeManager.h"
#include "game/player/WeaponStats.h"

#include <functional>

namespace engine {
class Animator;
class Camera;
}

namespace game {

class FPSController;
class GunController;
class WeaponEffects;
class WeaponShootHelper;

enum class ZoomStatus { Zoomed, UnZoomed };
enum class ScopeState { Closed, Opening, Open, Closing };

class Weapon : public Component, public IReset, public ITime {
public:
    enum class WeaponState { Idle, ZoomIn, ZoomOut, Zoomed, Reload, Bolt, Shot };

    struct Events {  // global<Weapon::Events>()
        SharedEvent<> InitEvent;
        SharedEvent<> ShootAlertEvent;                            // the enemies hear a shot
        SharedEvent<> PostShoot;                                  // a shot has been handled
        SharedEvent<int> onRoundsChanged;                         // so many are left
        SharedEvent<bool> onHandsBusy;                            // true: he may step aside meanwhile
        SharedEvent<> onHandsFree;                                // for what the weapon's state allows
        SharedEvent<> onScopeEnabledStart, onScopeDisabledStart;  // a zoom begins
        SharedEvent<float> onScopeNears;                          // the eye's way to it, 0 to 1, in each frame
        SharedEvent<> onScopeEnabled, onScopeDisabled;            // the scope view is on, is off
        SharedEvent<> onScopeShrinks;                             // until who shows it calls ScopeHasClosed
    };

    Event<WeaponState> onWeaponStateChanged;
    Event<float> onZoomChanged;  // by the player: 2 and more
    Event<> wasReset;            // what its animator was about to report no longer counts
    float lastTimeShoot = 0;     // when the enemies heard the first shot of the level; 0: not yet

    void Init(const WeaponStats& equippedGun, const Ref<GunController>& gunController,
              const Ref<FPSController>& fpsController);
    void ResetToDefault() override { Reset(); }
    void Reset();  // for a start or restart of the level

    // State.
    WeaponState GetState() const { return weaponState; }
    bool IsInState(WeaponState state) const { return weaponState == state; }
    ScopeState Scope() const;                                           // does he look through it?
    bool IsZoomed() const { return zoomStatus == ZoomStatus::Zoomed; }  // its view is on, also while that shrinks
    bool CanReload() const;
    void WaitForIdle();  // the hands are free once the weapon is idle

    // Firing.
    void TryShoot();
    bool IsLocked() const;
    bool CanShoot() const;
    void KillCamShot();
    void ShowShootEfect(float playbackSpeed);

    // Zoom and reload; players come through GunController.
    void PressZoom();  // one that comes too early waits
    void Zoom();       // opens or closes the scope; a busy rifle opens it as soon as it is ready
    bool CanZoom() const;
    bool HasQueuedZoom() const { return queuedZoom.IsRunning(); }  // the scope opens by itself: its button shows it
    bool IsZoomAwaited() const { return earlyPress.IsRunning() || HasQueuedZoom(); }
    bool ZoomChangeSupressed() const;
    bool ZoomWithJoystick(float value);  // true: suppressed, or at a limit
    void ResetQueuedZoom();              // nothing waits any more
    void BreakOffZoom();                 // a scope that is still opening goes back the way it came
    void ScopeHasClosed();               // the rifle at hand shows in its eyepiece what the scope showed
    void SetCurrentZoom(float zoom);
    void Reload();

    // Numbers.
    const WeaponStats& EquippedGun() const { return equippedGun; }
    int GetClipSize() const { return clipSize; }
    int GetAmmoLeft() const { return ammoLeftInMagazine; }
    void SetAmmo();  // a full magazine
    float GetCurrentZoom() const { return currentZoom; }
    float GetMinimalZoom() const { return minimalZoom; }
    float GetMaxZoom() const { return equippedGun.gunStats.maxZoom; }
    float GetDamage() const { return equippedGun.gunStats.damage; }
    float GetStability() const { return equippedGun.gunStats.stability; }
    float GetBoltSpeed() const { return equippedGun.boltSpeed * boltFactor; }
    float GetBoltTime() const { return equippedGun.boltTime / boltFactor; }
    float GetReloadSpeed() const;
    float GetMinimalScale() const;  // of the HUD's scope when it begins to open
    float GetGunCamBaseFov() const { return gunCamBaseFov; }
    static float ForScreen(float at4_3, float at16_9);  // what lies between them for the shape of the screen
    Ref<Camera> GetCamera() const;
    Ref<WeaponEffects> Effects() const { return weaponEffects; }
    Ref<WeaponShootHelper> ShootHelper() const { return weaponShootHelper; }
    float GetWeaponScale() const { return weaponScale; }

    // A match's perks.
    void SetSpeeds(float bolt, float reload);  // factors
    std::function<bool()> reloadsAtOnce;       // asked after each shot: the next round is in place

    // Close fights and kill cams.
    void ResetWeaponState();  // stops what is under way and drops the scope
    void ShowFPSEnd();
    void ForceIdle();
    void QTEShoot();
    void QTEAfterShot();  // works the bolt
    void QTEEnded();
    void PlayPutDownAnim();
    void ForceWeaponDown();
    void PlayPutUpAnim();

    void EnableTimeManipulations() { timeManipulationEnabled = true; }
    void DisableTimeManipulations() { timeManipulationEnabled = false; }
    void StopTime(Timelines from) override;
    void StartTime(Timelines from, float scale) override;
    void SetTime(Timelines from, float scale) override;

    // Reports of the animator.
    void IdleState();
    void ShootState();
    void BoltState();
    void ReloadState();
    void ReloadStateExit();
    void ReloadComplete() { SetAmmo(); }
    void GunViewPlayZoomIn();
    void GunViewPlayZoomOut();
    void ZoomedState();
    void ZoomProgress(float progress, bool isZoomIn);

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Destroyed() override;
    void Frame() override;

private:
    void SetState(WeaponState state);
    void SetZoomStatus(ZoomStatus status);
    void SetAmmoLeft(int rounds);
    void LoadGunData(const WeaponStats& gun);
    void WriteGunToAnimator();  // also after the animator has forgotten its parameters
    void ApplyTime(float scale);

    void Shoot();
    void HandleShot();
    void ReloadAtOnce();
    void ShootAnim();
    bool IsAboutToMove() const;  // its state doesn't tell it yet
    void AlertEnemies();

    bool IsSteady() const;  // a press counts at once
    bool CanOpenScope() const;
    void QueueZoom();
    void OpenScope();
    void CloseScope();
    void SuspendScope();  // for a shot or a reload: it comes back by itself
    void LeaveScope();
    void DeactivateScope();
    void ZoomedOutState();
    void DisableBlur();
    void SetZoomCameraFov();
    void ForceZoomFov();

    Sequence PressSoon();
    Sequence OpenSoon();
    Sequence IdleSettling();
    Sequence DelayedShootAnim(float delay);
    Sequence ScopeFade(bool isIn);

    Ref<Camera> gunViewCamera;
    float fov4_3 = 40, fov16_9 = 40;  // of the gun's camera, by the shape of the screen
    Curve fovCurve;                   // of the zoom animation, over 0 to 1
    float weaponScale = 1;
    float boltActionSoundSample = 0;  // where in the reload sound the bolt begins, in seconds
    Ref<Animator> weaponAnimator;
    Ref<WeaponEffects> weaponEffects;
    Ref<WeaponShootHelper> weaponShootHelper;

    Ref<GunController> gunController;
    Ref<FPSController> fpsController;
    WeaponStats equippedGun;
    int clipSize = 0, ammoLeftInMagazine = 0;

    WeaponState weaponState = WeaponState::Idle;
    ZoomStatus zoomStatus = ZoomStatus::UnZoomed;
    bool zoomed = false;        // what the player wants
    float open = 0, glass = 0;  // how far the eye is at the scope, and its glass has faded in
    bool initialized = false;
    float timeElapsed = 1000;  // since the last shot; the first one may come at once
    float boltFactor = 1, reloadFactor = 1;
    float timeScale = 1;
    bool timeManipulationEnabled = true;

    float currentZoom = 2, minimalZoom = 2;
    float desiredFOV = 20, fovVelocity = 0;
    float baseFOV = 48, gunCamBaseFov = 40;
    Event<> onZoomedOut;
    double timePressed = -1000, timeZoom = -1000;  // of the last press, and of the last one that counted or shot
    Run earlyPress, queuedZoom;
    Run scopeFade, shotDelay;
    DESCRIBED(Weapon)
};
ENUM_NAMES(Weapon::WeaponState, Idle, ZoomIn, ZoomOut, Zoomed, Reload, Bolt, Shot)

}
