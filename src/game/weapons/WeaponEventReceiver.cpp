// The gun's animator tells the weapon where it is: its states through WeaponBehaviour, its clips by their calls.
#include "engine/animation/StateBehaviour.h"
#include "engine/core/Describe.h"
#include "game/weapons/Weapon.h"

namespace game {

// Stands between the animator and the weapon: behaviours and clips call its operations, and each
// one passes the report on to the Weapon method that handles it, or drops it.
class WeaponEventReceiver : public Component {
public:
    void ZoomInState() { controller->GunViewPlayZoomIn(); }
    void ZoomOutState() { controller->GunViewPlayZoomOut(); }
    void ZoomedState() { controller->ZoomedState(); }
    void ZoomedOutState() {}
    void IdleState() { controller->IdleState(); }
    void ShootState() { controller->ShootState(); }
    void BoltState() { controller->BoltState(); }
    void ReloadState() { controller->ReloadState(); }
    void ReloadStateExit() { controller->ReloadStateExit(); }
    void ZoomInProgress(float progress) { controller->ZoomProgress(progress, true); }
    void ZoomOutProgress(float progress) { controller->ZoomProgress(progress, false); }

    // By the clips.
    void ReceiverReloaded() { controller->ReloadComplete(); }
    // The empty operations give a clip's call something to land on; the weapon takes no part in
    // these moments.
    void ReceiverZoomOutComplete() {}
    void ReceiverReadyToShoot() {}
    void ReceiverQTEReloadActive() {}
    void ReceiverQTEReloadDisable() {}

protected:
    void Started() override {
        // State reports are queued by CallLater, so a reset can overtake them. Without the
        // cancelling, a late BoltState could set a weapon that has just been reset back to Bolt.
        controller->wasReset.Add(this, [this] { CancelCalls(); });
    }

private:
    Ref<Weapon> controller;
    DESCRIBED(WeaponEventReceiver)
};

DESCRIBE(WeaponEventReceiver, Component) {
    FIELDS(controller);
    // WeaponBehaviour finds these by the text in actionEnter and actionExit, so renaming one means
    // changing that text too.
    OPERATIONS(ZoomInState, ZoomOutState, ZoomedState, ZoomedOutState, IdleState, ShootState, BoltState, ReloadState,
               ReloadStateExit, ZoomInProgress, ZoomOutProgress, ReceiverReloaded, ReceiverZoomOutComplete,
               ReceiverReadyToShoot, ReceiverQTEReloadActive, ReceiverQTEReloadDisable);
}

// Its reports come after the animator has moved on, since they may set it to another state.
class WeaponBehaviour : public StateBehaviour {
public:
    void Entered(const Animator::State&) override { Report(actionEnter); }
    void Left(const Animator::State&) override { Report(actionExit); }
    void Updated(const Animator::State& state) override {
        if (!updateStateEnabled) return;
        const auto receiver = Owner().Get<WeaponEventReceiver>();
        // A state's time can run past its end while the animator stays in it; 1.3 is passed on as
        // 1.
        const float progress = std::min(state.time, 1.f);
        isZoomIn ? receiver->ZoomInProgress(progress) : receiver->ZoomOutProgress(progress);
    }

private:
    // A state with an empty name reports nothing. Progress doesn't come this way: Updated calls
    // the receiver directly, in the same frame.
    void Report(const std::string& operation) const {
        if (!operation.empty()) Owner().Get<WeaponEventReceiver>()->CallLater(operation, 0);
    }

    std::string actionEnter, actionExit;
    bool updateStateEnabled = false, isZoomIn = false;
    DESCRIBED(WeaponBehaviour)
};

DESCRIBE(WeaponBehaviour, StateBehaviour) { FIELDS(actionEnter, actionExit, updateStateEnabled, isZoomIn); }

}
