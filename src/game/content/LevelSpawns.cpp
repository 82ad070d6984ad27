/*
 * Turns a table row into a plan of enemy spawns and serves the random picks from it. The Load
 * methods append single routes and waves and collect the target ids; their columns hold parallel
 * lists in which piece i belongs to route i. RandomSpawn picks a route of a wave and
 * SpawnRandomEnemy an enemy of that route, using up the limits kept in the plan itself. The
 * searches and counts at the end read the plan as it stands at that moment.
 */
#include "game/content/LevelSpawns.h"

#include "game/foundation/Lists.h"

#include <algorithm>

namespace game {

namespace {

using Ids = std::vector<std::vector<int>>;  // of the enemies on each route
using Speeds = std::vector<std::vector<float>>;
using Flags = std::vector<std::string>;

// Past the end of a list comes a default: speed 0, an empty flag, which IsSet takes as no, or an
// empty list of ids.
template<class T> T At(const std::vector<T>& list, std::size_t index) {
    return index < list.size() ? list[index] : T();
}

// Only a 1 means yes, whatever else people write.
bool IsSet(std::string_view flag) {
    int number = 0;
    return ParseCell(flag, number) && number == 1;
}

std::vector<EnemySpawnData> Enemies(const std::vector<int>& ids, const std::vector<float>& normalSpeeds,
                                    const std::vector<float>& alertSpeeds) {
    std::vector<EnemySpawnData> enemies;
    for (std::size_t i = 0; i < ids.size(); ++i) enemies.push_back({ids[i], At(normalSpeeds, i), At(alertSpeeds, i)});
    return enemies;
}

void CheckPieces(const TSVRow& row, const std::string& column, std::size_t pieces, std::size_t routes) {
    if (pieces < routes) row.Report(column, "has fewer pieces than there are routes");
}

// Without any, all have their own speeds.
void CheckSpeeds(const TSVRow& row, const std::string& column, const Speeds& speeds, std::size_t routes) {
    if (!speeds.empty()) CheckPieces(row, column, speeds.size(), routes);
}

void AddOnce(std::vector<int>& list, int id) {
    if (std::ranges::find(list, id) == list.end()) list.push_back(id);
}

template<class Function> void ForEachRoute(const LevelSpawns& plan, Function function) {
    for (const BaseRouteData& route : plan.singleSpawn) function(route);
    for (const WaveSpawn& wave : plan.waves)
        for (const BaseRouteData& route : wave.spawns) function(route);
}

WaveSpawn LoadWave(const TSVRow& row, const std::string& number) {
    std::vector<int> routes;
    Flags alerted, onStart;
    std::vector<float> delay;
    Ids enemies, limits;
    Speeds normalSpeeds, alertSpeeds;
    WaveSpawn wave;
    row.Read("route_id_wave" + number, routes);
    row.Read("target_id_wave" + number, enemies);
    row.Read("speed1_override_wave" + number, normalSpeeds);
    row.Read("speed2_override_wave" + number, alertSpeeds);
    row.Read("isAlerted_wave" + number, alerted);
    row.Read("spawn_on_start_wave" + number, onStart);
    row.Read("spawn_limit_wave" + number, limits);
    row.Read("delay_wave" + number, delay);
    row.Read("total_spawn_wave" + number, wave.totalSpawned);
    CheckSpeeds(row, "speed1_override_wave" + number, normalSpeeds, routes.size());
    CheckSpeeds(row, "speed2_override_wave" + number, alertSpeeds, routes.size());
    // One number serves as both ends, 3 and 5 give a delay between them, and none or more than two
    // fall back to a fixed 2.
    if (delay.empty() || delay.size() > 2) delay = {2};
    wave.minSpawnDelay = delay.front();
    wave.maxSpawnDelay = delay.back();

    // A list that has not a piece for each route holds for all of them by its first.
    const auto pieceOf = [&](const Ids& lists, std::size_t route) {
        // For three routes, three pieces go one to each, while one or two pieces give all three
        // the first. Speeds and flags have no such fallback: a route past their end gets the
        // default of At.
        return At(lists, lists.size() == routes.size() ? route : 0);
    };
    for (std::size_t i = 0; i < routes.size(); ++i) {
        WaveRouteData& route = wave.spawns.emplace_back();
        route.routeID = routes[i];
        route.isAlerted = IsSet(At(alerted, i));
        route.spawnOnStart = IsSet(At(onStart, i));
        route.enemies = Enemies(pieceOf(enemies, i), At(normalSpeeds, i), At(alertSpeeds, i));
        route.spawnLimit = pieceOf(limits, i);
        // Limits that do not match the enemies one to one become a single limit for the route: 7
        // for three enemies means 7 spawns in all, and of 4 and 5 only the 4 counts.
        route.sharedEnemyLimit = !route.spawnLimit.empty() && route.spawnLimit.size() != route.enemies.size();
        // No limits at all become zeros, which mean unlimited, so that both lists can be indexed
        // alike.
        if (route.spawnLimit.empty()) route.spawnLimit.resize(route.enemies.size());
    }
    if (std::erase_if(wave.spawns, [](const WaveRouteData& route) { return route.enemies.empty(); }) > 0)
        row.Report("target_id_wave" + number, "names no enemies for a route");
    return wave;
}

}

// Needs a route that still has enemies; a limit that runs out can leave the list empty. The limits
// are lowered in this object, so a fresh run needs a fresh copy of the plan.
EnemySpawnData WaveRouteData::SpawnRandomEnemy() {
    const auto index = std::size_t(RandomIndex(enemies));
    const EnemySpawnData enemy = enemies[index];
    const std::size_t counted = sharedEnemyLimit ? 0 : index;
    // The order of the tests matters: 0 returns before the decrement and so stays unlimited. A
    // limit of 2 drops to 1 and returns, then drops to 0 and goes on to the removal.
    if (counted >= spawnLimit.size() || spawnLimit[counted] <= 0 || --spawnLimit[counted] > 0) return enemy;
    if (sharedEnemyLimit) {
        enemies.clear();
        spawnLimit.clear();
    } else {
        enemies.erase(enemies.begin() + long(index));
        // Both lists lose the same place, or the remaining limits would count for the wrong
        // enemies.
        spawnLimit.erase(spawnLimit.begin() + long(index));
    }
    return enemy;
}

// The excluded route comes up only when there is no other, so null means a wave without routes.
// The pointer leads into spawns and holds until that list changes.
WaveRouteData* WaveSpawn::RandomSpawn(int excludeID) {
    std::vector<WaveRouteData*> others;
    for (WaveRouteData& route : spawns)
        if (route.routeID != excludeID) others.push_back(&route);
    if (!others.empty()) return GetRandom(others);
    return spawns.empty() ? nullptr : &spawns[std::size_t(RandomIndex(spawns))];
}

float WaveSpawn::GetSpawnDelay() const { return RandomReal(minSpawnDelay, maxSpawnDelay); }

void LevelSpawns::LoadTargetEnemyID(const TSVRow& row) {
    Ids targets;
    if (!row.Read("target_enemy_id", targets)) return;
    if (targets.size() == 1) targetsID = targets[0];
    else row.Report("target_enemy_id", "must have bars between the enemies");
}

void LevelSpawns::LoadSingleTargets(const TSVRow& row) {
    std::vector<int> routes;
    Ids enemies;
    Speeds normalSpeeds, alertSpeeds;
    row.Read({{"enemy_id", enemies},
              {"route_id", routes},
              {"speed1_override", normalSpeeds},
              {"speed2_override", alertSpeeds}});
    // ";1" is the second route alone: here an empty piece keeps its place.
    const auto alerted = SplitCell(row.GetText("is_Alerted"), ';');
    CheckPieces(row, "enemy_id", enemies.size(), routes.size());
    CheckSpeeds(row, "speed1_override", normalSpeeds, routes.size());
    CheckSpeeds(row, "speed2_override", alertSpeeds, routes.size());
    // A route without a piece in enemy_id is left out, as it would have nothing to spawn.
    for (std::size_t i = 0; i < std::min(routes.size(), enemies.size()); ++i)
        singleSpawn.push_back(
            {routes[i], IsSet(At(alerted, i)), Enemies(enemies[i], At(normalSpeeds, i), At(alertSpeeds, i))});
}

void LevelSpawns::LoadWaves(const TSVRow& row, bool loadTargets, int count) {
    const auto column = [](int number) { return "route_id_wave" + std::to_string(number); };
    int last = 0;
    bool hasRoutes = false;
    while (last < count && row.HasColumn(column(last + 1))) hasRoutes |= row.IsFieldCorrect(column(++last));
    // Without a usable route column there are no waves, and no missing column is reported either.
    // Otherwise, with a count of 5 and columns for 1 to 3, wave 4 is reported and three are
    // loaded.
    if (!hasRoutes) return;
    if (last < count) row.Report(column(last + 1), "is missing, so its wave and those after it never come");
    for (int number = 1; number <= last; ++number) waves.push_back(LoadWave(row, std::to_string(number)));
    row.Read("wait_time_waves", delayBeetweenWaves);
    if (!loadTargets) return;
    for (const WaveSpawn& wave : waves)
        for (const WaveRouteData& route : wave.spawns)
            for (const EnemySpawnData& enemy : route.enemies) AddOnce(targetsID, enemy.enemyID);
}

bool LevelSpawns::IsTarget(int enemyID) const { return std::ranges::find(targetsID, enemyID) != targetsID.end(); }

// Single enemies count once each, while in waves the limit counts and a target without one adds
// 10000. Limits of 2 and 0 for two targets give 10002: a total that large stands for no fixed end.
int LevelSpawns::CountTargets() const {
    constexpr int unlimited = 10000;
    int count = 0;
    for (const BaseRouteData& route : singleSpawn)
        count += int(std::ranges::count_if(route.enemies, [&](auto& enemy) { return IsTarget(enemy.enemyID); }));
    for (const WaveSpawn& wave : waves)
        for (const WaveRouteData& route : wave.spawns)
            for (std::size_t i = 0; i < route.enemies.size(); ++i)
                if (IsTarget(route.enemies[i].enemyID)) {
                    const int limit = route.spawnLimit[route.sharedEnemyLimit ? 0 : i];
                    count += limit > 0 ? limit : unlimited;
                }
    return count;
}

// The ids come in order of first appearance, single routes before waves.
std::vector<int> LevelSpawns::GetEnemies() const {
    std::vector<int> ids;
    ForEachRoute(*this, [&](const BaseRouteData& route) {
        for (const EnemySpawnData& enemy : route.enemies) AddOnce(ids, enemy.enemyID);
    });
    return ids;
}

std::vector<int> LevelSpawns::GetMissionRoutes() const {
    std::vector<int> ids;
    ForEachRoute(*this, [&](const BaseRouteData& route) { AddOnce(ids, route.routeID); });
    return ids;
}

}
