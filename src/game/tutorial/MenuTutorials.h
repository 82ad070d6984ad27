// What the lessons do in the menu: gifts, words in popups, and the page on which a step goes on.
#pragma once

#include "game/player/Lesson.h"

namespace game {

struct MenuTutorials {
    static void Init();
    static void Hear(Happened what, bool counts);  // for the first-run lesson
};

}
