// Which enemies a mission has, on which routes, and which of them are its targets. Made from the mission's row; play
// works on copies.
#pragma once

#include "game/content/TSVData.h"

namespace game {

struct EnemySpawnData {
    int enemyID = 0;
    float normalSpeedOverride = 0, alertSpeedOverride = 0;  // factors; 0: the enemy's own speed
};

struct BaseRouteData {
    int routeID = 0;
    bool isAlerted = false;  // its enemies start so
    std::vector<EnemySpawnData> enemies;
};

struct WaveRouteData : BaseRouteData {
    std::vector<int> spawnLimit;    // for each enemy; -1 and 0: none
    bool sharedEnemyLimit = false;  // the first limit is that of all together
    bool spawnOnStart = false;      // of the wave

    EnemySpawnData SpawnRandomEnemy();  // counts it; who is used up leaves the list
};

struct WaveSpawn {
    float minSpawnDelay = 0, maxSpawnDelay = 0;  // seconds between two enemies
    int totalSpawned = 0;                        // then it is over; 0: when its routes are used up
    std::vector<WaveRouteData> spawns;

    WaveRouteData*
    RandomSpawn(int excludeID);  // on another route than that, if there is one; none when all are used up
    float GetSpawnDelay() const;
    bool IsCompleted(int spawned) const {  // those who come with the wave may step over the total
        return spawns.empty() || (totalSpawned > 0 && spawned >= totalSpawned);
    }
};

struct LevelSpawns {
    std::vector<int> targetsID;  // enemies; the first is the main target
    float delayBeetweenWaves = 0;
    std::vector<BaseRouteData> singleSpawn;  // they stand there from the start
    std::vector<WaveSpawn> waves;

    void LoadTargetEnemyID(const TSVRow& row);
    void LoadSingleTargets(const TSVRow& row);
    void LoadWaves(const TSVRow& row, bool loadTargets, int count);

    bool IsTarget(int enemyID) const;
    int CountTargets() const;                   // that can come
    std::vector<int> GetEnemies() const;        // each id once
    std::vector<int> GetMissionRoutes() const;  // each id once
};

}
