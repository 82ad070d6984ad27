#include "engine/program/Program.h"

int main(int argumentCount, char** arguments) {
    return engine::RunProgram(argumentCount, arguments, {.title = "Vantor", .version = "1.0", .firstScene = "Start"});
}
