// The player's account with the social network. At a desk nobody can be asked who he is, so a login ends as if he had
// cancelled it, unless a test lets it succeed.
#pragma once

#include "online/Attempt.h"

#include <string>

namespace online {

struct Facebook {
    Facebook() { login.fails = true; }
    Attempt login;
    std::string accessToken;  // of who has logged in
};

}
