// What the clips of an animal call as they play: its steps, its fall, its bite.
#pragma once

#include "engine/core/Component.h"

namespace game {

using namespace engine;

class EnemySounds;
class NavPointEnemyController;

class EnemyEventReceiver : public Component {
public:
    struct Events {  // global<EnemyEventReceiver::Events>()
        Event<> ShakeDeathEvent;
        Event<> QteAttackEvent;
    };

    void Step();
    void StepRun();
    void ShakeDeath();
    void qteattackevent();

protected:
    void Created() override;

private:
    Ref<NavPointEnemyController> animal;
    Ref<EnemySounds> enemySounds;
    DESCRIBED(EnemyEventReceiver)
};

}
