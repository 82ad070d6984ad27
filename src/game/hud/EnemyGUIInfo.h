// What the player is told of the animal that he aims at: its name, whether it hunts, and its health. Unless he looks
// through the scope, that stands over its back too, and over each that he has wounded. And which organ he has hit.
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
    bool TellsOf(const Ref<NavPointEnemyController>& enemy) const { return enemy == currentEnemy; }

protected:
    void Created() override;

private:
    void ShowBar(const NavPointEnemyController& enemy) const;
    static void HideBars();

    Ref<Object> panel;  // switched off while there is nobody
    Ref<Image> typeIcon;
    Ref<Label> enemyName;
    Ref<Image> hpBar;
    Ref<NavPointEnemyController> currentEnemy;
    bool isInScope = false;
    DESCRIBED(EnemyGUIInfo)
};

}
