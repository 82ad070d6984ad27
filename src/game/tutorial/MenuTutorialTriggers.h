// Starts the small tutorials of the menu when their time has come. None of them is there yet.
#pragma once

namespace game {

struct MenuTutorialTriggers {
    static void CheckTutorials() {}
};

}
