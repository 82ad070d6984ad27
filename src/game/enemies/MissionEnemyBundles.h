// Loads the animals of a mission before it starts, so that to release one in play only wakes it.
#pragma once

#include "engine/core/Dictionary.h"
#include "game/Precompiled.h"

namespace game {

class EnemyPool;
class NavPointEnemyController;
struct Enemy;
struct GameMissionData;

class MissionEnemyBundles : public Component {
public:
    Sequence LoadMissionEnemyBundles(GameMissionData mission);
    static std::string GetTemplateName(const Enemy& enemy, int zombieForm = 1);
    Ref<NavPointEnemyController> GetEnemy(int enemyID);  // none when the mission has no such animal
    Ref<Object> GetEnemyPrefab(int enemyID) const;

protected:
    void Created() override;

private:
    void LoadEnemy(int enemyID, const GameMissionData& mission);
    Ref<EnemyPool> FindPool(int enemyID) const;

    Ref<Object> arrowPointerPrefab;
    Dictionary<int, Ref<EnemyPool>> enemyPools;  // by the enemy's id
    DESCRIBED(MissionEnemyBundles)
};

}
