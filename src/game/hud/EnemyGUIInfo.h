// What the player is told of the animal that he aims at: its name, whether it hunts, and its health, which stands over
// its back too unless he looks through the scope. And which organ he has hit.
#pragma once

#include "engine/canvas/Graphics.h"

namespace engine {
class Label;
}

namespace game {

using namespace engine;

class NavPointEnemyController;

class EnemyGUIInfo : public Component {
public:
    void SetInfo(const Ref<NavPointEnemyController>& enemy);  // nothing for a dead one
    void ClearInfo();
    void UpdateHP();

protected:
    void Created() override;

private:
    void ShowBar();
    void HideBar();

    Ref<Object> panel;  // switched off while there is nobody
    Ref<Image> typeIcon;
    Ref<Label> enemyName;
    Ref<Image> hpBar;
    Ref<NavPointEnemyController> currentEnemy;
    bool isInScope = false;
    DESCRIBED(EnemyGUIInfo)
};

}
