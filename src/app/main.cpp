/*
 * Gathers the command line options and the journey words and hands both to engine::RunProgram,
 * whose result becomes the exit code. Options such as --mission and --ads do not act at once:
 * their functions leave a setting in a shared object reached by global, where that part of the
 * game can find it. A value that BeginWithHunt or ChooseAds cannot use ends in an exception that
 * names it.
 */
#include "engine/program/Program.h"
#include "game/ads/AdManager.h"
#include "game/journeys/BackendWords.h"
#include "game/journeys/HuntWords.h"
#include "game/journeys/LessonWords.h"
#include "game/pages/map/MissionLaunch.h"
#include "online/backend/Backend.h"
#include "online/realtime/Realtime.h"
#include "online/store/Store.h"

#ifdef DEBUG_MENU
#include "game/debug/DebugMenu.h"
#include "game/debug/MapLoadingTester.h"
#endif

#include <cstdlib>

namespace {

using engine::global;

void BeginWithHunt(const std::string& number) {
    const int hunt = std::atoi(number.c_str());
    // atoi gives 0 for text that does not begin with a number, so 'abc' is refused here together
    // with '0' and '-3'.
    if (hunt < 1) throw std::runtime_error("--mission takes a number from 1 on, not '" + number + "'");
    global<game::MissionLaunch>().wantedMission = hunt;
}

void ChooseAds(const std::string& kind) {
    if (kind != "mock") throw std::runtime_error("there are no '" + kind + "' advertisements");
    global<game::AdManager>().usesMock = true;
}

}

int main(int argumentCount, char** arguments) {
    std::vector<engine::ProgramOption> options = {
        {"--mission", "NUMBER", "begins with this hunt of the story", &BeginWithHunt},
        {"--accounts", "FILE", "keeps players' accounts there: two folders with one file are two devices",
         [](const std::string& file) { global<online::Backend>().file = file; }},
        {"--rooms", "HOST", "meets other players there, where vantor-rooms runs",
         [](const std::string& address) { global<online::Realtime>().address = address; }},
        {"--ads", "mock", "lets you choose how each advertisement ends", &ChooseAds},
        {"--store", "test", "a store that sells everything without money; also: late, never, twice, restart, refused",
         [](const std::string& answers) { global<online::Store>().BeTest(answers); }},
    };
    std::vector<engine::JourneyWord> words = game::HuntWords();
    // The braces make a list that lives until the loop ends; the words are copied out of it.
    for (const auto& more : {game::LessonWords(), game::BackendWords()})
        words.insert(words.end(), more.begin(), more.end());
#ifdef DEBUG_MENU
    // DebugMenu is included only under DEBUG_MENU, so other builds have neither this option nor
    // the two words below.
    options.push_back({"--debug-menu", "", "F12 opens a window that begins any hunt and fills the purse",
                       [](const std::string&) { game::DebugMenu::Show(); }});
    words.insert(words.end(), {game::DebugMenu::Word(), game::MapLoadingTester::Word()});
#endif
    return engine::RunProgram(
        argumentCount, arguments,
        {.title = "Vantor", .version = "1.0", .firstScene = "Start", .options = options, .words = words});
}
