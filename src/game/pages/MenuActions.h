// What the menu does by itself when it opens: the day counts for who plays in a row, and what is due greets the player.
#pragma once

#include "engine/core/Component.h"
#include "game/foundation/Phase.h"

namespace game {

using namespace engine;

class MenuActions : public Component {
public:
    static void ReportPlayInRow();
    static bool IsQuiet();     // the menu stands and stays, and nothing lies before it
    static void DropPopups();  // those that are open, and those that would greet the player next

protected:
    void Created() override;

private:
    void MenuOpened(LevelPhase before, bool isLed);  // isLed: to a certain page
    DESCRIBED(MenuActions)
};

}
