#include "game/journeys/BackendWords.h"

#include "engine/core/Scenes.h"
#include "engine/program/Device.h"
#include "engine/program/JourneyWords.h"
#include "game/pvp/PvPLeague.h"
#include "game/result/PostGameLootbox.h"
#include "game/result/PostGamePvPRewards.h"
#include "game/ui/HideableCanvas.h"
#include "online/ads/AdNetwork.h"
#include "online/analytics/Analytics.h"
#include "online/backend/Backend.h"
#include "online/config/RemoteConfig.h"
#include "online/games/GameService.h"
#include "online/realtime/Realtime.h"
#include "online/store/Store.h"

#include <spawn.h>
#include <stdexcept>
#include <sys/wait.h>
#include <unistd.h>

namespace game {

namespace {

online::Attempt AttemptOf(const std::string& wanted) {
    online::Attempt attempt;
    if (wanted == "fails") attempt.fails = true;
    else if (wanted == "slow") attempt.answerTime = 3;
    else if (wanted == "silent") attempt.answerTime = online::Attempt::never;
    else if (wanted != "good") throw std::runtime_error("a service can't be '" + wanted + "'");
    return attempt;
}

engine::Sequence SetBackend(std::vector<std::string> words) {
    auto& backend = engine::global<online::Backend>();
    const std::string wanted = words.empty() ? "" : words[0];
    if (wanted == "taken") backend.OpenElsewhere();
    else if (wanted == "mails") backend.sendsMail = true;
    backend.losesAnswers = wanted == "lost";
    backend.call = AttemptOf(wanted == "taken" || wanted == "mails" || wanted == "lost" ? "good" : wanted);
    co_return;
}

// Who is connected drops out.
void SetRooms(const online::Attempt& attempt) {
    auto& rooms = engine::global<online::Realtime>();
    rooms.Disconnect();
    rooms.connect = attempt;
}

engine::Sequence SetService(std::vector<std::string> words) {
    if (words.size() != 2) throw std::runtime_error("expected a service, and how it answers");
    const online::Attempt attempt = AttemptOf(words[1]);
    if (words[0] == "ads") engine::global<online::AdNetwork>() = {attempt, 0, engine::global<online::AdNetwork>().draw};
    else if (words[0] == "games")
        engine::global<online::GameService>().report = engine::global<online::GameService>().signIn = attempt;
    else if (words[0] == "store") engine::global<online::Store>().open = attempt;
    else if (words[0] == "config") engine::global<online::RemoteConfig>().answerTime = attempt.answerTime;
    else if (words[0] == "rooms") SetRooms(attempt);
    else throw std::runtime_error("there is no service '" + words[0] + "'");
    co_return;
}

engine::Sequence SetStore(std::vector<std::string> words) {
    engine::global<online::Store>().BeTest(words.empty() ? "" : words[0]);
    co_return;
}

engine::Sequence WaitForReports(std::vector<std::string> names) {
    constexpr float patience = 2;
    const auto isMissing = [](const std::string& name) {
        const auto& sent = engine::global<online::Analytics>().sent;
        return std::ranges::find(sent, name, &online::Analytics::Event::name) == sent.end();
    };
    for (float time = 0; time < patience && std::ranges::any_of(names, isMissing); time += engine::FrameTime())
        co_await engine::NextFrame();
    const auto missing = std::ranges::find_if(names, isMissing);
    if (missing != names.end()) throw std::runtime_error("'" + *missing + "' was never reported");
}

// Two of the four win.
engine::Sequence TakePlace(std::vector<std::string> words) {
    const int place = words.empty() ? 0 : std::atoi(words[0].c_str());
    if (place < 1) throw std::runtime_error("expected a place");
    const MatchResult match = {
        .position = place, .isWon = place <= 2, .eventPoints = {{"event_kill", 50}, {"event_headshot", 15}}};
    if (words.size() == 1) {
        const auto outcome = co_await PvPLeague::SubmitPosition(PvPLeague::Keep(match));
        if (!outcome.IsGood()) throw std::runtime_error("the league says error " + std::to_string(outcome.Code()));
        co_return;
    }
    const auto result = engine::Copy(engine::global<engine::Scenes>().FindTemplate("level/ArenaPostGame"));
    result->Get<HideableCanvas>()->ShowCanvasGroup();
    result->FindChild("Safe/Table")->SetActive(false);
    result->FindChild("Safe/Crate")->SetActive(match.isWon);
    if (match.isWon) result->FindChild("Safe/Crate")->Get<PostGameLootbox>()->Award();
    result->FindChild("Safe/Result")->Get<PostGamePvPRewards>()->Show(PvPLeague::Keep(match), {result, [result] {
                                                                                                   result->Destroy();
                                                                                               }});
}

// The program once more, with a folder of its own and the accounts of this run. Here no time passes meanwhile.
engine::Sequence PlayElsewhere(std::vector<std::string> words) {
    if (words.size() != 1) throw std::runtime_error("expected a journey");
    const auto& played = engine::global<engine::JourneyState>();
    const std::string& folder = engine::global<engine::Device>().folder;
    const std::string& accounts = engine::global<online::Backend>().file;
    const std::string pictures = played.picturesFolder.empty() ? "" : played.picturesFolder + "/second";
    std::vector<std::string> arguments = {"vantor", "--headless", "--size", "1280x720", "--pictures", pictures};
    arguments.insert(arguments.end(), {"--journey", played.folder + "/" + words[0], "--data", folder + "/second",
                                       "--accounts", accounts.empty() ? folder + "/accounts.db" : accounts});
    std::vector<char*> given;
    for (std::string& argument : arguments) given.push_back(argument.data());
    given.push_back(nullptr);
    pid_t program = 0;
    int status = 0;
    if (posix_spawn(&program, "/proc/self/exe", nullptr, nullptr, given.data(), environ) != 0 ||
        waitpid(program, &status, 0) != program || status != 0)
        throw std::runtime_error("it did not go as written there");
    co_return;
}

}

std::vector<engine::JourneyWord> BackendWords() {
    return {
        {"backend",
         "backend good | slow | silent | fails | lost | taken | mails: how it answers; it does what it is asked for, "
         "but its "
         "answer is lost; another device takes the account; it can send mail",
         &SetBackend},
        {"service",
         "service ads | games | store | config | rooms good | slow | silent | fails: how that one answers; there is "
         "always a next video then",
         &SetService},
        {"store", "store test | late | never | twice | restart | refused: there is one that needs no money", &SetStore},
        {"reported", "reported EVENT ...: these have been since the program's start", &WaitForReports},
        {"placed", "placed PLACE [shown]: a match of the arena has ended so for the player; shown: with what it pays",
         &TakePlace},
        {"elsewhere", "elsewhere FILE: plays this journey on a second device with the same accounts", &PlayElsewhere}};
}

}
