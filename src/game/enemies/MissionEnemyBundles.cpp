/*
 * Builds pools of ready-made enemies for a mission and hands animals out of them.
 * LoadMissionEnemyBundles fills enemyPools through LoadEnemy, which finds its models by
 * GetTemplateName; GetEnemy and GetEnemyPrefab then read the same dictionary by enemy id. Loading
 * has to come first, as both return null for an id without a pool.
 */
#include "game/enemies/MissionEnemyBundles.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "game/content/Enemy.h"
#include "game/content/GameDataHolder.h"
#include "game/enemies/EnemyPool.h"
#include "game/enemies/SpawnController.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"

namespace game {

DESCRIBE(MissionEnemyBundles, Component) { FIELDS(arrowPointerPrefab); }

void MissionEnemyBundles::Created() { Level::Current()->pools = this; }

Sequence MissionEnemyBundles::LoadMissionEnemyBundles(GameMissionData mission) {
    for (const int enemyID : mission.GetMissionUniqueEnemies()) {
        LoadEnemy(enemyID, mission);
        // One enemy a frame spreads out the work. The mission is taken by value since a caller's
        // object might not outlive these waits.
        co_await NextFrame();
    }
}

std::string MissionEnemyBundles::GetTemplateName(const Enemy& enemy, int zombieForm) {
    // A zombie with id 7 in form 2 gives Enemy7_2. Otherwise id 5 with prefabID 5 gives Enemy5,
    // and id 12 with prefabID 5 gives Enemy5Boss.
    if (enemy.prefabID == EnemyStats::zombieID)
        return "Enemy" + std::to_string(enemy.id) + "_" + std::to_string(zombieForm);
    return "Enemy" + std::to_string(enemy.prefabID) + (enemy.prefabID == enemy.id ? "" : "Boss");
}

void MissionEnemyBundles::LoadEnemy(int enemyID, const GameMissionData& mission) {
    constexpr int waiting = 3;  // animals; more are made when they run out
    constexpr int zombieForms = 5;
    if (enemyPools.Has(enemyID)) return;
    const Enemy* row = global<GameDataHolder>().enemies.Find(enemyID);
    if (!row) return global<Log>().Fault("a mission has the unknown enemy " + std::to_string(enemyID));
    const bool isZombie = row->prefabID == EnemyStats::zombieID;
    const Ref<Object> place = NewObject("Enemy" + std::to_string(enemyID) + " pool", Owner());
    const Ref<EnemyPool> pool = isZombie ? place->Add<ZombieEnemyPool>() : place->Add<EnemyPool>();
    // Forms without a template are skipped; one model is enough to keep the pool.
    for (int i = 1; i <= (isZombie ? zombieForms : 1); ++i)
        if (const auto model = global<Scenes>().FindTemplate(GetTemplateName(*row, i))) pool->AddPrefab(model);
    if (!pool->GetPrefab()) return place->Destroy();  // such an enemy can't be released
    if (mission.IsTarget(enemyID)) pool->arrowPointerPrefab = arrowPointerPrefab;
    pool->Load(mission.type, waiting);
    enemyPools[enemyID] = pool;
}

Ref<EnemyPool> MissionEnemyBundles::FindPool(int enemyID) const {
    const Ref<EnemyPool>* pool = enemyPools.Find(enemyID);
    return pool ? *pool : nullptr;
}

Ref<NavPointEnemyController> MissionEnemyBundles::GetEnemy(int enemyID) {
    const Ref<EnemyPool> pool = FindPool(enemyID);
    if (!pool) return nullptr;
    const Ref<NavPointEnemyController> enemy = pool->Pop();
    // Checked after Pop, so it is the release of the last waiting animal that clears a body, not
    // the one after it.
    if (pool->IsEmpty()) Level::Current()->animals->ClearBody(enemyID);
    return enemy;
}

Ref<Object> MissionEnemyBundles::GetEnemyPrefab(int enemyID) const {
    const Ref<EnemyPool> pool = FindPool(enemyID);
    return pool ? pool->GetPrefab() : nullptr;
}

}
