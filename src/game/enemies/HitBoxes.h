// What a hit on each organ does and pays in the running level.
#pragma once

#include "game/Precompiled.h"
#include "game/content/HitBoxType.h"

namespace game {

class Fighter;
class NavPointEnemyController;

struct HitBoxes {
    struct HitBox {
        HitBoxType type = HitBoxType::Any;
        float damageModifier = 0, zombieDamageModifier = 0;
        int hitBonus = 0, zombieHitBonus = 0;  // gold, badges or points, by the mission's mode

        float GetModifier(bool isZombie) const { return isZombie ? zombieDamageModifier : damageModifier; }
        int GetGoldBonus(bool isZombie) const { return isZombie ? zombieHitBonus : hitBonus; }
    };

    static void Init();                            // for the mission in play, before any enemy is set up
    static const HitBox* Get(HitBoxType hitType);  // none when the level has no such organ
    static int GetBonusAmount(HitBoxType hitType, bool isZombie);
    // Of one bullet of this fighter's rifle.
    static float CalculateDamage(const NavPointEnemyController& controller, HitBoxType selectedOrgan,
                                 const Ref<Fighter>& source);
};

}
