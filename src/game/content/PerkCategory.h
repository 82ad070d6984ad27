/*
 * Tells perks that run out from those that stay; Any is neither and is what a card holds before
 * loading.
 */
#pragma once

#include "engine/core/Type.h"

namespace game {

enum class PerkCategory { Any = 0, Temporary = 1, Permanent = 2 };
ENUM_NAMES(PerkCategory, Any, Temporary, Permanent)

}
