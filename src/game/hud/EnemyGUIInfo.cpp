#include "game/hud/EnemyGUIInfo.h"

#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/ui/EnemyTypeIcon.h"
#include "game/weapons/Weapon.h"

#include <algorithm>

namespace game {

DESCRIBE(EnemyGUIInfo, Component) { FIELDS(panel, typeIcon, enemyName, hpBar); }

void EnemyGUIInfo::Created() {
    panel->SetActive(false);
    global<Weapon::Events>().PostShoot.Add(this, &EnemyGUIInfo::UpdateHP);
}

void EnemyGUIInfo::SetInfo(const Ref<NavPointEnemyController>& enemy) {
    if (enemy->IsDead() || enemy == currentEnemy) return;
    if (currentEnemy) currentEnemy->OnFocusLost();
    currentEnemy = enemy;
    EnemyTypeIcon::SetImage(*typeIcon, enemy->stats.type);
    enemyName->SetText(enemy->stats.name);
    UpdateHP();
    panel->SetActive(true);
    enemy->OnFocused();
}

void EnemyGUIInfo::ClearInfo() {
    panel->SetActive(false);
    if (currentEnemy) currentEnemy->OnFocusLost();
    currentEnemy = nullptr;
}

void EnemyGUIInfo::UpdateHP() {
    constexpr float least = 0.04f;  // that a living animal shows
    if (!currentEnemy) return;
    hpBar->SetFill(currentEnemy->IsDead() ? 0 : std::clamp(currentEnemy->GetPrecentHP(), least, 1.0f));
}

}
