// What one bullet of the player hits: the first body whose skin it meets, and in it the organ that counts most. The
// last one can be read until the next: global<Shot>(). The kill cam does so seconds later.
#pragma once

#include "game/meshcast/Shot.h"

namespace game {

struct BulletHelper {
    static bool DetectCollision(Vec3 from, Vec3 direction);  // true when this shot wins the level
    static bool IsDesiredShot(HitBoxType hitType, int hitEnemyID);
    static HitBoxType GetHitType(std::string_view tag);  // body, with a line in the log, when no organ has that name
    static void DoQuickShot();                           // what was found takes effect now
    static Vec3 HitPoint();
};

}
