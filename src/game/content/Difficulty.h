/*
 * Numbers difficulties from 1, since ExterminationMission::Draw compares them with a mission's
 * mapGroupID.
 */
#pragma once

#include "engine/core/Type.h"

namespace game {

enum class Difficulty { Easy = 1, Medium = 2, Hard = 3, VeryHard = 4, Extreme = 5 };
ENUM_NAMES(Difficulty, Easy, Medium, Hard, VeryHard, Extreme)

}
