/*
 * Gives the kinds of hunt fixed numbers, with gaps, so that adding one moves no other.
 */
#pragma once

#include "engine/core/Type.h"

namespace game {

enum class MissionModes {
    None = -1,
    Mission = 0,
    Boss = 1,
    Extermination = 2,
    DailyHunting = 4,
    Survival = 5,
    Wanted = 6,
    PvP = 100
};
ENUM_NAMES(MissionModes, None, Mission, Boss, Extermination, DailyHunting, Survival, Wanted, PvP)

}
