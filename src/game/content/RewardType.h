#pragma once

#include "engine/core/Type.h"

namespace game {

// Perk is only for crates: a card that is still to be drawn. What is given is a permanent or a temporary one.
enum class RewardType { Item = 0, Perk = 1, PermanentPerk = 2, TemporaryPerk = 3, Mod = 4 };
ENUM_NAMES(RewardType, Item, Perk, PermanentPerk, TemporaryPerk, Mod)

}
