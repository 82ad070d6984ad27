/*
 * Numbers the parts from 0 without gaps, because CharacterEquipmentContent::GetName uses the value
 * as an index into the names.
 */
#pragma once

#include "engine/core/Type.h"

namespace game {

enum class CharacterEqPart { None = 0, Skin = 1, Head = 2, Mask = 3, Backpack = 4, Body = 5, Pants = 6, Shoes = 7 };
ENUM_NAMES(CharacterEqPart, None, Skin, Head, Mask, Backpack, Body, Pants, Shoes)

}
