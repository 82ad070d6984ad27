// The places of a map: which hunts begin at each and who walks there. Any animal can be sent along any route.
#include "game/debug/DebugMissionSO.h"
#include "game/debug/DebugPages.h"
#include "game/debug/SpawnViews.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/level/GameMissionData.h"

namespace game {

namespace {

// The map number runs one past TIERS_COUNT, and that extra number stands for the underwater level.
// The defaulted comparison covers all three fields, so a change of map, place or mode makes
// PlacesPage list the hunts anew.
struct DebugAttackArea {
    int mapNr = 1, playerSPSelected = 0;  // the reef comes behind the islands
    MissionModes mode = MissionModes::Mission;
    int LevelID() const { return mapNr > Constants::TIERS_COUNT ? GameMissionData::underwaterLevelID : mapNr; }
    bool operator==(const DebugAttackArea&) const = default;
};

// Kept between frames through global. `listed` starts with map -1, which Choose can't reach, so
// the first comparison with `area` differs and a list is made as soon as the data is there.
struct Shown {
    DebugAttackArea area, listed{.mapNr = -1};
    std::string hunts;  // of what is listed
    int route = 1, enemy = 2;
    bool isAlerted = false;
};

template<class Numbers> std::string Join(const Numbers& numbers) {
    std::string text;
    for (const int number : numbers) text += " " + std::to_string(number);
    return text;
}

// Creates each hunt of the mode to learn its level and spawn group, and keeps those that match
// both. That is work for a changed choice, not for each frame.
std::string ListHunts(const DebugAttackArea& area) {
    std::string text;
    for (const int id : FindHunts(area.mode)) {
        const GameMissionData hunt = GameMissionData::Create(area.mode, id);
        if (hunt.levelID != area.LevelID() || hunt.spawnGroupID != area.playerSPSelected) continue;
        text += std::to_string(id) + ": player at " + std::to_string(hunt.playerSpawnID) + ", spawn group " +
                std::to_string(hunt.spawnGroupID) + ", routes" + Join(hunt.spawns.GetMissionRoutes()) + ", enemies" +
                Join(hunt.spawns.GetEnemies()) + "\n";
    }
    return text.empty() ? "No hunt begins here." : text;
}

// Each button holds only its own bound: "-" stops at lowest, "+" at highest. A number that is out
// of range because the range itself shrank has to be brought back by the caller.
void Choose(const std::string& label, int& number, int lowest, int highest) {
    DebugLabel(label + " " + std::to_string(number));
    if (DebugButton("-")) number = std::max(number - 1, lowest);
    if (DebugButton("+")) number = std::min(number + 1, highest);
}

// Builds a hunt with one idle animal on the chosen route. With more = 20 a wave adds 20 others,
// and targetsToKill becomes 21, so that the hunt lasts until the last of them.
void Walk(const Shown& shown, int more = 0) {  // so many follow, one each 2 s
    DebugMissionSO test;
    test.playerSpawnID = test.enemySpawnID = shown.area.playerSPSelected;
    test.spawnData.targetsID = std::to_string(shown.enemy);
    test.spawnData.idleSpawns.routes = std::to_string(shown.route);
    test.spawnData.idleSpawns.enemyIds = std::to_string(shown.enemy);
    test.spawnData.idleSpawns.isAlerted = shown.isAlerted ? "1" : "0";
    if (more > 0) {
        DebugWave& file = test.spawnData.waves.emplace_back();
        // Copies only the DebugSingle part, so that the followers share route, enemy and alertness
        // with the first. The wave's own limit and start flag are set after it, or the copy could
        // overwrite them.
        static_cast<DebugSingle&>(file.spawns) = test.spawnData.idleSpawns;
        file.spawns.spawnLimit = std::to_string(more);
        file.spawns.spawnOnStart = "0";
        file.minSpawnDelay = file.maxSpawnDelay = 2;
    }
    test.targetsToKill = 1 + more;
    GameMissionData hunt = test.MakeHunt();
    // The underwater number is one above the last tier, so the group is capped there, while
    // levelID still names the real level.
    hunt.mapGroupID = std::min(shown.area.mapNr, Constants::TIERS_COUNT);
    hunt.levelID = shown.area.LevelID();
    BeginHunt(std::move(hunt));
}

}

void PlacesPage() {
    constexpr int highestRoute = 20, highestEnemy = 200;
    auto& shown = global<Shown>();
    if (AreSpawnViewsShown()) {
        if (DebugButton("Hide places and routes")) HideSpawnViews();
    } else if (DebugButton("Show places and routes")) {
        ShowSpawnViews();
    }
    if (DebugButton("Show route " + std::to_string(shown.route))) ShowSpawnViews(shown.route);
    DebugRow();
    Choose("Map", shown.area.mapNr, 1, Constants::TIERS_COUNT + 1);
    // Underwater has place 0 only, map 1 has 0 to 3, the others 0 to 2. Going from place 3 of map
    // 1 to map 2 therefore lowers the place to 2 before it is shown.
    const int lastPlace = shown.area.mapNr > Constants::TIERS_COUNT ? 0 : shown.area.mapNr == 1 ? 3 : 2;
    shown.area.playerSPSelected = std::min(shown.area.playerSPSelected, lastPlace);
    Choose("Place", shown.area.playerSPSelected, 0, lastPlace);
    Choose("Route", shown.route, 1, highestRoute);
    Choose("Enemy", shown.enemy, 2, highestEnemy);
    if (DebugButton(shown.isAlerted ? "Alerted" : "Calm")) shown.isAlerted = !shown.isAlerted;
    const bool isLoaded = global<Global>().dataLoaded;
    if (DebugButton("Walk", isLoaded)) Walk(shown);
    if (DebugButton("Walk in file", isLoaded)) Walk(shown, 20);
    DebugRow();
    for (const Mode& mode : Mode::All())
        if (!FindHunts(mode.type).empty() && DebugButton(NameOf(mode.type), mode.type != shown.area.mode))
            shown.area.mode = mode.type;
    DebugRow();
    // The argument also records what is listed, so the list is built once per choice. While the
    // data isn't loaded `listed` stays behind, and the list follows on the first frame after
    // loading.
    if (isLoaded && shown.listed != shown.area) shown.hunts = ListHunts(shown.listed = shown.area);
    DebugLabel(shown.hunts);
}

}
