/*
 * Answers the calls from an animal's clips with sound, camera shake, dust or a splash, and raises
 * events for others to hear. Created looks up the animal and its sounds; either may be missing, so
 * the handlers test for them. Both kinds of steps run through SetFootDown, which drops those of
 * the wrong gait.
 */
#include "game/enemies/EnemyEventReceiver.h"

#include "engine/core/Describe.h"
#include "engine/draw/Particles.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/EnemySounds.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/foundation/GamePrefabHolder.h"
#include "game/foundation/Ground.h"
#include "game/foundation/Phase.h"
#include "game/weapons/GroundHit.h"
#include "game/weapons/ShakeHelper.h"

namespace game {

DESCRIBE(EnemyEventReceiver, Component) { OPERATIONS(Step, StepRun, ShakeDeath, qteattackevent); }

void EnemyEventReceiver::Created() {
    animal = Owner().GetAbove<NavPointEnemyController>();
    if (animal) enemySounds = animal->Owner().GetBelow<EnemySounds>(true);
}

void EnemyEventReceiver::Step() { SetFootDown(true); }
void EnemyEventReceiver::StepRun() { SetFootDown(false); }

// Clips that are blended call both kinds of steps: only those of its gait count.
void EnemyEventReceiver::SetFootDown(bool isWalk) {
    if (!animal || isWalk != (animal->enemyAnimator->Speed() <= animal->stats.normalSpeed)) return;
    if (enemySounds) enemySounds->PlayStepSound();
    constexpr float lightest = 6;              // metres long
    constexpr float farthest = 40, full = 15;  // metres away
    // Comes after the sound, so small animals are heard but don't shake the picture.
    if (animal->length < lightest || Phase::Now() == LevelPhase::CloseFight) return;
    // Full up to 15 metres, half at 27.5, nothing from 40 on.
    const float nearness = Clamp((farthest - animal->GetDistanceToPlayer()) / (farthest - full), 0, 1);
    ShakeHelper::ShakeCam(Vec3{0.002f, 0.004f, 0.002f} * (animal->length * nearness), 0.3f);
}

void EnemyEventReceiver::ShakeDeath() {
    if (animal) global<Events>().ShakeDeathEvent.Raise(animal->GetDistanceToPlayer(), animal->boundSize);
    if (enemySounds) enemySounds->PlayShakeDeath();
    if (!animal || !animal->dinoCenter || animal->isUnderwater) return;
    // Starts a metre above the centre, so that ground is still found when the body lies close to
    // it or a little within.
    const Vec3 above = animal->dinoCenter->Position() + Vec3{0, 1, 0};
    const auto ground = FindGround(above, 10);
    if (!ground) return;
    // Looks for a surface no deeper than the ground just found; if it is water, a splash takes the
    // place of the dust.
    const auto surface = CastRay({above, {0, -1, 0}}, ground->distance, 1 << 0);
    if (surface && GroundHit::IsWater(*surface)) return GroundHit::Show(*surface);
    // An animal 8 metres long gets 2, and so puffs 0.8 metres off the ground; one of 2 metres gets
    // the least, 0.7.
    const float weight = std::max(animal->length / 4, 0.7f);
    const Vec3 place = ground->point + ground->normal * (0.4f * weight);  // else the ground cuts through the puffs
    const auto dust = GamePrefabHolder::GetPoolableObject(PoolableObject::BodyDust, place);
    if (!dust) return;
    // The dust comes from a pool, so its direction and growth are set anew for each fall.
    dust->Owner().SetRotation(Quat::Looking(ground->normal));
    dust->Owner().Get<Particles>()->growth = weight;
}

void EnemyEventReceiver::qteattackevent() { global<Events>().QteAttackEvent.Raise(); }

}
