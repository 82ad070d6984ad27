// What leads from step to step, in all lessons.
#pragma once

#include "game/player/Lesson.h"

namespace game {

bool FollowMoves(Happened what);  // whether it counted for the first-run lesson

}
