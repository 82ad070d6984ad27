// What the clips of an animal call as they play: its steps, its fall, its bite. The steps of a large one shake the
// picture, the more the nearer it comes.
#pragma once

#include "engine/core/Component.h"

namespace game {

using namespace engine;

class EnemySounds;
class NavPointEnemyController;

class EnemyEventReceiver : public Component {
public:
    struct Events {                           // global<EnemyEventReceiver::Events>()
        Event<float, float> ShakeDeathEvent;  // a body falls: metres away, and its volume
        Event<> QteAttackEvent;
    };

    void Step();
    void StepRun();
    void ShakeDeath();
    void qteattackevent();

protected:
    void Created() override;

private:
    void SetFootDown(bool isWalk);

    Ref<NavPointEnemyController> animal;
    Ref<EnemySounds> enemySounds;
    DESCRIBED(EnemyEventReceiver)
};

}
