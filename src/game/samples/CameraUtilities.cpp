// Small helpers for cameras and what goes with them in presentations.
#include "engine/core/Curve.h"
#include "engine/draw/Camera.h"
#include "game/enemies/EnemyProperties.h"
#include "game/foundation/Phase.h"
#include "game/level/Level.h"
#include "game/weapons/CameraHolder.h"

#include <cmath>
#include <numbers>

namespace game {

namespace {

constexpr float toRadians = std::numbers::pi_v<float> / 180;

// Created notes how much height the camera sees at the target's distance. Frame then changes
// distance and angle against each other so that this height stays the same: the target keeps its
// size while the perspective around it changes. It is the target that moves, not the camera.
class CameraFovCalc : public Component {  // a camera that comes nearer while what it looks at keeps its size
public:
    // ForceFov takes forceDistance and works out the angle; ForceDistance takes forceFov and works
    // out the distance. ZoomFov reads the angle from the curve and moves the target to suit, while
    // Testmode sets that angle and leaves the target where it is.
    enum class CalcMode { None, ForceFov, ForceDistance, ZoomFov, Testmode };

    // Half the angle spans half the height, hence the halving and doubling: 10 m away at 60
    // degrees it is 2 * 10 * tan 30°, about 11.55 m. The next two methods solve the same equation
    // for the angle and for the distance.
    static float FrustumHeightAtDistance(float distance, float fov) {
        return 2 * distance * std::tan(fov / 2 * toRadians);
    }
    static float FOVForHeightAndDistance(float height, float distance) {
        return 2 * std::atan(height / 2 / distance) / toRadians;
    }
    static float DistanceFromFovAndHeight(float height, float fov) {
        return height / 2 / std::tan(fov / 2 * toRadians);
    }

protected:
    // The target must be set by now, and its distance and the camera's angle at this moment fix
    // the size that is kept later.
    void Created() override {
        if (!cam) cam = Owner().Get<Camera>();
        initHeight = FrustumHeightAtDistance(DistanceToTarget(), cam->fieldOfView);
    }
    void Frame() override {
        // In these two modes the curve overwrites forceFov in each frame, so a value set by hand
        // doesn't last.
        if (mode == CalcMode::ZoomFov || mode == CalcMode::Testmode) forceFov = fovCurve.At(zoomMult);
        if (mode == CalcMode::ForceFov) {
            // The target moves first, since the angle is worked out from the distance measured
            // afterwards.
            SetTargetZ(forceDistance);
            cam->fieldOfView = FOVForHeightAndDistance(initHeight, DistanceToTarget());
        } else if (mode != CalcMode::None) {
            cam->fieldOfView = forceFov;
        }
        if (mode == CalcMode::ForceDistance) SetTargetZ(DistanceFromFovAndHeight(initHeight, forceFov));
        // A sizeMult of 2 asks for twice the height in view, so the target goes twice as far away
        // and looks half as large.
        if (mode == CalcMode::ZoomFov) SetTargetZ(DistanceFromFovAndHeight(initHeight * sizeMult, forceFov));
        currentDistance = DistanceToTarget();
        currentFov = cam->fieldOfView;
        // Maps the picture's height to -1 to 1 with 0 in the middle. A top at 810 of 1080 pixels
        // gives 0.5: a target centred in the picture then fills half its height.
        if (sizeTarget) currentTargetSize = 2 * cam->ToScreen(sizeTarget->Position()).y / cam->Size().y - 1;
    }

private:
    float DistanceToTarget() const { return Distance(Owner().Position(), target->Position()); }
    // Writes a world coordinate, so the result equals a distance only for a camera at z 0 with the
    // target straight along that axis.
    void SetTargetZ(float z) {
        Vec3 at = target->Position();
        at.z = z;
        target->SetPosition(at);
    }

    Ref<Object> target, sizeTarget;  // the second stands at its upper end
    Ref<Camera> cam;
    CalcMode mode = CalcMode::None;
    Curve fovCurve;
    float sizeMult = 1, zoomMult = 1, forceFov = 0, forceDistance = 5;
    float initHeight = 0;  // that the camera saw at the target's place
    float currentDistance = 0, currentFov = 0;
    float currentTargetSize = 0;  // of the picture's height
    DESCRIBED(CameraFovCalc)
};
ENUM_NAMES(CameraFovCalc::CalcMode, None, ForceFov, ForceDistance, ZoomFov, Testmode)
DESCRIBE(CameraFovCalc, Component) {
    FIELDS(target, sizeTarget, cam, mode, fovCurve, sizeMult, zoomMult, forceFov, forceDistance);
    UNSAVED(initHeight, currentDistance, currentFov, currentTargetSize);
}

class MoveAtStart : public Component {  // once, when the hunt begins
protected:
    void Started() override { Start(Move()); }

private:
    // The target's place is read only when play begins, so it may move until then. The height is
    // added along the world's y axis, however the target is turned.
    Sequence Move() {
        while (!Phase::IsPlaying()) co_await NextFrame();
        Owner().SetPosition(targetObject->Position() + Vec3{0, height, 0});
        Owner().SetRotation(targetObject->Rotation());
    }

    Ref<Object> targetObject;
    float height = 0;
    DESCRIBED(MoveAtStart)
};
DESCRIBE(MoveAtStart, Component) { FIELDS(targetObject, height); }

class ProjectorPos : public Component {  // stays over an animal's organ
public:
    void Setup() { Follow(HitBoxType::HeartShot); }
    void SetupEnemy1() { Follow(HitBoxType::BrainShot); }

protected:
    void LateFrame() override {
        if (!heart) return;
        const Vec3 at = heart->Position();
        // Only x and z are taken over; the object keeps its own height.
        Owner().SetPosition({at.x, Owner().Position().y, at.z});
    }

private:
    // Looks for the animal among the objects above this one; without one, the organ followed so
    // far stays.
    void Follow(HitBoxType organ) {
        if (const auto animal = Owner().GetAbove<EnemyProperties>()) heart = animal->GetHitBoxTransform(organ);
    }

    Ref<Object> heart;
    DESCRIBED(ProjectorPos)
};
DESCRIBE(ProjectorPos, Component) {
    FIELDS(heart);
    OPERATIONS(Setup, SetupEnemy1);
}

class LookAt : public Component {  // is always turned to its point
protected:
    void LateFrame() override {
        if (point) Owner().LookAt(point->Position());
    }

private:
    Ref<Object> point;
    DESCRIBED(LookAt)
};
DESCRIBE(LookAt, Component) { FIELDS(point); }

class LookAtPlayerCamera : public Component {  // faces who plays, and looks as large at any distance from 20 m on
protected:
    void Created() override { barStartScale = Owner().scale; }
    void LateFrame() override {
        constexpr float nearest = 20;
        const auto level = Level::Current();
        // The level's own camera goes first; the main one serves where there is no level or it has
        // no cameras.
        const Ref<Camera> view = level && level->cameras ? level->cameras->GetFPSCam() : Camera::Main();
        if (!view) return;
        const Vec3 eye = view->Owner().Position();
        Owner().LookAt(eye);
        // The scale grows with the distance, which cancels the shrinking by perspective. Below 20
        // m it stops falling, so at 10 m the object looks twice as large as at 20 m or 40 m.
        const float distance = std::max(nearest, Distance(Owner().Position(), eye));
        // Always worked out from the scale kept in Created, or the factor would pile up from frame
        // to frame. A narrower angle gives a smaller scale, so zooming in doesn't enlarge the
        // object.
        Owner().scale =
            barStartScale *
            (multiplier * CameraFovCalc::FrustumHeightAtDistance(distance, view->fieldOfView * multiplier2));
    }

private:
    float multiplier = 1, multiplier2 = 1;  // of its size, and of the camera's angle
    Vec3 barStartScale;
    DESCRIBED(LookAtPlayerCamera)
};
DESCRIBE(LookAtPlayerCamera, Component) { FIELDS(multiplier, multiplier2); }

class SimpleLookAt : public Component {  // turns smoothly to its target, to each side by half of its range at most
public:
    // Needs a target. The present turn becomes the rest direction first, so the range is measured
    // from it; afterwards the reached turn takes its place and the angles start from zero, without
    // speed left from earlier following.
    void InstantLookAt() {  // from then on its range lies around that direction
        originalRotation = Owner().turn;
        Turn(FindAngles());
        originalRotation = Owner().turn;
        followAngles = followVelocity = {};
    }

protected:
    void Created() override { originalRotation = Owner().turn; }
    void LateFrame() override {
        if (!target) return;
        Vec3 wanted = FindAngles();  // by the shorter way, also behind it
        // With a range of 360, going from 170 to -170 degrees becomes a step of 20 to 190, not a
        // way back through 0.
        wanted.y = followAngles.y + AngleFromTo(followAngles.y, wanted.y);
        Turn(Smooth(followAngles, wanted, followVelocity, followSpeed, FrameTime()));
    }

private:
    // Brings the way to the target into the frame of the rest direction, parent's rotation
    // included, so that the angles are deviations from rest. A target straight to the right gives
    // 90 degrees, which the default range of 120 cuts to 60.
    Vec3 FindAngles() const {
        const Object* parent = Owner().Parent() ? &*Owner().Parent() : nullptr;
        const Quat atRest = parent ? parent->Rotation() * originalRotation : originalRotation;
        const Vec3 way = atRest.Inverse() * (target->Position() - Owner().Position());
        const float yaw = Clamp(std::atan2(way.x, way.z) / toRadians, -rotationRange.y / 2, rotationRange.y / 2);
        // The yaw is taken out before the pitch is measured, so the pitch is what remains to be
        // turned after it. Its sign is reversed because a positive angle about x looks down.
        const Vec3 left = Quat::About({0, 1, 0}, -yaw) * way;
        return {-Clamp(std::atan2(left.y, left.z) / toRadians, -rotationRange.x / 2, rotationRange.x / 2), yaw, 0};
    }
    void Turn(Vec3 angles) {
        followAngles = angles;
        Owner().turn = originalRotation * Quat::FromEuler(angles);
    }

    Ref<Object> target;
    Vec2 rotationRange{60, 120};  // degrees up and down, and sideways
    float followSpeed = 1;        // seconds that it takes
    Vec3 followAngles, followVelocity;
    Quat originalRotation;
    DESCRIBED(SimpleLookAt)
};
DESCRIBE(SimpleLookAt, Component) {
    FIELDS(target, rotationRange, followSpeed);
    OPERATIONS(InstantLookAt);
}

class ShakeCamera : public Component {  // sways for ever: its place, the way it looks, or both
public:
    enum class NoiseType { None, Position, Rotation, Dual };

protected:
    // The sway is added to this fixed start in each frame, so it can't drift. Other changes to a
    // swaying place or turn are overwritten.
    void Started() override {
        position = Owner().at;
        initialAngles = Owner().turn.ToEuler();
    }
    void Frame() override {
        time += FrameTime();
        if (type == NoiseType::Position || type == NoiseType::Dual)
            Owner().at = position + Wander(positionShakeSpeed, positionShakeRange);
        if (type == NoiseType::Rotation || type == NoiseType::Dual)
            Owner().turn = Quat::FromEuler(initialAngles + Wander(rotationShakeSpeed, rotationShakeRange));
    }

private:
    // Noise of 0.75 becomes 0.5, which makes 2 degrees of a range of 4. The channels lie far apart
    // so that the axes move differently; place and turn share them and sway in step at equal
    // speeds.
    Vec3 Wander(float speed, Vec3 range) const {
        const auto along = [&](float channel) { return 2 * Noise(channel, 10 * time * speed) - 1; };
        return Vec3{along(0.3f), along(100.3f), along(200.3f)} * range;
    }

    NoiseType type = NoiseType::Dual;
    float positionShakeSpeed = 0.1f, rotationShakeSpeed = 0.1f;
    Vec3 positionShakeRange{0.1f, 0.1f, 0.1f}, rotationShakeRange{4, 4, 4};  // metres, degrees
    Vec3 position, initialAngles;
    float time = 0;
    DESCRIBED(ShakeCamera)
};
ENUM_NAMES(ShakeCamera::NoiseType, None, Position, Rotation, Dual)
DESCRIBE(ShakeCamera, Component) {
    FIELDS(type, positionShakeSpeed, rotationShakeSpeed, positionShakeRange, rotationShakeRange);
}

// The kick is a step per frame that loses 1% each time and ends at 0.0025. A kick of -0.02 from 0
// thus slides about 1.75 in some 207 frames.
class QucikRoller : public Component {  // slides from 0 to -4 when it is kicked, and slows down
protected:
    void Created() override {
        if (!tr) tr = Owner();
    }
    void Frame() override {
        if (std::abs(kick) <= 0.0025f) return;
        const float wanted = actualPosition + kick;
        tr->at.x = actualPosition = Clamp(wanted, -4, 0);
        // If the clamp has changed the value, an end is reached and the kick is dropped at once.
        kick = actualPosition == wanted ? kick * 0.99f : 0;
    }

private:
    Ref<Object> tr;  // what slides; none: its own object
    float kick = 0, actualPosition = 0;
    DESCRIBED(QucikRoller)
};
DESCRIBE(QucikRoller, Component) { FIELDS(tr, kick, actualPosition); }

class RotationFollow : public Component {  // about the wanted axes
protected:
    // Needs a target. An axis that isn't chosen keeps the object's own angle.
    void Frame() override {
        const Vec3 wanted = target->Euler();
        Vec3 turned = Owner().Euler();
        if (x) turned.x = wanted.x;
        if (y) turned.y = wanted.y;
        if (z) turned.z = wanted.z;
        Owner().SetEuler(turned);
    }

private:
    Ref<Object> target;
    bool x = false, y = false, z = false;
    DESCRIBED(RotationFollow)
};
DESCRIBE(RotationFollow, Component) { FIELDS(target, x, y, z); }

}

}
