// Brings the animals of a mission: those that stand on their routes from the start, and the waves that come while the
// player hunts.
#pragma once

#include "game/Precompiled.h"
#include "game/content/LevelSpawns.h"
#include "game/foundation/ResetHandler.h"
#include "game/foundation/TimeManager.h"

#include <optional>

namespace game {

class NavPointEnemyController;
class NavPointRoute;
class SpawnController;
struct GameMissionData;

class MissionSpawner : public Component, public ITime, public IReset {
public:
    Ref<SpawnController> spawnController;

    void PrepareSpawner(const GameMissionData& missionData);  // the animals from the start stand there after it
    void StartInit();                                         // those that come with the first wave
    void MissionStarted();                                    // the waves begin, or go on after StopSpawning
    void StopSpawning() { StopAll(); }
    void StartWave();  // the next one, without a further break

    int GetCurrentPlayedWave() const { return currentPlayedWave; }
    bool IsWaveEnded() const { return !currentWave; }  // all waves have come

    float GetTimeScale() const;
    void StopTime(Timelines from) override { SetTime(from, 0); }
    void StartTime(Timelines from, float time) override { SetTime(from, time); }
    void SetTime(Timelines from, float time) override;
    void ResetToDefault() override;

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;

private:
    enum class SpawnState { Break, Spawn };

    Sequence Respawn();
    void SpawnSingleEnemies(const GameMissionData& missionData);
    bool Spawn(WaveRouteData& route);  // true when the wave is complete
    Ref<NavPointEnemyController> Release(const EnemySpawnData& data, const Ref<NavPointRoute>& route, bool isAlerted,
                                         bool isTarget, bool comesInWave);
    void ReleaseNext();
    bool IsRouteAlerted(bool alertOverride) const;

    std::vector<WaveSpawn> periodicSpawns;  // as planned
    std::optional<WaveSpawn> currentWave;   // what is left of it
    SpawnState state = SpawnState::Break;
    Run spawning;
    int currentPlayedWave = 0, currentWaveNo = 0, spawnedInWave = 0;
    int lastRouteNo = -1;
    int spawnGroupID = 0;
    float globalTimeScale = 1, enemyTimeScale = 1;
    float waveDelay = 0, breakTimer = 0, spawnTimer = 0;
    float reactionDelayAdd = 0;
    bool initialized = false;
    DESCRIBED(MissionSpawner)
};

}
