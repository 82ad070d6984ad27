/*
 * Turns the controller's orders into parameters and triggers of the animator, and keeps the last
 * speed and the last step for reading back. Created has to run first, as it finds the animator
 * that the other methods use.
 */
#include "game/enemies/EnemyAnimatorNew.h"

#include "engine/core/Describe.h"
#include "game/enemies/NavPointEnemyController.h"

namespace game {

DESCRIBE(EnemyAnimatorNew, Component) { FIELDS(walkSpeed, runSpeed, animationMultiplier, walkAnimationMultiplier); }

void EnemyAnimatorNew::Created() {
    animator = Owner().Get<Animator>();
    enemyController = Owner().GetAbove<NavPointEnemyController>();
    // Each step replaces the one before; they are not summed.
    animator->moved.Add(this, [this](Vec3 way) { dist = way; });
}

void EnemyAnimatorNew::SetSpeed(float newSpeed) {
    speed = newSpeed;
    animator->Set("Speed", newSpeed);
}

void EnemyAnimatorNew::SetAnimatorSpeed(float newSpeed) { animator->Set("TimeScale", newSpeed); }

void EnemyAnimatorNew::PlayDeathAnimation(float shotAngle, bool isZombie, Point::DeathSide availableSide) {
    SetBool("Dead", true);
    // A zombie ignores the free side: an angle of 34 gives the front fall, 35 the generic one.
    if (isZombie) {
        SetTrigger(std::abs(shotAngle) < 35 ? "DeadFront" : "DeadGeneric");
        return;
    }
    // With both sides free it falls away from the shooter: 20, to its right, gives DieLeft.
    // Otherwise the free side decides, whatever the angle.
    const bool toLeft =
        availableSide == Point::DeathSide::Both ? shotAngle >= 0 : availableSide == Point::DeathSide::Left;
    SetTrigger(toLeft ? "DieLeft" : "DieRight");
}

void EnemyAnimatorNew::OnHit(float shotAngle) { SetTrigger(shotAngle >= 0 ? "OnHitL" : "OnHitR"); }

void EnemyAnimatorNew::SetTrigger(const std::string& triggerName) { animator->Trigger(triggerName); }
void EnemyAnimatorNew::ResetTrigger(const std::string& triggerName) { animator->Untrigger(triggerName); }
void EnemyAnimatorNew::SetBool(const std::string& parameterName, bool value) { animator->Set(parameterName, value); }
void EnemyAnimatorNew::PlayAnimAtTime(Animator::Name state, float normalizedTime, int layer) {
    animator->Play(state, normalizedTime, layer);
}
void EnemyAnimatorNew::ResetAnimator() {
    animator->Rebind();
    // Goes through SetSpeed so that Speed() agrees with the animator again.
    SetSpeed(0);
}

}
