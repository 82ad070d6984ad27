// The film of a shot that animators lead: their clips call its steps. (The hunts' own film: moments/KillCamSequence)
#include "engine/animation/Animator.h"
#include "engine/core/Curve.h"
#include "engine/draw/Camera.h"
#include "engine/gui/Gui.h"
#include "game/foundation/Ground.h"
#include "game/level/Level.h"
#include "game/meshcast/Shot.h"
#include "game/moments/KillCamManager.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/PlayerMoveController.h"
#include "game/weapons/Weapon.h"

namespace game {

namespace {

class DinoCameraLook : public Component {  // turns around what it looks at, until it is told to stop
public:
    bool clockwiseDirection = true;

    void SetLookTarget(const Ref<Object>& point) {
        target = point;
        Look();  // before its first picture
        global<KillCamManager::Events>().BulletHitEvent.Raise();
    }
    void OnCollissionDetected() {
        if (std::exchange(rotateEnabled, false)) Start(SlowDown());
    }
    Sequence SlowDown() {
        for (; rotateSpeed > 0; co_await NextFrame()) rotateSpeed -= slowDownSpeed * FrameTime();
        rotateSpeed = 0;
    }

protected:
    void Frame() override {
        const float turned = rotateSpeed * FrameTime();
        Owner().turn = Owner().turn * Quat::FromEuler({0, clockwiseDirection ? turned : -turned, 0});
    }
    void LateFrame() override {
        if (const auto level = Level::Current(); level && shake) shake->at = level->cameras->GetFPSCamTransform()->at;
        Look();
    }

private:
    void Look() {
        if (lookAt && target) lookAt->LookAt(target->Position());
    }

    float rotateSpeed = 10, slowDownSpeed = 5;  // degrees a second, and how many of them it loses in each
    Ref<Object> lookAt, target;                 // the first one hangs below it
    Ref<Object> shake;                          // shakes as the hunter's own view does
    bool rotateEnabled = true;                  // it may still be stopped
    DESCRIBED(DinoCameraLook)
};
DESCRIBE(DinoCameraLook, Component) {
    FIELDS(rotateSpeed, clockwiseDirection, slowDownSpeed, lookAt, shake, rotateEnabled);
    OPERATIONS(OnCollissionDetected, SlowDown);
}

class KillShootCamera : public Component {
public:
    void StartAnimation() {
        Owner().SetActive(true);
        animator->Trigger("SniperCamStart");
    }
    void ShowBullet() {
        const Vec3 barrel = barrelEnd->Position();
        bullet->SetPosition(barrel + Normalized(bulletTarget->Position() - barrel) * 0.1f);
        bullet->SetParent(Owner());  // it may have hung in the rifle
        bullet->LookAt(bulletTarget->Position());
        bullet->SetActive(true);
        Stop(flight);
        flight = Start(MoveBullet());
    }
    void SwitchToBulletCamera() {
        bulletCamera->SetEnabled(true);
        animator->Trigger("BulletCamStart");
    }
    void GuiCamOff() {
        if (const auto level = Level::Current()) level->cameras->DisableGUICam();
    }
    void ShowDinoCam() {  // on the side where nothing stands in its way
        const Ref<Object> view = Copy(dinoCam, enemy);
        Vec3 place = bulletTarget->Position();
        if (enemy) place.y = enemy->Position().y;  // at its feet
        view->SetPosition(place);
        const Vec3 shooter = Level::Current() ? PlayerMoveController::PlayerPosition() : barrelEnd->Position();
        const Quat back = Quat::Looking(shooter - view->Position());
        const auto turned = [&](float degrees) { return back * Quat::About({0, 1, 0}, degrees) * Vec3{0, 0, 1}; };
        const bool isFree = !CastRay({view->Position(), turned(angle)}, raycastDistance, 1);
        view->SetRotation(Quat::Looking(turned(isFree ? angle : -angle)));
        const auto look = view->Get<DinoCameraLook>();
        look->clockwiseDirection = isFree;
        look->SetLookTarget(bulletTarget);
    }

protected:
    void Frame() override {
        if (bulletModel)
            bulletModel->turn = bulletModel->turn * Quat::FromEuler({0, 0, bulletRotateSpeed * FrameTime()});
    }

private:
    Sequence MoveBullet() {
        float speed = 0;
        for (float time = 0;; time += FrameTime()) {
            const bool isStarting = time < periodStartCurve;
            if (isStarting) speed = bulletStartCurve.At(time / periodStartCurve) * maxSpeed;
            else if (speed <= 0 || Distance(bullet->Position(), bulletTarget->Position()) < distanceEndCurve) co_return;
            bullet->SetPosition(MoveTowards(bullet->Position(), bulletTarget->Position(), speed * FrameTime()));
            co_await NextFrame();
        }
    }

    Ref<Animator> animator;
    Ref<Object> barrelEnd, bulletTarget;  // from where the bullet flies, and to where
    Ref<Object> enemy;                    // who is hit there
    Ref<Object> bullet, bulletModel;      // the second one spins
    Ref<Camera> bulletCamera;
    Ref<Object> dinoCam;                        // a template with a DinoCameraLook
    float bulletRotateSpeed = 0.2f;             // degrees a second
    Curve bulletStartCurve{{{0, 0}, {1, 1}}};   // of the speed
    float periodStartCurve = 1, maxSpeed = 10;  // seconds, metres a second
    float distanceEndCurve = 1;                 // before its target it stops
    float raycastDistance = 8, angle = 45;      // of the view beside the target
    Run flight;
    DESCRIBED(KillShootCamera)
};
DESCRIBE(KillShootCamera, Component) {
    FIELDS(animator, barrelEnd, bulletTarget, enemy, bullet, bulletModel, bulletCamera, dinoCam, bulletRotateSpeed,
           bulletStartCurve, periodStartCurve, maxSpeed, distanceEndCurve, raycastDistance, angle);
    OPERATIONS(StartAnimation, ShowBullet, SwitchToBulletCamera, GuiCamOff, ShowDinoCam);
}

class KillShot : public Component {  // a button that begins such a film, or once more that of the hunt's last shot
public:
    void Click() {
        if (killCamShot) {
            const auto& hit = global<Shot>().bestHit;
            if (hit && hit->drcmObject) Level::Current()->rifle->KillCamShot();
            return;
        }
        if (animCams) animCams->Trigger("KillStart");
        if (animMuzzle) animMuzzle->Trigger("KillStartM");
    }

protected:
    void Gui() override {
        if (gui::Button("klik", {80, 80, 80, 80})) Click();
    }

private:
    bool killCamShot = false;
    Ref<Animator> animCams, animMuzzle;
    DESCRIBED(KillShot)
};
DESCRIBE(KillShot, Component) {
    FIELDS(killCamShot, animCams, animMuzzle);
    OPERATIONS(Click);
}

}

}
