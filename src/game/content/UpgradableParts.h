/*
 * Numbers a weapon's six parts from 0, readable by name or number.
 */
#pragma once

#include "engine/core/Type.h"

namespace game {

enum class UpgradableParts { Scope = 0, Ammo = 1, Body = 2, Grip = 3, Barrel = 4, Magazine = 5 };
ENUM_NAMES(UpgradableParts, Scope, Ammo, Body, Grip, Barrel, Magazine)

}
