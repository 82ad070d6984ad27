// The small tutorials of a level, each told when the player first meets its subject. Time stands still meanwhile.
#pragma once

#include "game/player/Lesson.h"

namespace game {

struct LevelTutorials {
    static void Init();
    static void Hear(Happened what, bool counts);  // for the first-run lesson
};

}
