#include "game/debug/DebugMissionSO.h"

#include "engine/core/Assets.h"
#include "game/modes/GameMissionData.h"

#include <filesystem>
#include <set>

namespace game {

namespace {

int CountPieces(const std::string& list) {
    return int(std::ranges::count_if(SplitCell(list, ';'), [](std::string_view piece) { return !piece.empty(); }));
}
int CountPiecesOr(const std::string& list, int otherwise) {
    const int count = CountPieces(list);
    return count == 0 ? otherwise : count;
}

// As a table has them, so that the game reads both alike.
class SpawnRow {
public:
    void Add(const std::string& column, const std::string& cell) {
        names += column + "\t";
        cells += cell + "\t";
    }
    void Add(const DebugWave& wave, const std::string& number) {
        const DebugPeriodic& spawns = wave.spawns;
        Add("route_id_wave" + number, spawns.routes);
        Add("target_id_wave" + number, spawns.enemyIds);
        Add("speed1_override_wave" + number, spawns.normalSpeedMod);
        Add("speed2_override_wave" + number, spawns.alertSpeedMod);
        Add("isAlerted_wave" + number, spawns.isAlerted);
        Add("spawn_on_start_wave" + number, spawns.spawnOnStart);
        Add("spawn_limit_wave" + number, spawns.spawnLimit);
        Add("delay_wave" + number, std::to_string(wave.minSpawnDelay) + ";" + std::to_string(wave.maxSpawnDelay));
    }
    TSVData Read() const { return TSVData::GetDataFromTSVText(names + "\n" + cells, 0, 1, "debug mission"); }

private:
    std::string names, cells;
};

}

std::string DebugSingle::Validate() const {
    const int route = CountPieces(routes), enemy = CountPieces(enemyIds);
    const int normalSPD = CountPiecesOr(normalSpeedMod, route), alertSPD = CountPiecesOr(alertSpeedMod, normalSPD);
    const int isAlertedCount = CountPiecesOr(isAlerted, route);
    if (AllEqual<int>({route, enemy, normalSPD, alertSPD, isAlertedCount})) return "";
    return "Different route count in DebugSingle route " + std::to_string(route) + ", enemy " + std::to_string(enemy) +
           ", normalSPD " + std::to_string(normalSPD) + ", alertSPD " + std::to_string(alertSPD) + ", isAlertedCount " +
           std::to_string(isAlertedCount);
}

std::string DebugPeriodic::Validate() const {
    const int route = CountPieces(routes), enemy = CountPieces(enemyIds);
    const int normalSPD = CountPiecesOr(normalSpeedMod, route), alertSPD = CountPiecesOr(alertSpeedMod, route);
    const int limit = CountPieces(spawnLimit), onStart = CountPieces(spawnOnStart);
    const int isAlertedCount = CountPiecesOr(isAlerted, route);
    if (AllEqual<int>({route, enemy, normalSPD, alertSPD, limit, onStart, isAlertedCount})) return "";
    return "Different route count in DebugPeriodic route " + std::to_string(route) + ", enemy " +
           std::to_string(enemy) + ", normalSPD " + std::to_string(normalSPD) + ", alertSPD " +
           std::to_string(alertSPD) + ", spawnLimit " + std::to_string(limit) + ", spawnOnStartCount " +
           std::to_string(onStart) + ", isAlertedCount " + std::to_string(isAlertedCount) + "\n";
}

std::string DebugLevelSpawn::Validate() const {
    std::string problems;
    if (targetsID.empty()) problems += "targets is empty";
    if (targetsID.find(';') != std::string::npos) problems += "Use | not ; to separate in targetsID";
    problems += idleSpawns.Validate();
    for (std::size_t i = 0; i < waves.size(); ++i)
        if (const std::string problem = waves[i].spawns.Validate(); !problem.empty())
            problems += "Wave " + std::to_string(i) + "\n" + problem + "\n";
    return problems;
}

std::vector<std::string> DebugMissionSO::FindNames() {
    std::set<std::string> names;
    for (const std::string& folder : global<Assets>().folders) {
        std::error_code none;
        for (const auto& file : std::filesystem::directory_iterator(folder + "/data/DebugMissions", none))
            names.insert(file.path().stem().string());
    }
    return {names.begin(), names.end()};
}

void DebugMissionSO::InitMission(GameMissionData& selectedMission) const {
    if (const std::string problem = spawnData.Validate(); !problem.empty()) throw std::runtime_error(problem);
    SpawnRow row;
    row.Add("target_enemy_id", spawnData.targetsID);
    row.Add("enemy_id", spawnData.idleSpawns.enemyIds);
    row.Add("route_id", spawnData.idleSpawns.routes);
    row.Add("speed1_override", spawnData.idleSpawns.normalSpeedMod);
    row.Add("speed2_override", spawnData.idleSpawns.alertSpeedMod);
    row.Add("is_Alerted", spawnData.idleSpawns.isAlerted);
    row.Add("wait_time_waves", std::to_string(spawnData.delayBeetweenWaves));
    for (std::size_t i = 0; i < spawnData.waves.size(); ++i) row.Add(spawnData.waves[i], std::to_string(i + 1));
    const TSVData table = row.Read();

    selectedMission.mapGroupID = selectedMission.levelID = 1;
    selectedMission.timeForKill = missionTime;
    selectedMission.playerSpawnID = playerSpawnID;
    selectedMission.spawnGroupID = enemySpawnID;
    selectedMission.spawns = {};
    selectedMission.spawns.LoadTargetEnemyID(table[0]);
    selectedMission.spawns.LoadSingleTargets(table[0]);
    selectedMission.spawns.LoadWaves(table[0], true, int(spawnData.waves.size()));
    selectedMission.targetsToKill = targetsToKill;
}

DESCRIBE(DebugSingle) { FIELDS(routes, enemyIds, normalSpeedMod, alertSpeedMod, isAlerted); }
DESCRIBE(DebugPeriodic, DebugSingle) { FIELDS(spawnLimit, spawnOnStart); }
DESCRIBE(DebugWave) { FIELDS(minSpawnDelay, maxSpawnDelay, spawns); }
DESCRIBE(DebugLevelSpawn) { FIELDS(targetsID, delayBeetweenWaves, idleSpawns, waves); }
DESCRIBE(DebugMissionSO) { FIELDS(playerSpawnID, enemySpawnID, targetsToKill, missionTime, spawnData); }

}
