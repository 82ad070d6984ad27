// Beside a ScrollView that goes across: the elements of its content, which stand in a Line, grow towards the middle and
// stand in front there. The first and the last can reach the middle. Switch this off while something else moves them.
#pragma once

#include "engine/canvas/Rectangle.h"
#include "engine/core/Curve.h"

namespace game {

using namespace engine;

class CurvedScroll : public Component {
public:
    // By the distance from the middle: -0.5 and 0.5 are the window's edges.
    Curve scaleCurve{{{-0.5f, 0.7f}, {0, 1}, {0.5f, 0.7f}}}, xOffset, yOffset;
    float scaleFactor = 1, xOffsetPower = 1, yOffsetPower = 1;
    int orderFactor = 20;  // an element a window's width away lies so many orders further back

    // Size and place of an element at this distance, also for one that is still flying there.
    float GetElementScale(const Rectangle& element) const;
    Vec2 GetElementPosition(const Rectangle& element) const;  // beside its place in the line
    int GetElementOrder(const Rectangle& element) const;      // of its canvas, if it has one
    void UpdateElements();
    DESCRIBED(CurvedScroll)

protected:
    void LateFrame() override { UpdateElements(); }

private:
    float DistanceOf(const Rectangle& element) const;
    void RefreshPadding();
};

}
