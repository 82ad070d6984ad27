// The main loop: one program for a window and for headless runs with a journey.
#pragma once

#include "engine/core/Engine.h"
#include "engine/program/Journey.h"

namespace engine {

struct ProgramSetup {
    std::string title, firstScene;
    std::vector<JourneyWord> words;  // the game's own, beside the engine's
    void (*prepare)() = nullptr;     // before the first scene
};
int RunProgram(int argumentCount, char** arguments, const ProgramSetup& setup);

}
