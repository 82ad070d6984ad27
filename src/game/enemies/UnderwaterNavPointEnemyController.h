// An animal that swims: its route runs through the water, each point with a height of its own. The first shot makes it
// faster for a while. A hunter swims at the player; who dies drifts on, sinks and settles above the sea floor.
#pragma once

#include "engine/core/Curve.h"
#include "engine/core/Resource.h"
#include "game/enemies/NavPointEnemyController.h"

namespace engine {
struct Clip;
}

namespace game {

class UnderwaterNavPointEnemyController : public NavPointEnemyController {
public:
    struct DeathMoveParameters {
        Resource<Clip> leftDead;  // by its length the drift is measured
        Curve slowDownCurve;      // of the drift's speed, from 0 to 1
        Curve downAccelearionCurve;
        float downMaxSpeed = 1;  // metres a second
        float endSlowDownMultiplier = 0.285f, startGoDownMultiplier = 0.65f;
        float downAccelerateTime = 1;
        float slowDownAngle = 15;  // degrees below its way
        DESCRIBED(DeathMoveParameters)
    };

    EnemyType Type() const override { return EnemyType::Underwater; }
    float TimeToQTE() const override;
    float GetTimeScale() const override;
    float GetSpeed() const override;
    float GetSpeedModificator() const override;
    void StartLogic() override;
    void Reset() override;
    void ResetMoveToPlayer(float distance, float animTime) override;
    void StartAlertRoute() override;
    void Death(HitBoxType hitType) override;
    void QTEDeath(HitBoxType hitType) override;

protected:
    void FixedStep() override;
    Ref<Point> GetNextPoint(const Ref<Point>& point, const Ref<Point>& bannedPoint) const override;
    void BeginForward() override;
    bool MoveForward() override;
    void BeginTurning() override { covered = 0; }
    bool Turning() override;
    void BeginMoveToPlayer(const BezierCurve3D& curve) override;
    bool MoveToPlayer() override;
    void Attack() override;

private:
    float Stroke(float speedFactor) const;  // metres in this step
    void SwimAlong(Vec3 way);
    bool SwimOnCurve(const BezierCurve3D& curve, float step);
    void SwimStraightAtPlayer();
    bool DinstanceToTerrain() const;
    Sequence DeathMove();
    Sequence SlowDownDeath();

    Ref<Object> bubblesParticle;
    DeathMoveParameters deathMoveParameters;
    float alertBoostMod = 1;   // of its speed, while the first shot frightens it
    float speedBoostTime = 0;  // seconds that this lasts

    float covered = 0, far = 0;  // of the straight part or curve
    Vec3 direction;
    BezierCurve3D attackCurve;
    bool isOnAttackCurve = false, hasAttacked = false;
    DESCRIBED(UnderwaterNavPointEnemyController)
};

}
