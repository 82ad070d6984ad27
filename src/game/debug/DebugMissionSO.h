// A hunt that no table has, to try something on the first map: a file in assets/data/DebugMissions, begun by the debug
// menu. Its lists have a piece for each route, between semicolons, and in it one for each enemy, between bars:
//
//     idleSpawns: {routes: 1;2, enemyIds: 2|2;5}
#pragma once

#include "engine/core/Type.h"

#include <vector>

namespace game {

using namespace engine;

struct GameMissionData;

struct DebugSingle {  // what stands on some routes
    std::string routes, enemyIds;
    std::string normalSpeedMod, alertSpeedMod, isAlerted;  // may be empty

    virtual ~DebugSingle() = default;
    virtual std::string Validate() const;  // what is wrong; empty when nothing is
    template<class T> static bool AllEqual(const std::vector<T>& values) {
        for (const T& value : values)
            if (!(value == values.front())) return false;
        return true;
    }
    DESCRIBED(DebugSingle)
};

struct DebugPeriodic : DebugSingle {       // what comes on some routes
    std::string spawnLimit, spawnOnStart;  // must have a piece for each
    std::string Validate() const override;
    DESCRIBED(DebugPeriodic)
};

struct DebugWave {
    float minSpawnDelay = 0, maxSpawnDelay = 0;
    DebugPeriodic spawns;
    DESCRIBED(DebugWave)
};

struct DebugLevelSpawn {
    std::string targetsID;  // between bars
    float delayBeetweenWaves = 0;
    DebugSingle idleSpawns;
    std::vector<DebugWave> waves;

    std::string Validate() const;
    DESCRIBED(DebugLevelSpawn)
};

struct DebugMissionSO {
    int playerSpawnID = 0, enemySpawnID = 0;
    int targetsToKill = 0;
    int missionTime = 0;  // seconds; 0: no limit
    DebugLevelSpawn spawnData;

    void InitMission(GameMissionData& selectedMission) const;  // all else of the hunt stays
    GameMissionData MakeHunt() const;                          // to begin
    DESCRIBED(DebugMissionSO)
};

}
