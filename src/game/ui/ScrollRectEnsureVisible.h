// Beside a ScrollView: brings an element of its content to the middle of the window, or as near as the content goes.
#pragma once

#include "engine/canvas/ScrollView.h"
#include "engine/core/Curve.h"

namespace game {

using namespace engine;

class ScrollRectEnsureVisible : public Component, public DragListener {
public:
    float animTime = 2;  // seconds
    Curve curve{{{0, 0, 0, 2}, {1, 1}}};

    void CenterOnItem(const Ref<Rectangle>& target, bool instant = false);

    void TouchBegan(const Touch& /*touch*/) override { StopAll(); }  // nothing slides away under a finger
    bool WantsDrag(Vec2 /*way*/) const override { return false; }
    void Dragged(const Touch& /*touch*/) override {}
    DESCRIBED(ScrollRectEnsureVisible)

private:
    Sequence Glide(Vec2 to);
};

}
