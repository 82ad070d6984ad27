// What shots can hit: an animal of a hunt, a fighter of a match. Its hit meshes (DRCM) lead to it.
#pragma once

#include "game/meshcast/Shot.h"

namespace game {

class DRCM;
class Fighter;

class IHittable {
public:
    virtual ~IHittable() = default;
    virtual Object& GetObject() = 0;
    virtual bool IsDead() const = 0;
    virtual std::vector<Ref<DRCM>> GetOrderedHitboxes() const = 0;  // in the order to test them: the skin comes first
    virtual float GetHitMod(HitBoxType organ) const = 0;            // of the damage
    virtual bool IsDesired(HitBoxType /*organ*/) const { return false; }  // the mission demands a hit there
    virtual bool WinsLevel(HitBoxType /*organ*/) const { return false; }  // the player's next bullet, there
    // A bullet of this fighter has arrived: it bleeds, and takes the damage if it still lives.
    virtual void ApplyHit(const Shot& shot, const Ref<Fighter>& source) = 0;
};

}
