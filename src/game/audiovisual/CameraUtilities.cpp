// Small helpers for cameras and what goes with them in presentations. Nothing in play has them yet; the scene
// DebugEffects shows them.
#include "engine/core/Curve.h"
#include "engine/draw/Camera.h"
#include "game/enemies/EnemyProperties.h"
#include "game/level/GameStatusHolder.h"

#include <cmath>
#include <numbers>

namespace game {

namespace {

constexpr float toRadians = std::numbers::pi_v<float> / 180;

class CameraFovCalc : public Component {  // a camera that comes nearer while what it looks at keeps its size
public:
    enum class CalcMode { None, ForceFov, ForceDistance, ZoomFov, Testmode };

    // The height that is seen at a distance, with the angle in degrees: at 5 and 90 degrees it is
    // 2 * 5 * tan(45°) = 10. The next two solve the same equation for the angle and for the
    // distance.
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
    // The height is measured once, from the distance and angle at creation, and all modes that
    // move the target work from it. The target must be set by then.
    void Created() override {
        if (!cam) cam = Owner().Get<Camera>();
        initHeight = FrustumHeightAtDistance(DistanceToTarget(), cam->fieldOfView);
    }
    void Frame() override {
        // This comes first because the branches below read forceFov; in these two modes the curve
        // replaces the value that was set.
        if (mode == CalcMode::ZoomFov || mode == CalcMode::Testmode) forceFov = fovCurve.At(zoomMult);
        // Here the distance is given and the angle follows from it: a height of 10 at a
        // forceDistance of 5 needs 90 degrees.
        if (mode == CalcMode::ForceFov) {
            SetTargetZ(forceDistance);
            cam->fieldOfView = FOVForHeightAndDistance(initHeight, DistanceToTarget());
        } else if (mode != CalcMode::None) {
            cam->fieldOfView = forceFov;
        }
        // Here the angle is given and the target moves to where the first height just fills it.
        if (mode == CalcMode::ForceDistance) SetTargetZ(DistanceFromFovAndHeight(initHeight, forceFov));
        // A sizeMult of 2 lets twice the height be seen at the target: 20 at 90 degrees puts it at
        // 10 instead of 5.
        if (mode == CalcMode::ZoomFov) SetTargetZ(DistanceFromFovAndHeight(initHeight * sizeMult, forceFov));
    }

private:
    float DistanceToTarget() const { return Distance(Owner().Position(), target->Position()); }
    // The distance is written as the target's z, which presumes a camera at z 0 that has the
    // target straight ahead along that axis.
    void SetTargetZ(float z) {
        Vec3 at = target->Position();
        at.z = z;
        target->SetPosition(at);
    }

    Ref<Object> target;
    Ref<Camera> cam;
    CalcMode mode = CalcMode::None;
    Curve fovCurve;
    float sizeMult = 1, zoomMult = 1, forceFov = 0, forceDistance = 5;
    float initHeight = 0;  // that the camera saw at the target's place
    DESCRIBED(CameraFovCalc)
};
ENUM_NAMES(CameraFovCalc::CalcMode, None, ForceFov, ForceDistance, ZoomFov, Testmode)
DESCRIBE(CameraFovCalc, Component) {
    FIELDS(target, cam, mode, fovCurve, sizeMult, zoomMult, forceFov, forceDistance);
    UNSAVED(initHeight);
}

class MoveAtStart : public Component {  // once, when the hunt begins
protected:
    void Started() override { Start(Move()); }

private:
    // Waits frame by frame for the game to be under way, then copies the place and rotation a
    // single time, so later moves of the target are not followed.
    Sequence Move() {
        while (global<GameStatusHolder>().gameStatus != GameStatus::Ingame) co_await NextFrame();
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
    void SetupEnemy1() { Follow(HitBoxType::BodyShot); }

protected:
    // Only x and z are taken over; the height stays the object's own. Until an organ is known
    // nothing moves.
    void LateFrame() override {
        if (!heart) return;
        const Vec3 at = heart->Position();
        Owner().SetPosition({at.x, Owner().Position().y, at.z});
    }

private:
    // Without an animal above it in the tree, the organ that was set before stays.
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

class QucikRoller : public Component {  // slides from 0 to -4 when it is kicked, and slows down
protected:
    void Frame() override {
        // Below this the roll counts as ended, and the position is no longer written.
        if (std::abs(kick) <= 0.0025f) return;
        actualPosition += kick;
        // The loss is by frame, not by time. A kick of -0.04 fades to the limit after about 3.75
        // of way, so from 0 it stops just short of -4.
        kick *= 0.99f;
        if (actualPosition > 0 || actualPosition < -4) {
            actualPosition = Clamp(actualPosition, -4, 0);
            // At either end the rest of the kick is dropped, so that it does not press on against
            // the stop.
            kick = 0;
        }
        Owner().at.x = actualPosition;
    }

private:
    float actualPosition = 0, kick = 0;
    DESCRIBED(QucikRoller)
};
DESCRIBE(QucikRoller, Component) { FIELDS(actualPosition, kick); }

class RotationFollow : public Component {  // about the wanted axes
protected:
    // Axes that are not wanted keep the object's own angles, since all three are read first and
    // written back together.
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
