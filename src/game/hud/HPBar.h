// A health bar that stands in the world, over an animal or in the display of a fight.
#pragma once

#include "engine/core/Object.h"

namespace engine {
class SpriteRenderer;
}

namespace game {

using namespace engine;

class HPBar : public Component {
public:
    void SetDividers(int count);  // 1 halves it, 2 make thirds
    void ShowBar();               // not in a close fight, once a hunt is decided, or at a match's result
    void HideBar();
    void SetHP(float value);  // 0 to 1; below 0 hides it
    void SetColour(const Colour& colour);
    bool IsShown() const { return Owner().IsActive(); }

protected:
    void Created() override;
    void LateFrame() override;

private:
    void Fill(float value);
    void ResizeSpriteToScreen();

    Ref<SpriteRenderer> barRenderer;
    std::string fillPropName = "_Fill";  // the value of its material that fills it
    float minX = 1, maxX = 0;            // how far across the picture a full bar ends, and an empty one
    std::vector<Ref<Object>> dividers;   // two
    float multiplier = 1;                // of its size on the screen
    float scaleDistance = 20;            // nearer, it grows like all things
    bool canResize = true;
    float minProgress = 0.04f;  // what a living animal shows at least
    float currentPercent = 1;
    Vec3 barStartScale;
    DESCRIBED(HPBar)
};

}
