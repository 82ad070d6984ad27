// What one bullet of the player hits: the first body whose skin it meets, and in it the organ that counts most. The
// last shot can be read until the next one; the kill cam does so seconds later.
#pragma once

#include "engine/physics/Physics.h"
#include "game/content/HitBoxType.h"
#include "game/meshcast/DRCHitInfo.h"

namespace game {

struct BulletHelper {
    struct Shot {                            // global<BulletHelper::Shot>(): the last one
        std::optional<DRCHitInfo> firstHit;  // where it went through the skin
        std::optional<DRCHitInfo> bestHit;   // the organ that it is counted for
        std::optional<Hit> ground;           // where it ended when it met no body
        HitBoxType type = {};
        float modificator = 0;  // of the damage
    };

    static bool DetectCollision(Vec3 from, Vec3 direction);  // true when this shot wins the level
    static bool IsDesiredShot(HitBoxType hitType, int hitEnemyID);
    static void DoQuickShot();  // what was found takes effect now
    static Vec3 HitPoint();
};

}
