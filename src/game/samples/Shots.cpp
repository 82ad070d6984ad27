// Parts for a scene that tells of a shot: the flash, the bullet's way, and a creature that comes for the shooter.
#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/core/Curve.h"
#include "engine/core/Random.h"
#include "engine/draw/Light.h"
#include "engine/draw/Renderer.h"
#include "game/moments/BossPresentation.h"

namespace game {

namespace {

class MuzzleFlashAnimate : public Component {  // each time of another size, and turned another way
public:
    Sequence MuzzleShow() {
        const float size = RandomReal(0.5f, 1);
        Owner().scale = {size, size, size};
        const Vec3 turned = Owner().turn.ToEuler();
        Owner().turn = Quat::FromEuler({turned.x, turned.y, RandomReal(0, 90)});
        Show(true);
        co_await Seconds(0.025f);
        Show(false);
    }

private:
    void Show(bool isShown) {
        Owner().Get<Renderer>()->SetEnabled(isShown);
        if (_light) _light->SetEnabled(isShown);
    }

    Ref<Lamp> _light;
    DESCRIBED(MuzzleFlashAnimate)
};
DESCRIBE(MuzzleFlashAnimate, Component) {
    FIELDS(_light);
    OPERATIONS(MuzzleShow);
}

class BulletController : public Component {  // flies to a place, as fast as its curve says
public:
    void StartAnimation() { Tell("Start"); }
    void Move(Vec3 position) {
        Stop(flight);  // two at once would fly twice as fast
        flight = Start(Fly(position));
    }

private:
    Sequence Fly(Vec3 position) {
        const float whole = Distance(Owner().Position(), position);
        bool isNear = false;
        for (float time = 0, covered = 0, speed = 0; time < curveTime || covered < whole; time += FrameTime()) {
            if (time < curveTime) speed = speedCurve.At(time / curveTime) * maxSpeed;
            const float step = std::min(speed * FrameTime(), whole - covered);
            if (speed <= 0 && time >= curveTime) co_return;  // it would hang there for ever
            covered += step;
            Owner().SetPosition(Owner().Position() + Normalized(position - Owner().Position()) * step);
            if (time >= curveTime && covered >= whole - dist && !std::exchange(isNear, true)) Tell("Dist");
            co_await NextFrame();
        }
        if (!isNear) Tell("Dist");  // it came there before its curve had ended
    }

    void Tell(const char* trigger) {
        if (bulletAnimator) bulletAnimator->Trigger(trigger);
    }

    Curve speedCurve{{{0, 0}, {1, 1}}};
    float maxSpeed = 10, curveTime = 3;  // metres a second, seconds
    float dist = 3;                      // before the place it tells its animator
    Ref<Animator> bulletAnimator;
    Run flight;
    DESCRIBED(BulletController)
};
DESCRIBE(BulletController, Component) {
    FIELDS(speedCurve, maxSpeed, curveTime, dist, bulletAnimator);
    OPERATIONS(StartAnimation, Move);
}

// A creature runs, then time slows down for it and for the boss who makes his entrance, and it roars.
class runRawrrrSloMo : public Component {
public:
    void StartAnim() { Start(DinoRunAndDeath()); }
    Sequence Anim(float animationTime) {  // time slows down, in so many seconds
        const Ref<BossPresentation> entrance = Find<BossPresentation>();
        for (float time = 0; time < animationTime; time += FrameTime()) {
            anim->speed = animCurve.At(time / animationTime);
            if (entrance) entrance->Owner().Get<ClipPlayer>()->speed = anim->speed;
            co_await NextFrame();
        }
    }

protected:
    void Started() override {
        if (start) StartAnim();
    }

private:
    Sequence DinoRunAndDeath() {
        co_await NextFrame();
        anim->Set("Speed", 100);
        co_await Seconds(deadTime);
        anim->Set("Rawrrr", 1);
        co_await Anim(timeSlowMo);
    }

    Ref<Animator> anim;
    float deadTime = 2, timeSlowMo = 2;  // seconds
    Curve animCurve{{{0, 1}, {1, 0.2f}}};
    bool start = false;  // by itself
    DESCRIBED(runRawrrrSloMo)
};
DESCRIBE(runRawrrrSloMo, Component) {
    FIELDS(anim, deadTime, timeSlowMo, animCurve, start);
    OPERATIONS(StartAnim, Anim);
}

}

}
