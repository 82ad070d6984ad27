/*
 * Numbers the kinds of weapon; none is 0, so a value-initialised WeaponType equals none of them.
 */
#pragma once

#include "engine/core/Type.h"

namespace game {

enum class WeaponType { All = -1, SniperRifle = 1, Shotgun = 2, AssaultRifle = 3 };
ENUM_NAMES(WeaponType, All, SniperRifle, Shotgun, AssaultRifle)

}
