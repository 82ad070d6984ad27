// By what the player tells two copies of his progress apart, when the account holds another one.
#pragma once

#include "engine/core/Date.h"

namespace game {

using namespace engine;

struct PrefsContainer;

struct ProgressSnapshot {
    std::string nick;
    int level = 0;  // that the experience leads to: a copy is sent before new levels are shown
    int diamonds = 0;
    Date lastLogin;  // when this copy was last in use

    static ProgressSnapshot CreateLocalSnapshot(const std::string& nick);
    static ProgressSnapshot CreateServerSnapshot(const std::string& nick, const PrefsContainer& prefs);
};

}
