#pragma once

#include "engine/core/Type.h"

namespace game {

enum class RewardType { Item = 0, Perk = 1, PermanentPerk = 2, TemporaryPerk = 3, Mod = 4 };
ENUM_NAMES(RewardType, Item, Perk, PermanentPerk, TemporaryPerk, Mod)

}
