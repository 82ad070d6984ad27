/*
 * Numbers the kinds of hit from 0 to 5 and names them.
 */
#pragma once

#include "engine/core/Type.h"

namespace game {

enum class HitBoxType { Any = 0, BodyShot = 1, HeadShot = 2, BrainShot = 3, HeartShot = 4, LungShot = 5 };
ENUM_NAMES(HitBoxType, Any, BodyShot, HeadShot, BrainShot, HeartShot, LungShot)

}
