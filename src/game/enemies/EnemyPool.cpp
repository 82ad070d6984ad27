/*
 * Makes copies of animal templates, keeps them inactive and hands them out active. Load settles
 * how many, AddNewObject chooses the template and AddCopyOf prepares the copy, so a template must
 * be added before any copy is made.
 */
#include "game/enemies/EnemyPool.h"

#include "engine/core/Describe.h"
#include "game/content/AssetGPULoader.h"
#include "game/content/Mode.h"
#include "game/enemies/EnemyProperties.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Lists.h"
#include "game/level/Level.h"

#include <algorithm>

namespace game {

DESCRIBE(EnemyPool, Component) {}
DESCRIBE(ZombieEnemyPool, EnemyPool) {}

void EnemyPool::Load(MissionModes missionType, int enemyCount) {
    if (missionType == MissionModes::None) return;
    // A boss comes alone. Otherwise a negative count becomes 0, and a large one stops at one above
    // the map's limit.
    const int count = Mode::Of(missionType).animals == Mode::Animals::Boss
                          ? 1
                          : std::clamp(enemyCount, 0, Constants::maxEnemiesOnMap + 1);
    BasePool::Load(count);
}

Ref<NavPointEnemyController> EnemyPool::AddNewObject() { return AddCopyOf(prefab); }

Ref<NavPointEnemyController> EnemyPool::AddCopyOf(const Ref<Object>& model) {
    const Ref<Object> copy = Copy(model, Owner());
    const Ref<NavPointEnemyController> enemy = copy->Get<NavPointEnemyController>();
    if (std::ranges::find(prepared, model) == prepared.end()) {  // all others of this model look like it
        prepared.push_back(model);
        AssetGPULoader::Instance()->PreLoadObject(*copy);
        enemy->body->EnableOutline();  // it looks different when aimed at
        enemy->hpBar->SetActive(true);
        // Loaded a second time with outline and health bar on, as the outline uses another shader;
        // both are switched off again afterwards.
        AssetGPULoader::Instance()->PreLoadObject(*copy);
        enemy->hpBar->SetActive(false);
        enemy->body->DisableOutline();
    }
    if (Level::IsBossMission()) copy->scale = copy->scale * Constants::bossScale;
    copy->SetActive(false);
    if (arrowPointerPrefab) Copy(arrowPointerPrefab, copy);
    enemy->pool = this;
    return pooledObjects.emplace_back(enemy);
}

Ref<NavPointEnemyController> EnemyPool::Pop() {
    const Ref<NavPointEnemyController> enemy = BasePool::Pop();
    enemy->Owner().SetParent(nullptr);
    enemy->Owner().SetActive(true);
    return enemy;
}

// The base class keeps just the latest model, which GetPrefab returns; the list keeps them all,
// and one added twice is drawn twice as often.
void ZombieEnemyPool::AddPrefab(const Ref<Object>& model) {
    EnemyPool::AddPrefab(model);
    zombiePrefabs.push_back(model);
}

// With a wave they come in crowds.
void ZombieEnemyPool::Load(MissionModes missionType, int enemyCount) {
    constexpr int more = 2;
    // Waves ignore enemyCount and skip the limit in EnemyPool::Load, which would cut this number
    // by one.
    if (Mode::Of(missionType).animals == Mode::Animals::Waves) return BasePool::Load(Constants::maxEnemiesOnMap + more);
    EnemyPool::Load(missionType, enemyCount + more);
}

Ref<NavPointEnemyController> ZombieEnemyPool::AddNewObject() { return AddCopyOf(GetRandom(zombiePrefabs)); }

}
