#include "game/journeys/BackendWords.h"

#include "engine/program/Device.h"
#include "engine/program/JourneyWords.h"
#include "online/backend/Backend.h"

#include <spawn.h>
#include <stdexcept>
#include <sys/wait.h>
#include <unistd.h>

namespace game {

namespace {

engine::Sequence SetBackend(std::vector<std::string> words) {
    auto& backend = engine::global<online::Backend>();
    const std::string wanted = words.empty() ? "" : words[0];
    online::Attempt call;
    if (wanted == "fails") call.fails = true;
    else if (wanted == "slow") call.answerTime = 3;
    else if (wanted == "silent") call.answerTime = online::Attempt::never;
    else if (wanted == "taken") backend.OpenElsewhere();
    else if (wanted == "mails") backend.sendsMail = true;
    else if (wanted != "good") throw std::runtime_error("the backend can't be '" + wanted + "'");
    backend.call = call;
    co_return;
}

// The program once more, with a folder of its own and the accounts of this run. Here no time passes meanwhile.
engine::Sequence PlayElsewhere(std::vector<std::string> words) {
    if (words.size() != 1) throw std::runtime_error("expected a journey");
    const auto& played = engine::global<engine::JourneyState>();
    const std::string& folder = engine::global<engine::Device>().folder;
    const std::string pictures = played.picturesFolder.empty() ? "" : played.picturesFolder + "/second";
    std::vector<std::string> arguments = {"vantor", "--headless", "--size", "1280x720", "--pictures", pictures};
    arguments.insert(arguments.end(), {"--journey", played.folder + "/" + words[0], "--data", folder + "/second",
                                       "--accounts", folder + "/accounts.db"});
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
    return {{"backend",
             "backend good | slow | silent | fails | taken | mails: how it answers; another device takes the account; "
             "it can send mail",
             &SetBackend},
            {"elsewhere", "elsewhere FILE: plays this journey on a second device with the same accounts",
             &PlayElsewhere}};
}

}
