// What shots can hit: an animal of a hunt, a fighter of a match. Its hit meshes (DRCM) lead to it.
#pragma once

#include "game/Precompiled.h"

namespace game {

class DRCM;
class Fighter;
enum class HitBoxType;
struct DRCHitInfo;

class IHittable {
public:
    virtual ~IHittable() = default;
    virtual Object& GetObject() = 0;
    virtual bool IsDead() const = 0;
    virtual std::vector<Ref<DRCM>> GetOrderedHitboxes() const = 0;  // in the order to test them: the skin comes first
    virtual void HitEffect(const DRCHitInfo& hit) = 0;              // where it went in: blood
    // Takes the damage of a shot of this fighter; false when nothing can hurt it now.
    virtual bool ApplyHit(HitBoxType organ, const Ref<Fighter>& source) = 0;
};

}
