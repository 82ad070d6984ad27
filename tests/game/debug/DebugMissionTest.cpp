/*
 * Checks how hunts typed as lists of text become missions: what is said of lists that do not fit,
 * and what comes out of those that do. Small helpers build such a hunt from plain strings and can
 * be nested. Validate returns its findings as text, empty when nothing is wrong, while InitMission
 * writes into a GameMissionData that exists already and throws when an entry is not the number it
 * needs.
 */
#include "game/debug/DebugMissionSO.h"

#include "game/level/GameMissionData.h"

using namespace game;

namespace {

DebugLevelSpawn Idle(const char* routes, const char* enemyIds, const char* normalSpeedMod = "") {
    DebugLevelSpawn spawn;
    spawn.targetsID = "2";
    spawn.idleSpawns.routes = routes;
    spawn.idleSpawns.enemyIds = enemyIds;
    spawn.idleSpawns.normalSpeedMod = normalSpeedMod;
    return spawn;
}

DebugWave Wave(const char* routes, const char* enemyIds, const char* normalSpeedMod, const char* spawnLimit,
               const char* spawnOnStart) {
    DebugWave wave;
    wave.spawns.routes = routes;
    wave.spawns.enemyIds = enemyIds;
    wave.spawns.normalSpeedMod = normalSpeedMod;
    wave.spawns.spawnLimit = spawnLimit;
    wave.spawns.spawnOnStart = spawnOnStart;
    return wave;
}

// The spawn is taken by value and its changed copy returned, so one call can be the argument of
// the next.
DebugLevelSpawn With(DebugLevelSpawn spawn, const DebugWave& wave) {
    spawn.waves.push_back(wave);
    return spawn;
}
DebugLevelSpawn Against(DebugLevelSpawn spawn, const char* targets) {
    spawn.targetsID = targets;
    return spawn;
}

TEST(DebugMissionTest, ListsThatDoNotFitAreTold) {
    const std::string one = "Different route count in DebugSingle route 2, enemy 1, normalSPD 2, alertSPD 2, "
                            "isAlertedCount 2";
    // A ; parts the spawns and a | the animals of one spawn, so 2|3;5 fits two routes. Empty
    // entries are skipped: 1;;2; counts as two routes. A speed list left empty is counted as long
    // as the routes, hence normalSPD 2 beside enemy 1 in the first message.
    const struct {
        DebugLevelSpawn spawn;
        std::string problem;
    } cases[] = {
        {Idle("1;2", "2|3;5"), ""},
        {Idle("1;;2;", "2;5"), ""},
        {Idle("1;2", "2"), one},
        {Idle("1;2", "2;5", "1.5"), "Different route count in DebugSingle route 2, enemy 2, normalSPD 1, alertSPD 1, "
                                    "isAlertedCount 2"},
        {Against(Idle("1", "2"), ""), "targets is empty"},
        {Against(Idle("1", "2"), "2;3"), "Use | not ; to separate in targetsID"},
        {With(Idle("1", "2"), {}), ""},
        {With(Idle("1;2", "2"), Wave("1;2", "2;5", "1.5", "1;1", "")),
         one +
             "Wave 0\nDifferent route count in DebugPeriodic route 2, enemy 2, normalSPD 1, alertSPD 2, spawnLimit 2, "
             "spawnOnStartCount 0, isAlertedCount 2\n\n"},
    };
    // Findings about the idle spawns come first, those about a wave follow under its index, so the
    // last case expects both in one text.
    for (const auto& [spawn, problem] : cases) EXPECT_EQ(spawn.Validate(), problem);
}

TEST(DebugMissionTest, ItsAnimalsAreThoseOfAHunt) {
    DebugMissionSO debug;
    debug.playerSpawnID = debug.enemySpawnID = 1;
    debug.targetsToKill = 3;
    debug.missionTime = 60;
    debug.spawnData = With(With(Idle("1;2", "2|4;2", "1.5|1;0.8"), {}), Wave("11;12", "3|5;3", "", "1|2;4", "1;no"));
    // The empty middle entry is skipped, which leaves 0 for the first spawn and 1 for the second.
    debug.spawnData.idleSpawns.isAlerted = "0;;1";
    debug.spawnData.waves[1].minSpawnDelay = 2;
    debug.spawnData.waves[1].maxSpawnDelay = 5;
    GameMissionData mission;
    mission.energyCost = 7;
    debug.InitMission(mission);

    EXPECT_EQ(mission.energyCost, 7) << "all else stays";
    EXPECT_EQ(std::tuple(mission.levelID, mission.playerSpawnID, mission.spawnGroupID, mission.timeForKill),
              std::tuple(1, 1, 1, 60));
    ASSERT_EQ(mission.spawns.singleSpawn.size(), 2u);
    EXPECT_FLOAT_EQ(mission.spawns.singleSpawn[0].enemies.at(0).normalSpeedOverride, 1.5f);
    EXPECT_EQ(mission.spawns.singleSpawn[0].enemies.at(1).enemyID, 4);
    EXPECT_TRUE(!mission.spawns.singleSpawn[0].isAlerted && mission.spawns.singleSpawn[1].isAlerted);
    ASSERT_EQ(mission.spawns.waves.size(), 2u);
    EXPECT_TRUE(mission.spawns.waves[0].spawns.empty());
    const WaveSpawn& wave = mission.spawns.waves[1];
    EXPECT_EQ(std::pair(wave.minSpawnDelay, wave.maxSpawnDelay), std::pair(2.f, 5.f));
    EXPECT_EQ(wave.spawns[0].spawnLimit, (std::vector{1, 2}));
    // The entry "no" is read as false, while a route that is not a number would throw.
    EXPECT_TRUE(wave.spawns[0].spawnOnStart && !wave.spawns[1].spawnOnStart);
    // Only 2 was written as a target. The wave's animals 3 and 5 join it, each once though 3 is
    // listed twice, and the idle animal 4 stays out.
    EXPECT_EQ(mission.spawns.targetsID, (std::vector{2, 3, 5}));
}

TEST(DebugMissionTest, WhatIsNoNumberKeepsItFromBeginning) {
    // Each list has two entries, as many as the animals, so the counts agree and it is the second
    // entry that must be refused: a word, a fraction, and two numbers where one belongs.
    for (const char* routes : {"1;x", "1;2.5", "1;2|3"}) {
        DebugMissionSO debug;
        debug.spawnData = Idle(routes, "2;5");
        GameMissionData mission;
        EXPECT_THROW(debug.InitMission(mission), std::runtime_error) << routes;
    }
}

}
