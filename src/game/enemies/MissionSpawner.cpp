/*
 * Releases the mission's enemies: the single ones before the hunt, the waves during it.
 * PrepareSpawner must run first; it copies the waves, prepares the routes and subscribes
 * MissionStarted, which starts the Respawn loop. That loop alternates between SpawnState::Spawn,
 * where ReleaseNext brings one animal at a time, and SpawnState::Break, which lasts until the map
 * is empty and a delay has passed. Both kinds of enemy go through Release, which takes them from
 * the mission's pools.
 */
#include "game/enemies/MissionSpawner.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/content/Mode.h"
#include "game/content/StringManager.h"
#include "game/enemies/AlertManager.h"
#include "game/enemies/CrossPointManager.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/GroundNavPointEnemyController.h"
#include "game/enemies/MissionEnemyBundles.h"
#include "game/enemies/MissionProgressController.h"
#include "game/enemies/NavPointRoute.h"
#include "game/enemies/RouteHolder.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Phase.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/player/Lesson.h"

namespace game {

void MissionSpawner::Created() {
    Level::Current()->spawner = this;
    // Falls back to the controller on the same object when the description names none.
    if (!spawnController) spawnController = Owner().Get<SpawnController>();
}

void MissionSpawner::Enabled() {
    TimeManager::RegisterItem(Timelines::Global, *this, true);
    TimeManager::RegisterItem(Timelines::Enemy, *this, true);
    ResetHandler::Register(*this);
}

void MissionSpawner::Disabled() {
    TimeManager::UnregisterItem(Timelines::Global, *this);
    TimeManager::UnregisterItem(Timelines::Enemy, *this);
    ResetHandler::Unregister(*this);
}

void MissionSpawner::SetTime(Timelines from, float time) {
    if (from == Timelines::Global) globalTimeScale = time;
    if (from == Timelines::Enemy) enemyTimeScale = time;
}

// The slower timeline rules: 0.5 and 0.2 give 0.2, and a stop of either one halts the wave timers.
float MissionSpawner::GetTimeScale() const { return std::min(globalTimeScale, enemyTimeScale); }

void MissionSpawner::ResetToDefault() {
    StopAll();
    initialized = false;
    // periodicSpawns stays, but currentWave is empty until PrepareSpawner sets it to the first
    // wave again.
    currentWave.reset();
    state = SpawnState::Break;
    currentPlayedWave = currentWaveNo = spawnedInWave = 0;
    lastRouteNo = -1;
    spawnTimer = breakTimer = 0;
}

// Before the hunt.

void MissionSpawner::PrepareSpawner(const GameMissionData& thisMission) {
    ResetToDefault();
    spawnController->DestroyEnemies();
    // A copy, so that the lesson's change of route below doesn't reach the caller's mission.
    GameMissionData missionData = thisMission;
    constexpr int nearRoute = 20;  // for the lesson's animal
    auto& herds = missionData.spawns.singleSpawn;
    if (global<Lesson>().isFirstHunt && !herds.empty()) herds[0].routeID = nearRoute;

    const auto holder = spawnController->GetRouteHolder(missionData.spawnGroupID);
    spawnController->crossPointList.clear();
    if (holder)
        spawnController->crossPointList =
            CrossPointManager::GetCrossPointsMission(missionData.GetMissionRoutes(), *holder);
    // A missing route is only logged. Single enemies on it are skipped later, and those of a wave
    // are counted without appearing.
    for (const int id : missionData.GetMissionRoutes())
        if (const auto route = spawnController->GetRoute(missionData.spawnGroupID, id)) route->PrepareRoute();
        else
            global<Log>().Fault("spawn group " + std::to_string(missionData.spawnGroupID) + " has no route " +
                                std::to_string(id));
    periodicSpawns = missionData.spawns.waves;
    if (!periodicSpawns.empty()) currentWave = periodicSpawns.front();
    spawnGroupID = missionData.spawnGroupID;
    reactionDelayAdd = missionData.missionReactionDelayAdd;
    waveDelay = missionData.spawns.delayBeetweenWaves;
    // Removed first so that preparing twice doesn't leave two subscriptions.
    global<Level::Events>().onGameStart.Remove(this, &MissionSpawner::MissionStarted);
    global<Level::Events>().onGameStart.Add(this, &MissionSpawner::MissionStarted);
    // Comes last because Release reads spawnGroupID's routes and reactionDelayAdd, which are set
    // just above.
    SpawnSingleEnemies(missionData);
}

void MissionSpawner::SpawnSingleEnemies(const GameMissionData& missionData) {
    for (const BaseRouteData& entry : missionData.spawns.singleSpawn) {
        const auto route = spawnController->GetRoute(spawnGroupID, entry.routeID);
        if (!route) continue;
        for (const EnemySpawnData& enemy : entry.enemies) {
            const bool isTarget = missionData.IsTarget(enemy.enemyID);
            Release(enemy, route, IsRouteAlerted(entry.isAlerted), isTarget, false);
            if (enemy.enemyID == EnemyStats::zombieID) global<GameStatusHolder>().ingameCombatEnabled = true;
        }
    }
}

bool MissionSpawner::IsRouteAlerted(bool alertOverride) const {
    if (Level::Current()->alarm->IsAlerted()) return true;
    const Mode::Alarm alarm = Level::GetMode().alarm;
    // The entry's own flag has a say only in the ByRoute mode; a raised alarm overrides every
    // mode.
    return alarm == Mode::Alarm::AtOnce || (alarm == Mode::Alarm::ByRoute && alertOverride);
}

Ref<NavPointEnemyController> MissionSpawner::Release(const EnemySpawnData& data, const Ref<NavPointRoute>& route,
                                                     bool isAlerted, bool isTarget, bool comesInWave) {
    const auto enemy = Level::Current()->pools->GetEnemy(data.enemyID);
    if (!enemy) {
        global<Log>().Fault("no animal " + std::to_string(data.enemyID) + " has been loaded");
        return nullptr;
    }
    // Targets and others are registered apart; the loop in Respawn waits only for the targets.
    if (isTarget) SpawnController::AddTargetEnemy(*enemy);
    else SpawnController::AddFakeEnemy(*enemy);
    enemy->UpdateStats(data.enemyID, isAlerted, route, reactionDelayAdd, data.normalSpeedOverride,
                       data.alertSpeedOverride, comesInWave);
    if (comesInWave) enemy->body->EnableShadows();
    enemy->tutorialCanMove = !global<Lesson>().animalsStand;
    // Follows the stats, the route and the lesson's flag so that it starts the animal with them in
    // place.
    enemy->ReInitialize();
    return enemy;
}

// The waves.

void MissionSpawner::StartInit() {
    // Runs once per preparation: the flag is cleared only by ResetToDefault, so a loop started
    // again goes on with the wave it was in.
    initialized = true;
    state = SpawnState::Spawn;
    std::vector<int> routes;
    for (const WaveSpawn& wave : periodicSpawns)
        for (const WaveRouteData& route : wave.spawns) routes.push_back(route.routeID);
    spawnController->PrepareEnemyGroups(routes);
    if (!currentWave) return;
    // Backwards, because Spawn erases an entry that it has emptied. If entry 1 of 0 to 2 goes,
    // only entry 2 moves, and that one has been visited.
    for (std::size_t i = currentWave->spawns.size(); i-- > 0;)
        if (currentWave->spawns[i].spawnOnStart) Spawn(currentWave->spawns[i]);
    const bool isAllThere = currentWave->spawns.empty();  // then the wave is over at once, before the last one can fall
    // When some already stand there and more are to come, the next one waits its normal delay;
    // otherwise the timer stays at 0.
    if (spawnedInWave > 0 && !isAllThere) spawnTimer = currentWave->GetSpawnDelay();
}

void MissionSpawner::MissionStarted() {
    // The running check keeps a second start signal from adding another loop, which would release
    // animals twice as fast.
    if (!periodicSpawns.empty() && !spawning.IsRunning()) spawning = Start(Respawn());
}

bool MissionSpawner::Spawn(WaveRouteData& entry) {
    const int routeID = entry.routeID;
    // Route, enemy and alert are read out before the erase below, after which entry may refer to
    // another route or to none.
    const EnemySpawnData data = entry.SpawnRandomEnemy();
    const bool isAlerted = IsRouteAlerted(entry.isAlerted);
    std::erase_if(currentWave->spawns, [](const WaveRouteData& route) { return route.enemies.empty(); });
    // Counts the attempt, not the success. A missing route or an empty pool would otherwise keep
    // the wave from reaching its total.
    ++spawnedInWave;
    const auto route = spawnController->GetRoute(spawnGroupID, routeID);
    if (const auto enemy = route ? Release(data, route, isAlerted, true, true) : nullptr)
        if (auto* walker = enemy->As<GroundNavPointEnemyController>())
            spawnController->AddEnemyToGroup(routeID, *walker);
    return currentWave->IsCompleted(spawnedInWave);
}

Sequence MissionSpawner::Respawn() {
    global<GameStatusHolder>().ingameCombatEnabled = true;
    spawnedInWave = 0;  // who stood there before the hunt began comes on top of the wave's total
    if (!initialized) StartInit();
    for (;; co_await NextFrame()) {
        // Each continue still waits for the next frame. While spawning is off neither timer moves,
        // so the delays resume where they stopped.
        if (!Phase::Rules().spawning || global<GameStatusHolder>().spawningDisabled) continue;
        const float time = GetTimeScale() * FrameTime();
        if (state == SpawnState::Spawn) {
            // A full map holds back the release but not the timer, so the next animal comes as
            // soon as there is room.
            if (spawnTimer <= 0 && currentWave && spawnController->TargetCount() < Constants::maxEnemiesOnMap)
                ReleaseNext();
            spawnTimer -= time;
        } else if (spawnController->TargetCount() > 0) {
            continue;
        } else if (breakTimer > 0) {
            // Runs only on an empty map. With a delay of 5, the pause is 5 however long the last
            // animals of the wave survived.
            breakTimer -= time;
        } else if (currentWave) {
            StartWave();
        } else {
            // Reached after the last wave too only when its animals are gone and the delay has run
            // out.
            break;
        }
    }
    global<MissionProgressController::Events>().onChanged.Raise();
}

void MissionSpawner::ReleaseNext() {
    WaveRouteData* entry = currentWave->RandomSpawn(lastRouteNo);
    // Noted before Spawn, which may erase the entry. RandomSpawn gets the number at the next
    // release.
    if (entry) lastRouteNo = entry->routeID;
    if (!entry || Spawn(*entry)) {
        spawnedInWave = 0;
        const auto count = int(periodicSpawns.size());
        // With wave 1 empty, the count goes from 0 straight to 2. Past the end currentWave is
        // reset, which lets the loop finish.
        do ++currentWaveNo;  // one without animals would never end
        while (currentWaveNo < count && periodicSpawns[std::size_t(currentWaveNo)].spawns.empty());
        if (currentWaveNo < count) currentWave = periodicSpawns[std::size_t(currentWaveNo)];
        else currentWave.reset();
        state = SpawnState::Break;
        // currentWave already holds the next wave here, but currentPlayedWave changes only in
        // StartWave, so the display stays on the old one during the break.
        breakTimer = waveDelay;
    }
    spawnTimer = currentWave ? currentWave->GetSpawnDelay() : 0;
}

void MissionSpawner::StartWave() {
    if (!currentWave) return;
    // Drops the delay that ReleaseNext left behind, so the first animal of the new wave needn't
    // wait for it.
    spawnTimer = 0;
    state = SpawnState::Spawn;
    currentPlayedWave = currentWaveNo;
    global<MissionProgressController::Events>().onChanged.Raise();
}

DESCRIBE(MissionSpawner, Component) {
    FIELDS(spawnController);
    OPERATIONS(MissionStarted, StopSpawning, StartWave);
}

}
