// Tells an animal's controller that a state of its animator has begun.
#include "engine/animation/StateBehaviour.h"
#include "engine/core/Describe.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/NavPointEnemyController.h"

namespace game {

class EnemyAnimBehaviour : public StateBehaviour {
    void Entered(const Animator::State&) override {
        if (enterAction.empty()) return;
        const Ref<EnemyAnimatorNew> animator = Owner().GetAbove<EnemyAnimatorNew>();
        if (animator && animator->enemyController) animator->enemyController->CallLater(enterAction, 0);
    }

    std::string enterAction;  // an operation of the controller
    DESCRIBED(EnemyAnimBehaviour)
};
DESCRIBE(EnemyAnimBehaviour, StateBehaviour) { FIELDS(enterAction); }

}
