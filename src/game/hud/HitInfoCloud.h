// The text that rises from a hit: which organ it was, and what it pays. It stands on a canvas, over the place of the
// hit, and so is as large at any distance. Open() takes one from the level's pools. A beginner who shoots past the animal
// under his cross reads what would have helped.
#pragma once

#include "game/enemies/HitBoxType.h"
#include "game/foundation/ObjectPool.h"

namespace engine {
class Group;
class Label;
class Rectangle;
}

namespace game {

class HitInfoCloud : public PoolObject {
public:
    static void Open(Vec3 pos, HitBoxType type, int bonus);
    static void OpenMissed();  // without the scope

protected:
    void Created() override;
    void LateFrame() override;

private:
    static void Show(Vec3 pos, const std::string& text, const char* colour);
    void Place();

    Ref<Label> label;
    Ref<Group> group;
    Ref<Rectangle> rectangle;
    float timer = 0;  // seconds left
    Vec3 hitPosition;
    DESCRIBED(HitInfoCloud)
};

}
