// The platform's service for players: sign-in, achievements, boards. This stand-in knows no account, so a sign-in fails
// unless a test lets it succeed; then it keeps his boards and achievements.
#pragma once

#include "engine/core/Dictionary.h"
#include "online/Attempt.h"

#include <string>

namespace online {

struct GameService {
    GameService() { signIn.fails = true; }

    void SignIn(bool /*isSilent*/) { signIn.Begin(); }  // not silently: it may ask the player
    Attempt signIn;
    std::string userName = "Anna Bell";  // of who signs in

    // By which the backend knows him: for one request.
    std::string NewServerAuthCode() { return userName.empty() ? "" : userName + "#" + std::to_string(++codes); }

    Attempt report;  // how it answers to scores and achievements
    engine::Dictionary<std::string, int> scores;
    engine::Dictionary<std::string, int> achievements;  // their progress, by the service's own ids

private:
    int codes = 0;
};

}
