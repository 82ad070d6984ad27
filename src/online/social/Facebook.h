// The player's account with the social network. At a desk nobody can be asked who he is, so a login ends as if he had
// cancelled it, unless a test lets it succeed.
#pragma once

#include "online/Attempt.h"

#include <optional>
#include <string>

namespace online {

struct Facebook {
    struct Result {
        std::string error = "";
        bool isCancelled = false;
        std::string rawResult = "{}";  // may hold a secret
    };

    Facebook() { login.fails = true; }
    Attempt login;
    std::optional<Result> result = Result{.isCancelled = true};  // of a login that failed
    std::string accessToken;                                     // of who has logged in
};

}
