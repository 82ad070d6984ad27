// Plays as text scripts. tests/journeys/README.md describes the words.
#pragma once

#include "engine/core/Sequence.h"

#include <string>
#include <vector>

namespace engine {

struct JourneyWord {
    std::string name, help;
    // Throws what was found instead when an expectation fails.
    Sequence (*run)(std::vector<std::string> arguments);
};

}
