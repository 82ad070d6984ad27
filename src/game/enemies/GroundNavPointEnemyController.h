// An animal that walks on the ground. Calm, it goes its round and stands at idle points; alarmed, it stops, looks
// around and runs: a hunter to an attack point and from there at the player, prey to an exit. Animals of a wave run
// at once.
#pragma once

#include "game/enemies/NavPointEnemyController.h"

namespace game {

class GroundNavPointEnemyController : public NavPointEnemyController {
public:
    enum class AlertState { None, Deaccelerate, LookAround, Accelerate, MaxSpeed };

    float acceleration = 20;               // of the animator's speed, a second
    float endAlertTransitionTime = 0.35f;  // seconds before the end of looking around when it starts to move

    virtual void StartGame();  // the hunt begins
    void StartLogic() override;
    void Reset() override;
    void Death(HitBoxType hitType) override;
    void QTEDeath(HitBoxType hitType) override;
    float TimeToQTE() const override;
    void ResetMoveToPlayer(float distance, float animTime) override;

    void Alert(const std::vector<Ref<Point>>& pointList, float reactionTime, float additionalAlertCooldown) override;
    void PreyAlert();
    virtual void Stun(float stunCooldown, const std::vector<Ref<Point>>& pointList);
    void StunFreelancePray(float stunCooldown);
    const std::vector<Ref<Point>>& AlertPointList() const { return alertPointList; }
    AlertState GetAlertState() const { return alertState; }

    // Ways to run from where it is, the shortest to each end first.
    std::vector<RouteData> GetAlertRoutes() override;
    std::vector<RouteData> GetFreelanceAlertRoutes();

    float GetZervaSpeed(float vAnimation) const;         // metres a second at that speed of its animator
    float TurnDistance() const { return turnDistance; }  // along the turn that it is in
    int CurrentAlertRouteIndex() const { return currentAlertRouteIndex; }

protected:
    void Destroyed() override;
    Point::DeathSide GetDeathSide() override;
    void Attack() override;
    Sequence MoveForward() override;
    Sequence Turning() override;
    Sequence MoveToPlayer(BezierCurve3D bezier) override;
    void UpdatePoints() override;

    void StartAccelerate(float accelerate, float destSpeed, bool instant);

private:
    enum class TurningState { Deceleration, Wait, Acceleration, None };

    void EndIdle();
    void StartAlertBehaviour();
    void AlertOnRandomRoute();
    void UpdateAlertPoints();
    void UpdateAlertState(float runUp);  // at each step of its way
    void UpdateTurnSpeed(bool stoppable, float slowSpeed, float fastSpeed);
    bool MoveOnTurn();
    float StepLength() const;  // that its animation has made over the ground
    float TurnAcceleration(float length, float from, float to) const;
    float RunUpInTurn(const BezierCurve3D& curve) const;
    void StepToPlayer(Vec3 direction, bool& qteStarted);
    void CheckAttack(bool& qteStarted);
    Sequence Acceleration(float rate, float destSpeed);
    Sequence StunSequence(const BezierCurve3D* curve);
    Sequence RunAgain(float distance);
    Sequence DeathMove();

    AlertState alertState = AlertState::None;
    TurningState turningState = TurningState::None;
    float additionalAlertCooldown = 0;
    bool wasTurning = false;  // when the alarm reached it
    float waitTimeMin = 0, waitTimeMax = 0;
    float turnDistance = 0;
    float time = 0;       // left of its stop at an idle point
    float stunTime = 0;   // left
    float alertTime = 0;  // left of looking around
    bool endAlertTransition = false;
    int currentAlertRouteIndex = 0;
    bool initializedMove = false;
    std::vector<Ref<Point>> alertPointList;
    Run accelerateCoroutine;
    DESCRIBED(GroundNavPointEnemyController)
};

}
