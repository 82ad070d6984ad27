// The main loop: one program for a window and for headless runs with a journey.
#pragma once

#include "engine/program/Journey.h"

#include <string>
#include <vector>

namespace engine {

class Engine;

struct ProgramOption {              // of the game, beside the engine's: --mission 7
    std::string name, value, help;  // `value` names what follows it; empty when nothing does
    void (*take)(const std::string& given);
};

struct ProgramSetup {
    std::string title, version, firstScene = "";
    std::vector<ProgramOption> options = {};
    std::vector<JourneyWord> words = {};        // the game's own, beside the engine's
    void (*prepare)(Engine& engine) = nullptr;  // before the options are taken and the first scene is loaded
};

int RunProgram(int argumentCount, char** arguments, const ProgramSetup& setup);

}
