// The text that rises from a hit: which organ it was, and what it pays. It is as large at any distance. Open() takes one
// from the level's pools.
#pragma once

#include "game/content/HitBoxType.h"
#include "game/foundation/ObjectPool.h"

namespace engine {
class Group;
class Rectangle;
}

namespace game {

class StringLabelTMP;

class HitInfoCloud : public PoolObject {
public:
    static void Open(Vec3 pos, HitBoxType type, int bonus);

protected:
    void Created() override;
    void LateFrame() override;

private:
    void Place();

    Ref<StringLabelTMP> label;
    Ref<Group> group;
    Ref<Rectangle> rectangle;
    float timer = 0;          // seconds left
    Vec3 organ, hitPosition;  // what was hit, and where the text is now
    DESCRIBED(HitInfoCloud)
};

}
