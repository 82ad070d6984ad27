// Where animals stand and lie around the player in a close fight: the attacker before him, those that wait out of the
// picture, the beaten ones where no other lies.
#pragma once

#include "engine/core/Maths.h"

namespace game {

class NavPointEnemyController;

// The way leads from the player to the attacker, and is shortened to that of its last leap.
void PutBeforePlayer(NavPointEnemyController& attacker, engine::Vec3 way);
void PutAside(NavPointEnemyController& animal, const NavPointEnemyController& attacker, float angle = -70);  // from it
void LayBeforePlayer(NavPointEnemyController& beaten, engine::Vec3 direction);                               // from him

}
