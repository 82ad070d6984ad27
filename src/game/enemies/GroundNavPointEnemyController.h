// An animal that walks on the ground. Calm, it goes its round and stands at idle points; alarmed, it stops, looks
// around and runs: a hunter to an attack point and from there at the player, prey to an exit. Animals of a wave run
// at once.
#pragma once

#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/Pace.h"

namespace game {

class GroundNavPointEnemyController : public NavPointEnemyController {
public:
    enum class AlertState { None, Deaccelerate, LookAround, Accelerate, MaxSpeed };

    float acceleration = 20;  // alarmed, of its animator's speed, a second
    float calmAcceleration = 20;
    float endAlertTransitionTime = 0.35f;  // seconds before it has looked around when its animation moves on

    Pace pace{*this};

    virtual void StartGame();  // the hunt begins
    void StartLogic() override;
    void Reset() override;
    void MoveWithAnim() override;
    float TimeToQTE() const override;
    void ResetMoveToPlayer(float distance, float animTime) override;

    void Alert(const std::vector<Ref<Point>>& pointList, float reactionTime, float additionalAlertCooldown) override;
    void PreyAlert() { SetAlerted(true); }
    virtual void Stun(float stunCooldown, const std::vector<Ref<Point>>& pointList);
    void StandStunned(float stunCooldown);
    AlertState GetAlertState() const { return alertState; }

    // Ways to run from where it is: the shortest to each end first.
    std::vector<RouteData> GetAlertRoutes() override;
    std::vector<RouteData> GetWaveAlertRoutes();

protected:
    void Disabled() override;
    void FixedStep() override;
    Point::DeathSide GetDeathSide() const override;
    void BeginForward() override;
    bool MoveForward() override;
    void BeginTurning() override;
    bool Turning() override;
    bool MoveToPlayer() override;

private:
    void EndIdle();
    void AlertOnRandomRoute();
    void StartAlertBehaviour();
    void RunOff();
    void UpdateAlertState();
    void StepStun(float time);
    void EndLookAround();
    std::vector<RouteData> FindRoutes(const std::vector<Ref<Point>>& prefix, const Ref<Point>& start,
                                      bool toAttack) const;
    std::vector<RouteData> CheckAlertRoute(std::vector<RouteData> routes) const;

    AlertState alertState = AlertState::None;

    // Seconds left. Negative: nothing is to come.
    float startDelay = -1;
    float reactionDelay = -1;
    float alertTime = 0;  // of looking around
    float stunTime = 0, stunAlertTime = 0;

    float additionalAlertCooldown = 0;
    bool initializedMove = false;  // it has begun to walk
    bool leavesLookAround = false;
    DESCRIBED(GroundNavPointEnemyController)
};

}
