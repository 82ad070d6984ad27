/*
 * Names the two kinds of enemy, so that tables can give either name or number.
 */
#pragma once

#include "engine/core/Type.h"

namespace game {

enum class TypesOfEnemies { Prey = 0, Hunter = 1 };
ENUM_NAMES(TypesOfEnemies, Prey, Hunter)

}
