// Begins any hunt, and tries whether hunts load.
#include "engine/core/Assets.h"
#include "engine/core/Fields.h"
#include "engine/core/Log.h"
#include "game/debug/DebugMenu.h"
#include "game/debug/DebugMissionSO.h"
#include "game/debug/DebugPages.h"
#include "game/debug/MapLoadingTester.h"
#include "game/hunt/BaseLoader.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/pages/MenuActions.h"
#include "game/pages/map/MissionLaunch.h"
#include "game/player/EquippedGun.h"
#include "game/player/OwnedGunData.h"
#include "game/pvp/PvPMultiplayerClient.h"

namespace game {

namespace {

// LevelsPage makes its row of buttons from this table, so a mode that isn't listed can't be chosen
// there. The reef is no mode of its own but a flag in Chosen.
constexpr std::pair<const char*, MissionModes> modes[] = {{"Mission", MissionModes::Mission},
                                                          {"Boss", MissionModes::Boss},
                                                          {"Daily Hunting", MissionModes::DailyHunting},
                                                          {"Extermination", MissionModes::Extermination},
                                                          {"Survival", MissionModes::Survival},
                                                          {"Wanted", MissionModes::Wanted}};

// Kept as a global, since the page is drawn anew each time and the choice must outlast a single
// drawing.
struct Chosen {
    MissionModes missionType = MissionModes::Mission;
    bool isReef = false;
    int currentMission = 0;
    std::string error;  // of the last hunt made by hand
};

void Begin(const Sequence& test) {
    MapLoadingTester::Instance()->Begin(test);
    global<DebugMenu>().isOpen = false;
}

// When the hunt can't be made, BeginHunt isn't reached, so the screen and the open menu stay as
// they were.
void PlayDebugLevel(const Chosen& chosen) {
    // Asked before BeginHunt, which clears the screen and starts loading; afterwards it would no
    // longer tell where the button was pressed.
    const bool isInLevel = bool(Level::Current());
    try {
        BeginHunt(chosen.isReef ? GameMissionData::CreateInReef(chosen.currentMission)
                                : GameMissionData::Create(chosen.missionType, chosen.currentMission));
    } catch (const std::runtime_error&) {
        return;  // the table lacks it
    }
    if (isInLevel) MapLoadingTester::Instance()->PressWhenLoaded();  // one hunt takes the other's place
}

DebugMissionSO ReadMadeByHand(const std::string& name) {  // anew each time: its author mends it meanwhile
    const std::string file = "data/DebugMissions/" + name;
    const auto text = global<Assets>().ReadYaml(file);
    if (!text) throw std::runtime_error("there is no such file");
    DebugMissionSO mission;
    // The reader collects the problems it meets, so ThrowProblems has to come before the mission
    // is handed on.
    Reader reader(Reader::Strict, Assets::FileOf(file));
    reader.ReadFields(DebugMissionSO::StaticType(), &mission, *text);
    reader.ThrowProblems();
    return mission;
}

std::string PlayMadeByHand(const std::string& name) {  // what is wrong with it; empty when it begins
    try {
        // Reading and MakeHunt come first: a broken file throws before BeginHunt has cleared
        // anything. The error then reads like "Name: there is no such file".
        BeginHunt(ReadMadeByHand(name).MakeHunt());
        return "";
    } catch (const std::runtime_error& problem) {
        const std::string error = name + ": " + problem.what();
        global<Log>().Fault(error);
        return error;
    }
}

}

// Takes away what could stand in the way of a new hunt: a loader still at work, an online room and
// open popups.
void ClearScreen() {
    if (const auto loader = BaseLoader::Instance()) loader->Owner().Destroy();
    PvPMultiplayerClient::Instance()->LeaveRoom();
    MenuActions::DropPopups();
}

// Takes the mission by value because it changes it: a hunt begun from here costs no energy. A
// rifle is lent only to a player who has none equipped, and that happens before the level loads.
void BeginHunt(GameMissionData mission) {
    mission.energyCost = 0;
    if (!EquippedGun::Get()) EquippedGun::Lend(WeaponStats::GetOwnedWeaponStats({WeaponType::SniperRifle, 1}));
    ClearScreen();
    MissionLaunch::LoadMapLevel(std::make_shared<GameMissionData>(std::move(mission)), true);
    global<DebugMenu>().isOpen = false;
}

void LevelsPage() {
    auto& chosen = global<Chosen>();
    // The second argument switches off the button of the current choice. While the reef is chosen
    // all modes can be pressed, and pressing one leaves the reef.
    for (const auto& [name, mode] : modes)
        if (DebugButton(name, chosen.isReef || mode != chosen.missionType))
            chosen.missionType = mode, chosen.isReef = false;
    if (DebugButton("Reef", !chosen.isReef)) chosen.isReef = true;
    DebugRow();
    // No limits are kept: from 0 a press on -10 gives -10. PLAY does nothing for a number that its
    // table lacks.
    for (const int by : {-10, -1}) {
        if (DebugButton(std::to_string(by))) chosen.currentMission += by;
    }
    DebugLabel(std::to_string(chosen.currentMission));
    for (const int by : {1, 10}) {
        if (DebugButton("+" + std::to_string(by))) chosen.currentMission += by;
    }
    if (DebugButton("PLAY")) PlayDebugLevel(chosen);
    DebugRow();
    const auto tester = MapLoadingTester::Instance();
    // StartTest knows a hunt by mode and number only, so the reef has no test here.
    if (!chosen.isReef)
        if (const auto seconds = DebugNumber("Test this one: seconds", 15))
            Begin(tester->StartTest(chosen.missionType, chosen.currentMission, float(*seconds)));
    if (DebugButton("Test all")) Begin(tester->CustomTest("AllHunts"));
    DebugLabel(tester->Progress());
    DebugRow();
    DebugLabel("Made by hand:");
    // The result replaces the last error, so a hunt that begins well also empties the red line
    // below.
    for (const std::string& name : global<Assets>().NamesIn("data/DebugMissions"))
        if (DebugButton(name)) chosen.error = PlayMadeByHand(name);
    DebugRow();
    DebugLabel(chosen.error, {1, 0.45f, 0.4f, 1});
}

}
