/*
 * Turns a hunt written by hand into the mission data that the game plays. It checks that the lists
 * agree on the number of routes, writes them as a table of a single row and has the mission's
 * usual loaders read that. A hunt made this way thus follows the same reading rules as one from a
 * real table. What is found wrong is thrown as text before the mission is changed.
 */
#include "game/debug/DebugMissionSO.h"

#include "game/level/GameMissionData.h"

namespace game {

namespace {

// Empty pieces don't count: "1;2" and "1;2;" both have 2.
int CountPieces(const std::string& list) {
    return int(std::ranges::count_if(SplitCell(list, ';'), [](std::string_view piece) { return !piece.empty(); }));
}
// For lists that may be left out: an empty one counts as if it had the expected number, and so
// passes the comparison.
int CountPiecesOr(const std::string& list, int otherwise) {
    const int count = CountPieces(list);
    return count == 0 ? otherwise : count;
}

// In a table's list of alarmed routes an empty piece would stand for a route.
std::string WithoutEmptyPieces(const std::string& list) {
    // Each piece kept ends in a semicolon: "1;;0" becomes "1;0;".
    std::string pieces;
    for (const std::string_view piece : SplitCell(list, ';'))
        if (!piece.empty()) pieces += std::string(piece) + ";";
    return pieces;
}

// Each of these lists must have a piece for each route. What is wrong; empty when nothing is.
std::string CompareCounts(const std::string& kind, const std::vector<std::pair<std::string, int>>& lists) {
    std::vector<int> counts;
    std::string text;
    // Gathers the names and counts first, so the message shows each list and not just the odd one:
    // "Different route count in DebugSingle route 2, enemy 1" and so on.
    for (const auto& [name, count] : lists) {
        counts.push_back(count);
        text += (text.empty() ? " " : ", ") + name + " " + std::to_string(count);
    }
    return DebugSingle::AllEqual(counts) ? "" : "Different route count in " + kind + text;
}

using Numbers = std::vector<int>;
using NumberLists = std::vector<Numbers>;
using Flags = std::vector<std::string>;
using Speeds = std::vector<std::vector<float>>;

// As a table has them, so that the game reads both alike.
class SpawnRow {
public:
    // The cell is parsed as the named type only to test it, and the result is dropped; an error
    // can then name its column. A tab is refused because it would shift the cells after it to
    // other columns.
    template<class List> void Add(const std::string& column, const std::string& cell) {
        if (List list; cell.find('\t') != std::string::npos || !ParseCell(cell, list))
            throw std::runtime_error(column + ": '" + cell + "' does not fit");
        // Names and cells grow together, each closed by a tab, which keeps a cell under its name.
        names += column + "\t";
        cells += cell + "\t";
    }
    // The number ends each column's name, as in route_id_wave1. The two delays share one cell: 2
    // and 5 become "2.000000;5.000000".
    void Add(const DebugWave& wave, const std::string& number) {
        const DebugPeriodic& spawns = wave.spawns;
        Add<Numbers>("route_id_wave" + number, spawns.routes);
        Add<NumberLists>("target_id_wave" + number, spawns.enemyIds);
        Add<Speeds>("speed1_override_wave" + number, spawns.normalSpeedMod);
        Add<Speeds>("speed2_override_wave" + number, spawns.alertSpeedMod);
        Add<Flags>("isAlerted_wave" + number, spawns.isAlerted);
        Add<Flags>("spawn_on_start_wave" + number, spawns.spawnOnStart);
        Add<NumberLists>("spawn_limit_wave" + number, spawns.spawnLimit);
        Add<std::vector<float>>("delay_wave" + number,
                                std::to_string(wave.minSpawnDelay) + ";" + std::to_string(wave.maxSpawnDelay));
    }
    // A line of names and a line of cells make a table whose only row is table[0].
    TSVData Read() const { return TSVData::GetDataFromTSVText(names + "\n" + cells, 0, 1, "debug mission"); }

private:
    std::string names, cells;
};

}

std::string DebugSingle::Validate() const {
    // An empty alertSpeedMod takes the count of the normal speeds. That can't hide a mismatch,
    // because the normal speeds are compared with the routes as well.
    const int route = CountPieces(routes), normalSPD = CountPiecesOr(normalSpeedMod, route);
    return CompareCounts("DebugSingle", {{"route", route},
                                         {"enemy", CountPieces(enemyIds)},
                                         {"normalSPD", normalSPD},
                                         {"alertSPD", CountPiecesOr(alertSpeedMod, normalSPD)},
                                         {"isAlertedCount", CountPiecesOr(isAlerted, route)}});
}

std::string DebugPeriodic::Validate() const {
    const int route = CountPieces(routes);
    // Unlike the speeds and alarms, spawnLimit and spawnOnStart have no fallback: left empty, they
    // count 0 and fail as soon as there is a route. With no routes and all lists empty, the counts
    // are equal and pass.
    const std::string problem = CompareCounts("DebugPeriodic", {{"route", route},
                                                                {"enemy", CountPieces(enemyIds)},
                                                                {"normalSPD", CountPiecesOr(normalSpeedMod, route)},
                                                                {"alertSPD", CountPiecesOr(alertSpeedMod, route)},
                                                                {"spawnLimit", CountPieces(spawnLimit)},
                                                                {"spawnOnStartCount", CountPieces(spawnOnStart)},
                                                                {"isAlertedCount", CountPiecesOr(isAlerted, route)}});
    return problem.empty() ? "" : problem + "\n";
}

std::string DebugLevelSpawn::Validate() const {
    std::string problems;
    // Collects the problems instead of stopping at the first, so that one attempt shows them
    // together.
    if (targetsID.empty()) problems += "targets is empty";
    if (targetsID.find(';') != std::string::npos) problems += "Use | not ; to separate in targetsID";
    problems += idleSpawns.Validate();
    // Waves are counted from 0 in the message but from 1 in the columns: "Wave 0" is the one
    // written to route_id_wave1.
    for (std::size_t i = 0; i < waves.size(); ++i)
        if (const std::string problem = waves[i].spawns.Validate(); !problem.empty())
            problems += "Wave " + std::to_string(i) + "\n" + problem + "\n";
    return problems;
}

void DebugMissionSO::InitMission(GameMissionData& selectedMission) const {
    // This check and those of SpawnRow come before the first assignment to the mission, so a hunt
    // that fails them leaves it untouched.
    if (const std::string problem = spawnData.Validate(); !problem.empty()) throw std::runtime_error(problem);
    SpawnRow row;
    row.Add<NumberLists>("target_enemy_id", spawnData.targetsID);
    row.Add<NumberLists>("enemy_id", spawnData.idleSpawns.enemyIds);
    row.Add<Numbers>("route_id", spawnData.idleSpawns.routes);
    row.Add<Speeds>("speed1_override", spawnData.idleSpawns.normalSpeedMod);
    row.Add<Speeds>("speed2_override", spawnData.idleSpawns.alertSpeedMod);
    // The only list that is rewritten on its way into the row; the others go in as typed.
    row.Add<Numbers>("is_Alerted", WithoutEmptyPieces(spawnData.idleSpawns.isAlerted));
    row.Add<float>("wait_time_waves", std::to_string(spawnData.delayBeetweenWaves));
    // These numbers, from 1 up, must agree with the wave count given to LoadWaves below.
    for (std::size_t i = 0; i < spawnData.waves.size(); ++i) row.Add(spawnData.waves[i], std::to_string(i + 1));
    const TSVData table = row.Read();

    selectedMission.mapGroupID = selectedMission.levelID = 1;
    selectedMission.timeForKill = missionTime;
    selectedMission.playerSpawnID = playerSpawnID;
    selectedMission.spawnGroupID = enemySpawnID;
    // Clears the spawns that the mission came with, so that none of them mix with those of the
    // row.
    selectedMission.spawns = {};
    selectedMission.spawns.LoadTargetEnemyID(table[0]);
    selectedMission.spawns.LoadSingleTargets(table[0]);
    selectedMission.spawns.LoadWaves(table[0], true, int(spawnData.waves.size()));
    selectedMission.targetsToKill = targetsToKill;
}

// Only a wanted hunt minds which routes are alarmed from the start.
GameMissionData DebugMissionSO::MakeHunt() const {
    // Supplies whatever InitMission doesn't set; the map, times, spawn places, targets and spawns
    // are then replaced.
    GameMissionData hunt = GameMissionData::Create(MissionModes::Wanted, 1);
    InitMission(hunt);
    return hunt;
}

// The lists repeat the members by name, so a member that is added or renamed has to be carried
// over here. DebugPeriodic names DebugSingle as its base and lists only its own two.
DESCRIBE(DebugSingle) { FIELDS(routes, enemyIds, normalSpeedMod, alertSpeedMod, isAlerted); }
DESCRIBE(DebugPeriodic, DebugSingle) { FIELDS(spawnLimit, spawnOnStart); }
DESCRIBE(DebugWave) { FIELDS(minSpawnDelay, maxSpawnDelay, spawns); }
DESCRIBE(DebugLevelSpawn) { FIELDS(targetsID, delayBeetweenWaves, idleSpawns, waves); }
DESCRIBE(DebugMissionSO) { FIELDS(playerSpawnID, enemySpawnID, targetsToKill, missionTime, spawnData); }

}
