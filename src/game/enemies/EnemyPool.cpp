#include "game/enemies/EnemyPool.h"

#include "engine/core/Describe.h"
#include "game/content/AssetGPULoader.h"
#include "game/foundation/Constants.h"
#include "game/hud/ArrowPointer.h"
#include "game/level/MissionInitializer.h"

#include <algorithm>

namespace game {

DESCRIBE(EnemyPool, Component) {}

void EnemyPool::SetUp(const Ref<Object>& model, int modelID, const Ref<ArrowPointer>& arrow) {
    prefab = model;
    targetID = modelID;
    arrowPointerPrefab = arrow;
    autoLoad = false;
}

void EnemyPool::Load(MissionModes missionType, int enemyCount) {
    if (missionType == MissionModes::None) return;
    const int count = missionType == MissionModes::Boss ? 1 : std::clamp(enemyCount, 0, Constants::maxEnemiesOnMap + 1);
    BasePool::Load(count);
}

Ref<NavPointEnemyController> EnemyPool::AddNewObject() {
    const Ref<Object> copy = Copy(prefab, Owner());
    const Ref<NavPointEnemyController> enemy = copy->Get<NavPointEnemyController>();
    AssetGPULoader::Instance()->PreLoadObject(*copy);
    enemy->OnFocused();  // it looks different when aimed at
    AssetGPULoader::Instance()->PreLoadObject(*copy);
    enemy->OnFocusLost();
    copy->SetActive(false);
    CreateArrowPointer(*enemy);
    return pooledObjects.emplace_back(enemy);
}

Ref<NavPointEnemyController> EnemyPool::Pop() {
    const Ref<NavPointEnemyController> enemy = BasePool::Pop();
    enemy->Owner().SetParent(nullptr);
    enemy->Owner().SetActive(true);
    return enemy;
}

void EnemyPool::CreateArrowPointer(NavPointEnemyController& enemyController) {
    const GameMissionData* mission = MissionInitializer::Mission();
    if (!mission || !arrowPointerPrefab) return;
    const int target = mission->IsBoss() ? mission->GetMainTargetPrefabID() : mission->GetMainTargetEnemyID();
    if (target == targetID) enemyController.SetArrowPointer(Copy(arrowPointerPrefab));
}

}
