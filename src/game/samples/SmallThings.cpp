// One-purpose parts for scenes.
#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Reach.h"
#include "engine/core/Curve.h"
#include "engine/draw/Particles.h"
#include "engine/draw/TextRenderer.h"
#include "engine/physics/Physics.h"

#include <cmath>
#include <stdexcept>

namespace game {

namespace {

void CallSoon(const Object& script, const std::string& methodName) {  // of whichever component has it
    for (const auto& component : script.Components())
        if (component->CountArguments(methodName) >= 0) return component->CallLater(methodName, 0);
    throw std::runtime_error("'" + script.name + "' has no operation '" + methodName + "'");
}

class CollisionDetector : public Component {  // calls an object elsewhere when somebody enters its trigger; once
protected:
    void TriggerEntered(Object& /*other*/) override {
        Owner().SetActive(false);
        CallSoon(*script, methodName);
    }

private:
    Ref<Object> script;
    std::string methodName;
    DESCRIBED(CollisionDetector)
};
DESCRIBE(CollisionDetector, Component) { FIELDS(script, methodName); }

class AnimationEventReceiver : public Component {  // by it a clip calls an object elsewhere: [0.3, Raise(Open)]
public:
    void Raise(const std::string& methodName) { CallSoon(*script, methodName); }

private:
    Ref<Object> script;
    DESCRIBED(AnimationEventReceiver)
};
DESCRIBE(AnimationEventReceiver, Component) {
    FIELDS(script);
    OPERATIONS(Raise);
}

class DestroyAfter : public Component {
protected:
    void Started() override { CallLater(&DestroyAfter::DestroyAfterTime, waitTIme); }

private:
    void DestroyAfterTime() { Owner().Destroy(); }

    float waitTIme = 1;
    DESCRIBED(DestroyAfter)
};
DESCRIBE(DestroyAfter, Component) {
    FIELDS(waitTIme);
    OPERATIONS(DestroyAfterTime);
}

class AssetBundleShaderConnector : public Component {  // materials get shaders by name, wherever the two come from
public:
    struct MaterialShaderPair {
        Resource<Material> material;
        std::string shaderName;
        DESCRIBED(MaterialShaderPair)
    };

protected:
    void Started() override {
        for (const auto& [material, shaderName] : pairs)
            if (material) material->shader = shaderName;
    }

private:
    std::vector<MaterialShaderPair> pairs;
    DESCRIBED(AssetBundleShaderConnector)
};
DESCRIBE(AssetBundleShaderConnector::MaterialShaderPair) { FIELDS(material, shaderName); }
DESCRIBE(AssetBundleShaderConnector, Component) { FIELDS(pairs); }

class ComboOrderSetter : public Component {  // a text that is drawn over the particles around it
protected:
    void Created() override {
        const auto comboText = Owner().Get<TextRenderer>();
        comboText->OwnMaterial().queue = particles->OwnMaterial().queue;
        comboText->order = particles->order + 1;
    }

private:
    Ref<Particles> particles;
    DESCRIBED(ComboOrderSetter)
};
DESCRIBE(ComboOrderSetter, Component) { FIELDS(particles); }

class AimHelper : public Component {  // goes back to its place some time after it was pushed away
public:
    void StartAim() {
        Owner().SetActive(true);
        aiming = true;
        buffor = 0;
    }
    void StopAim() {
        aiming = false;
        Owner().SetActive(false);
    }
    void SetStartPos(Vec3 place) { Owner().SetPosition(startPos = place); }
    void AddBuffor(float waits) { buffor = Clamp(buffor + waits, 0, maxBuffor); }

protected:
    void Created() override { startPos = Owner().Position(); }
    void Frame() override {
        if (buffor > 0) buffor -= bufforEmptyingSpeed * FrameTime();
        else if (aiming) GoBack();
    }

private:
    void GoBack() {
        const Vec3 at = Owner().Position();
        const Vec3 way = Smooth(at, startPos, velocity, smoothTime, FrameTime()) - at;
        const float most = maxSpeed * FrameTime();
        const float part = Length(way) > most ? most / Length(way) : 1;
        velocity = velocity * part;
        Owner().SetPosition(at + way * part);
    }

    float smoothTime = 0.2f, maxSpeed = 1;  // metres a second
    float bufforEmptyingSpeed = 2, maxBuffor = 2;
    bool aiming = false;  // until it is told to go back
    float buffor = 1;
    Vec3 startPos, velocity;
    DESCRIBED(AimHelper)
};
DESCRIBE(AimHelper, Component) {
    FIELDS(smoothTime, maxSpeed, bufforEmptyingSpeed, maxBuffor, aiming);
    UNSAVED(buffor);
    OPERATIONS(StartAim, StopAim, SetStartPos, AddBuffor);
}

// To and fro by its curve, which repeats, around the place where it began; until it is stopped or switched off. Once its
// condition fails, it comes to rest near that place.
class OscilateEffect : public Component {
public:
    enum class Direction { Horizontal, Vertical };

    void StartAnim() {
        runCondition = true;
        isAtRest = false;
        time = 0;
    }
    void StopAnim() {
        isAtRest = true;
        basePos.reset();
    }
    void SetRunCondition(bool holds) { runCondition = holds; }

protected:
    void Disabled() override { StopAnim(); }
    void Frame() override {
        constexpr float nearEnough = 0.05f;
        const float period = animCurve.keys.empty() ? 0 : animCurve.keys.back().time;
        if (isAtRest) return;
        if (!basePos) basePos = Along();
        if (period > 0) time = std::fmod(time + FrameTime() / (runCondition ? animTime : endTime), period);
        const float value = animCurve.At(time);
        Along() = *basePos + value * maxOscilate;
        if (!runCondition && std::abs(value) < nearEnough) StopAnim();
    }

private:
    float& Along() { return direction == Direction::Horizontal ? Owner().at.x : Owner().at.y; }

    Curve animCurve{{{0, 1}, {1, 1}}};  // left out, it only moves aside
    Direction direction = Direction::Horizontal;
    float maxOscilate = 1, animTime = 1, endTime = 1;  // seconds for each unit of the curve
    std::optional<float> basePos;                      // none while it rests
    float time = 0;
    bool runCondition = true, isAtRest = false;
    DESCRIBED(OscilateEffect)
};
ENUM_NAMES(OscilateEffect::Direction, Horizontal, Vertical)
DESCRIBE(OscilateEffect, Component) {
    FIELDS(animCurve, direction, maxOscilate, animTime, endTime, runCondition);
    UNSAVED(isAtRest);
    OPERATIONS(StartAnim, StopAnim, SetRunCondition);
}

class IKControl : public Component {  // a body's hands lie where they are wanted, whatever its clip does with the arms
public:
    void Reload() {
        if (anim) anim->Play();
        if (const auto animator = Owner().Get<Animator>()) animator->Trigger("Shoot");
    }

protected:
    void LateFrame() override {
        if (!ikActive || !leftHandObj || !Owner().Get<Animator>()) return;
        Hold("_left", useGun1 ? leftHandObj : leftHandObj2);
        Hold("_right", useGun1 ? rightHandObj : rightHandObj2);
        if (gun1) gun1->SetActive(useGun1);
        if (gun2) gun2->SetActive(!useGun1);
    }

private:
    void Hold(const std::string& side, const Ref<Object>& goal) {
        if (!goal) return;
        const Ref<Object> upper = Owner().FindChild(shoulders + side + "/arm" + side);
        const Ref<Object> lower = upper->FindChild("forearm" + side), hand = lower->FindChild("hand" + side);
        Reach(*upper, *lower, *hand, goal->Position());
        hand->SetRotation(goal->Rotation());
    }

    std::string shoulders = "root/hips/spine1/spine2/spine3/shoulder";
    Ref<ClipPlayer> anim;  // of the rifle
    bool ikActive = true, useGun1 = true;
    Ref<Object> gun1, gun2, leftHandObj, rightHandObj, leftHandObj2, rightHandObj2;
    DESCRIBED(IKControl)
};
DESCRIBE(IKControl, Component) {
    FIELDS(shoulders, anim, ikActive, useGun1, gun1, gun2, leftHandObj, rightHandObj, leftHandObj2, rightHandObj2);
    OPERATIONS(Reload);
}

}

}
