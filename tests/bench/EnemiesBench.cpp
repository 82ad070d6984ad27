/*
 * Brings up a level with the harbour's routes, spawns ten animals through the game's own spawner,
 * and times an ordinary frame and then the alarm. The order matters: the bundles must be loading
 * before the spawner is prepared, and the game start is raised only after that.
 */
#include "bench/Bench.h"
#include "game/level/Level.h"

#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/program/Areas.h"
#include "game/content/GameDataHolder.h"
#include "game/enemies/AlertManager.h"
#include "game/enemies/MissionEnemyBundles.h"
#include "game/enemies/MissionSpawner.h"
#include "game/enemies/SpawnController.h"
#include "game/level/GameMissionData.h"
#include "game/tutorial/TutorialManager.h"

namespace bench {

using namespace engine;
using namespace game;

// Ten animals on the harbour's routes hear the first shot.
BENCH(Alarm) {
    Engine engine({.assets = {"assets", "build/assets"}});
    StartAreas(engine);
    GameDataHolder::Init();
    global<TutorialManager>().step.Set(TutorialStep::MainTutorialFinished);
    NewObject("Level")->Add<Level>();
    Copy(global<Scenes>().FindTemplate("Weapon2Prefab"));  // whose shot they hear
    Copy(global<Scenes>().FindTemplate("maps/Map1HarborRoutes"));
    Copy(global<Scenes>().FindTemplate("level/Enemies"));
    const auto pools = NewObject("Pools")->Add<MissionEnemyBundles>();
    GameMissionData mission;
    // The three lists hold 3, 3 and 4 entries, which makes the ten animals.
    mission.spawns.singleSpawn = {
        {1, false, {{2}, {2}, {3}}}, {2, false, {{4}, {5}, {2}}}, {3, false, {{4}, {5}, {2}, {3}}}};
    pools->Start(pools->LoadMissionEnemyBundles(mission));
    // The loading is a sequence that advances with the frames, so it gets ten of them before the
    // spawner is prepared.
    for (int i = 0; i < 10; ++i) engine.Frame();
    Level::Current()->spawner->PrepareSpawner(mission);
    global<Level::Events>().onGameStart.Raise();
    for (int i = 0; i < 600; ++i) engine.Frame();
    Report("ten animals on the move", MillisecondsOf([&] { engine.Frame(); }), "ms", 2);
    // A single round, because only the first alarm finds the animals still unalarmed.
    Report("their alarm", MillisecondsOf([&] { Level::Current()->alarm->Alert(); }, 1), "ms", 4);
}

}
