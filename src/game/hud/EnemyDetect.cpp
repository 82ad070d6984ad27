/*
 * Casts a ray from the FPS camera in the fixed step and keeps the flag, distance and size of what
 * it meets, while EnemyGUIInfo is told of the animal. Raycast raises the events when the flag
 * changes. ResetDetection drops everything at once, without an event, when the scope changes or a
 * kill cam starts.
 */
#include "game/hud/EnemyDetect.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/hud/EnemyGUIInfo.h"
#include "game/level/Level.h"
#include "game/meshcast/DRCM.h"
#include "game/meshcast/DRCS.h"
#include "game/moments/KillCamManager.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/Weapon.h"

namespace game {

DESCRIBE(EnemyDetect, Component) { FIELDS(enemyInfo); }

void EnemyDetect::Created() {
    Level::Current()->sight = this;
    Weapon::Events& weapon = global<Weapon::Events>();
    weapon.onScopeEnabled.Add(this, &EnemyDetect::ResetDetection);
    weapon.onScopeDisabled.Add(this, &EnemyDetect::ResetDetection);
    global<KillCamManager::Events>().StartKillCamEvent.Add(this, &EnemyDetect::ResetDetection);
}

bool EnemyDetect::SetDetected(bool isDetected) {
    Level::Current()->aim->isOnAnimal = isDetected;
    return std::exchange(detected, isDetected);
}

void EnemyDetect::ResetDetection() {
    SetDetected(false);
    hitDistance = boundsSize = 0;
    enemyInfo->ClearInfo();
}

void EnemyDetect::FixedStep() {
    const auto cameras = Level::Current()->cameras;
    if (!initialized) return;
    if (!Level::HasControl()) {
        // While the cameras show the end, the last detection and its info are left standing.
        if (!cameras->ShowsEnd()) ResetDetection();
        return;
    }
    Raycast(DRCRay(*cameras->GetFPSCamTransform()));
    constexpr float patience = 0.4f;  // seconds that it is told of an animal that has left the crosshair
    // The info outlasts the detection, so an animal that is found again within this time keeps its
    // panel and outline.
    if (!detected && global<Clock>().time - endDetected > patience) enemyInfo->ClearInfo();
}

void EnemyDetect::Raycast(const DRCRay& ray) {
    constexpr float reach = 400;
    const std::optional<DRCHitInfo> hit = DRCS::RayCastAllBody(ray, reach);
    Ref<NavPointEnemyController> enemy = hit ? hit->drcmObject->enemyController : nullptr;
    // A lying animal is not picked up anew, but one that the panel already tells of stays
    // detected.
    if (enemy && enemy->IsLying() && !enemyInfo->TellsOf(enemy)) enemy = nullptr;
    // The old flag tells whether this is a change. Going straight from one animal to another
    // raises neither event; SetInfo just swaps them.
    const bool was = SetDetected(bool(enemy));
    if (enemy) {
        hitDistance = hit->hitDistance;
        boundsSize = enemy->boundSize;
        enemyInfo->SetInfo(enemy);
        if (!was) global<Events>().onDetected.Raise();
    } else if (was) {
        hitDistance = boundsSize = 0;
        endDetected = global<Clock>().time;
        global<Events>().onFocusLost.Raise();
    }
}

}
