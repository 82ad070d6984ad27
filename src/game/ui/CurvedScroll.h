// Beside a ScrollView that goes across: the elements of its content, which stand in a Line, grow towards the middle and
// stand in front there. The first and the last can reach the middle. Switch this off while something else moves them;
// no finger does then.
#pragma once

#include "engine/canvas/Rectangle.h"
#include "engine/core/Curve.h"

namespace game {

using namespace engine;

class CurvedScroll : public Component {
public:
    // By the distance from the middle, in widths of the window, times the screen's width by its height: the edges of
    // a window are at -0.89 and 0.89 on a screen of 16:9.
    Curve scaleCurve{{{-1, 0.7f}, {0, 1}, {1, 0.7f}}}, xOffset, yOffset;
    float scaleFactor = 1, xOffsetPower = 1, yOffsetPower = 1;
    float xOffsetClampedPower = 0;  // added for each step beyond -1 and 1
    int orderFactor = 20;           // an element at 1 lies so many orders further back

    // Size and place of an element at this distance, also for one that is still flying there.
    float GetElementScale(const Rectangle& element) const;
    Vec2 GetElementPosition(const Rectangle& element) const;  // beside its place in the line
    int GetElementOrder(const Rectangle& element) const;      // of its canvas, if it has one
    void UpdateElements();
    DESCRIBED(CurvedScroll)

protected:
    void Enabled() override { TakeTouches(true); }
    void Disabled() override { TakeTouches(false); }
    void LateFrame() override { UpdateElements(); }

private:
    float Aspect() const;  // the screen's
    float DistanceOf(const Rectangle& element) const;
    void RefreshPadding();
    void TakeTouches(bool takes);
};

}
