// What one bullet hits: the first animal whose skin it meets, and in it the organ that counts most. The last shot can
// be read until the next one; the kill cam does so seconds later.
#pragma once

#include "engine/core/Maths.h"
#include "engine/core/Ref.h"

namespace engine {
class Object;
}

namespace game {

using namespace engine;

enum class HitBoxType;
class NavPointEnemyController;

struct BulletHelper {
    static bool DetectCollision(const Object& eye);  // along its view; true when this shot wins the level
    static bool DetectCollision(Vec3 from, Vec3 direction);
    static bool IsDesiredShot(HitBoxType hitType, int hitEnemyID);
    static void DoQuickShot();  // the hit that was found takes effect now

    // Blood of a shot whose damage is dealt elsewhere.
    static void DetectSkinHitPoint(Vec3 from, Vec3 direction, const Ref<NavPointEnemyController>& enemy,
                                   HitBoxType hitBoxType);
};

}
