// What the menu does by itself when it opens: the day counts for who plays in a row, and what is due greets the player.
#pragma once

#include "game/foundation/Phase.h"

namespace game {

struct MenuActions {
    static void Init(LevelPhase before, bool isLed);  // isLed: to a certain page
    static void ReportPlayInRow();
    static bool IsQuiet();     // the menu stands, and nothing lies before it
    static void DropPopups();  // those that are open, and those that would greet the player next
};

}
