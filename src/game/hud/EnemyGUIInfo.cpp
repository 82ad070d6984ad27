/*
 * Fills the panel for the animal aimed at and drives the health bars over the animals. SetInfo and
 * ClearInfo keep currentEnemy, the panel, the outline and the bar in step. The rest hangs on
 * events: a shot refreshes the panel, a hit shows the bar of the animal that was hit, and the
 * scope, a QTE or a kill cam hides the bars.
 */
#include "game/hud/EnemyGUIInfo.h"

#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/hud/HPBar.h"
#include "game/hud/HitInfoCloud.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/moments/KillCamManager.h"
#include "game/moments/QTEManager.h"
#include "game/ui/EnemyTypeIcon.h"
#include "game/weapons/Weapon.h"

#include <algorithm>

namespace game {

DESCRIBE(EnemyGUIInfo, Component) { FIELDS(panel, typeIcon, enemyName, hpBar); }

namespace {

Colour HealthColour(TypesOfEnemies type) { return NamedColour(type == TypesOfEnemies::Prey ? "done" : "health"); }

}

void EnemyGUIInfo::Created() {
    panel->SetActive(false);
    auto& weapon = global<Weapon::Events>();
    weapon.PostShoot.Add(this, &EnemyGUIInfo::UpdateHP);
    weapon.onScopeEnabledStart.Add(this, [this] {
        // Set as soon as the scope begins to open and cleared when it is disabled, so a hit in
        // between brings no bar back.
        isInScope = true;
        HideBars();
    });
    weapon.onScopeDisabled.Add(this, [this] { isInScope = false; });
    global<QTEManager::Events>().onQTEStarted.Add(this, [] { HideBars(); });
    global<Level::Events>().onKillCam.Add(this, [] { HideBars(); });
    global<NavPointEnemyController::Events>().hit.Add(this, [this](const NavPointEnemyController::Hit& hit) {
        ShowBar(hit.animal);
        if (hit.place && !KillCamManager::IsThirdPersonEnd()) HitInfoCloud::Open(*hit.place, hit.organ, hit.bonus);
    });
}

void EnemyGUIInfo::ShowBar(const NavPointEnemyController& enemy) const {
    const Ref<HPBar> bar = enemy.hpBar->Get<HPBar>();
    // Hides a bar that may still show, so callers need not ask about the scope or a death first.
    if (isInScope || enemy.IsDead()) return bar->HideBar();
    const GameMissionData* mission = Level::Mission();
    // Dividers stand between the shots: 3 shots need 2 of them.
    bar->SetDividers(mission ? mission->minimalTargetShots - 1 : 0);
    bar->SetColour(HealthColour(enemy.stats.type));
    bar->SetHP(enemy.health.Share());
}

void EnemyGUIInfo::HideBars() {
    // Goes over all animals on the map, because hits show bars over others than currentEnemy.
    for (const Ref<NavPointEnemyController>& enemy : Level::Current()->animals->GetEnemiesOnMap())
        enemy->hpBar->Get<HPBar>()->HideBar();
}

void EnemyGUIInfo::SetInfo(const Ref<NavPointEnemyController>& enemy) {
    // EnemyDetect calls this in every step that finds an animal, so the same one must cost
    // nothing. A dead one leaves the present info as it is.
    if (enemy->IsDead() || enemy == currentEnemy) return;
    // Takes the outline and bar from the previous animal while currentEnemy still points to it.
    ClearInfo();
    currentEnemy = enemy;
    EnemyTypeIcon::SetImage(*typeIcon, enemy->stats.type);
    enemyName->SetText(enemy->stats.name);
    hpBar->SetColour(HealthColour(enemy->stats.type));
    UpdateHP();
    panel->SetActive(true);
    enemy->body->EnableOutline();
    ShowBar(*enemy);
}

void EnemyGUIInfo::ClearInfo() {
    panel->SetActive(false);
    // Without an animal there is nothing more to undo, so repeated calls do no harm.
    if (!currentEnemy) return;
    currentEnemy->hpBar->Get<HPBar>()->HideBar();
    currentEnemy->body->DisableOutline();
    currentEnemy = nullptr;
}

void EnemyGUIInfo::UpdateHP() {
    constexpr float least = 0.04f;  // that a living animal shows
    if (!currentEnemy) return;
    // A share of 0.01 is drawn as 0.04, and death as 0, so an empty bar means a dead animal.
    hpBar->SetFill(currentEnemy->IsDead() ? 0 : std::clamp(currentEnemy->health.Share(), least, 1.0f));
}

}
