// What was written behind the program's name.
#pragma once

#include "engine/program/Program.h"

namespace engine {

struct Options {
    bool isHeadless = false, isRealTime = false, showsTimes = false, showsObjects = false, wantsHelp = false;
    std::string folder, journey, pictures, sound;  // folder: where the program keeps its files
    int width = 1280, height = 720;
    bool isSizeGiven = false;        // else a window suits the screen
    int notice = -1;                 // that was pressed to start it
    std::vector<std::string> words;  // all that was written, but for the notice
    std::vector<std::pair<const ProgramOption*, std::string>> ofTheGame;
};

// Throws std::invalid_argument that says what is wrong.
Options ReadOptions(const std::vector<std::string>& words, const ProgramSetup& setup);
std::string HelpText(const ProgramSetup& setup);

}
