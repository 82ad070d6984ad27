#include "engine/program/Program.h"
#include "game/ads/AdManager.h"
#include "game/journeys/BackendWords.h"
#include "game/journeys/HuntWords.h"
#include "game/journeys/LessonWords.h"
#include "game/modes/MissionLaunch.h"
#include "online/backend/Backend.h"
#include "online/realtime/Realtime.h"
#include "online/store/Store.h"

#ifdef DEBUG_MENU
#include "game/debug/DebugMenu.h"
#include "game/debug/MapLoadingTester.h"
#endif

#include <cstdlib>

int main(int argumentCount, char** arguments) {
    const engine::ProgramOption mission = {
        "--mission", "NUMBER", "begins with this hunt of the story", [](const std::string& number) {
            engine::global<game::MissionLaunch>().wantedMission = std::atoi(number.c_str());
        }};
    const engine::ProgramOption accounts = {
        "--accounts", "FILE", "keeps players' accounts there: two folders with one file are two devices",
        [](const std::string& file) { engine::global<online::Backend>().file = file; }};
    const engine::ProgramOption rooms = {
        "--rooms", "HOST", "meets other players there, where vantor-rooms runs",
        [](const std::string& address) { engine::global<online::Realtime>().address = address; }};
    const engine::ProgramOption ads = {
        "--ads", "mock", "lets you choose how each advertisement ends",
        [](const std::string& kind) { engine::global<game::AdManager>().usesMock = kind == "mock"; }};
    const engine::ProgramOption store = {
        "--store", "test", "a store that sells everything without money; also: late, never, twice, restart, refused",
        [](const std::string& answers) { engine::global<online::Store>().BeTest(answers); }};
    std::vector<engine::ProgramOption> options = {mission, accounts, rooms, ads, store};
    std::vector<engine::JourneyWord> words = game::HuntWords();
    for (const auto& more : {game::LessonWords(), game::BackendWords()})
        words.insert(words.end(), more.begin(), more.end());
#ifdef DEBUG_MENU
    options.push_back({"--debug-menu", "", "F12 opens a window that begins any hunt and fills the purse",
                       [](const std::string&) { game::DebugMenu::Show(); }});
    words.insert(words.end(), {game::DebugMenu::Word(), game::MapLoadingTester::Word()});
#endif
    return engine::RunProgram(
        argumentCount, arguments,
        {.title = "Vantor", .version = "1.0", .firstScene = "Start", .options = options, .words = words});
}
