#pragma once

#include "engine/core/Type.h"

namespace game {

enum class Quality { All = -1, Common = 1, Uncommon = 2, Rare = 3, Epic = 4, Legendary = 5 };
ENUM_NAMES(Quality, All, Common, Uncommon, Rare, Epic, Legendary)

std::string QualityName(Quality quality);  // of no quality: that of the common ones

}
