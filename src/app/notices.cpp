// Shows the reminders that an ended game has left in a file: vantor-notices FILE GAME WORD... While the game runs, its
// standard input stays open. After a press on a reminder it becomes the game, whose last word is then the reminder's
// number. A program of its own, since it may wait for days.
#include "engine/program/NoticeService.h"

#include <unistd.h>

int main(int argumentCount, char** arguments) {
    if (argumentCount < 4) return 2;
    const int pressed = engine::NoticeService::ShowLeft(arguments[1], STDIN_FILENO);
    if (pressed == 0) return 0;
    std::string number = std::to_string(pressed);
    arguments[argumentCount - 1] = number.data();
    execv(arguments[2], arguments + 2);
    return 1;
}
