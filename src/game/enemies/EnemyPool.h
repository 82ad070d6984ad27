// The animals of one kind that wait to be released, and the template that more are made of.
#pragma once

#include "game/content/MissionModes.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/foundation/BasePool.h"

namespace game {

class EnemyPool : public BasePool<NavPointEnemyController> {
public:
    Ref<Object> arrowPointerPrefab;  // of those that count for the mission; it comes last among an animal's children

    virtual void AddPrefab(const Ref<Object>& model) { prefab = model; }
    virtual void Load(MissionModes missionType, int enemyCount);
    const Ref<Object>& GetPrefab() const { return prefab; }
    Ref<NavPointEnemyController> AddNewObject() override;
    Ref<NavPointEnemyController> Pop() override;  // active, at the top of the scene
    DESCRIBED(EnemyPool)

protected:
    Ref<NavPointEnemyController> AddCopyOf(const Ref<Object>& model);

private:
    std::vector<Ref<Object>> prepared;  // models that can be drawn without a stop
};

// The husk has several models: each new one is drawn from them.
class ZombieEnemyPool : public EnemyPool {
public:
    void AddPrefab(const Ref<Object>& model) override;
    void Load(MissionModes missionType, int enemyCount) override;
    Ref<NavPointEnemyController> AddNewObject() override;

private:
    std::vector<Ref<Object>> zombiePrefabs;
    DESCRIBED(ZombieEnemyPool)
};

}
