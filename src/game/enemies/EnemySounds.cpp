/*
 * Plays an animal's sounds through players that are found once among its child objects when it is
 * created. Callers start steps, calls, hits and the death; the attack sound starts by itself, as
 * each instance listens to one global event. Except for ShakeDeath, the pitch is drawn anew at
 * each call from one of two ranges, so that repeated sounds differ. The roars flag silences calls
 * and alarms alike.
 */
#include "game/enemies/EnemySounds.h"

#include "engine/core/Describe.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/EnemyEventReceiver.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SoundMultiPlayer.h"

namespace game {

DESCRIBE(MinMaxSlider) { FIELDS(rangeStart, rangeEnd); }
DESCRIBE(EnemySounds, Component) { FIELDS(Sound, voice, stepPitchRandom, roarPitchRandom, roars); }

namespace {

float Pick(const MinMaxSlider& range) { return global<SoundChance>().Real(range.rangeStart, range.rangeEnd); }

}

void EnemySounds::Created() {
    const auto source = [&](std::string_view name) { return Owner().FindChild(name)->Get<SoundMultiPlayer>(); };
    stepSound = source("StepSound");
    roarSound = source("RoarSound");
    alarmSound = source("AlarmSound");
    hitSound = source("HitSound");
    deathSound = source("DeathSound");
    qteattackSound = source("QteSound");
    ShakeDeath = source("ShakeDeath");
    enemyAnimator = Owner().Parent()->GetBelow<EnemyAnimatorNew>(true);
    global<EnemyEventReceiver::Events>().QteAttackEvent.Add(this, &EnemySounds::PlayQteAttackSound);
}

void EnemySounds::PlayStepSound() { stepSound->PlayOnce(Pick(stepPitchRandom)); }

void EnemySounds::PlayRandomRoarSound() {
    if (roars) roarSound->Play(Pick(roarPitchRandom));
}

void EnemySounds::PlayAlarmSound() {
    if (roars && alarmSound) alarmSound->Play(Pick(roarPitchRandom));
}

void EnemySounds::PlayHitSound() { hitSound->Play(Pick(stepPitchRandom)); }
void EnemySounds::PlayDeathSound() { deathSound->Play(Pick(stepPitchRandom)); }
void EnemySounds::PlayShakeDeath() { ShakeDeath->Play(); }

void EnemySounds::PlayQteAttackSound() {  // of any animal's attack
    const Ref<NavPointEnemyController> animal = enemyAnimator->enemyController;
    // The event brings no word of which animal attacks, so the listener can ask only about its
    // own. A dead animal or one flagged isNextQteDino keeps quiet; one without a controller is not
    // silenced.
    const bool isSilent = animal && (animal->isNextQteDino || animal->IsDead());
    if (IsEnabled() && Owner().IsActiveInScene() && !isSilent) qteattackSound->Play(Pick(stepPitchRandom));
}

}
