// The animator of an animal, as its controller drives it; it stands on the animator's object. The way that its steps
// make over the ground is not applied to the model: the controller takes it from DeltaPosition.
#pragma once

#include "engine/animation/Animator.h"
#include "game/enemies/Point.h"

namespace game {

class NavPointEnemyController;

class EnemyAnimatorNew : public Component {
public:
    Ref<Animator> animator;
    Ref<NavPointEnemyController> enemyController;                        // above it
    float walkSpeed = 22, runSpeed = 100;                                // as the animator counts
    float animationMultiplier = 0.07f, walkAnimationMultiplier = 0.07f;  // from these to metres a second

    float Speed() const { return speed; }
    void SetSpeed(float newSpeed);
    void SetAnimatorSpeed(float newSpeed);       // its time scale
    Vec3 DeltaPosition() const { return dist; }  // of the last step of the animator

    // The angle at which the animal sees the shooter, positive to its right.
    void PlayDeathAnimation(float shotAngle, bool isZombie, Point::DeathSide availableSide);
    void OnHit(float shotAngle);

    void SetTrigger(const std::string& triggerName);
    void ResetTrigger(const std::string& triggerName);
    void SetBool(const std::string& parameterName, bool value);
    void PlayAnimAtTime(Animator::Name state, float normalizedTime, int layer);
    void ResetAnimator();

protected:
    void Created() override;

private:
    float speed = 0;
    Vec3 dist;
    DESCRIBED(EnemyAnimatorNew)
};

}
