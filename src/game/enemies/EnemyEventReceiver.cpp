#include "game/enemies/EnemyEventReceiver.h"

#include "engine/core/Describe.h"
#include "game/enemies/EnemySounds.h"
#include "game/enemies/NavPointEnemyController.h"

namespace game {

DESCRIBE(EnemyEventReceiver, Component) { OPERATIONS(Step, StepRun, ShakeDeath, qteattackevent); }

void EnemyEventReceiver::Created() {
    if (const Ref<NavPointEnemyController> animal = Owner().GetAbove<NavPointEnemyController>())
        enemySounds = animal->Owner().GetBelow<EnemySounds>(true);
}

void EnemyEventReceiver::Step() {
    if (enemySounds) enemySounds->PlayStepSound(true);
}
void EnemyEventReceiver::StepRun() {
    if (enemySounds) enemySounds->PlayStepSound(false);
}

void EnemyEventReceiver::ShakeDeath() {
    global<Events>().ShakeDeathEvent.Raise();
    if (enemySounds) enemySounds->PlayShakeDeath();
}

void EnemyEventReceiver::qteattackevent() { global<Events>().QteAttackEvent.Raise(); }

}
