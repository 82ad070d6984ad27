#include "engine/program/Program.h"
#include "game/debug/HuntWords.h"
#include "game/level/MissionLaunch.h"

#include <cstdlib>

int main(int argumentCount, char** arguments) {
    const engine::ProgramOption mission = {
        "--mission", "NUMBER", "begins with this hunt of the story", [](const std::string& number) {
            engine::global<game::MissionLaunch>().wantedMission = std::atoi(number.c_str());
        }};
    return engine::RunProgram(
        argumentCount, arguments,
        {.title = "Vantor", .version = "1.0", .firstScene = "Start", .options = {mission}, .words = game::HuntWords()});
}
