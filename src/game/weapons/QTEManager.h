// The close fight with an animal that has reached the player. Until it can be fought, the attacker always wins: the
// view turns to it, the picture darkens at its bite, and the level is lost.
#pragma once

#include "engine/core/SharedEvent.h"
#include "game/foundation/ResetHandler.h"
#include "game/foundation/SingleInstances.h"

namespace engine {
class Graphic;
}

namespace game {

class NavPointEnemyController;

class QTEManager : public SceneComponent<QTEManager>, public IReset {
public:
    struct Events {  // global<QTEManager::Events>()
        SharedEvent<> onQTEStarted;
        SharedEvent<> onQTEEnded;  // won, play goes on
    };

    static bool IsActive();

    void Init();  // a step of the level's set-up
    void PreStart(const Ref<NavPointEnemyController>& enemy);
    void ResetToDefault() override;

protected:
    void Enabled() override;
    void Disabled() override;

private:
    Sequence Attack(Ref<NavPointEnemyController> enemy);
    void EndGameplay();

    Ref<Graphic> darkness;  // over the whole picture
    bool qteActive = false;
    DESCRIBED(QTEManager)
};

}
