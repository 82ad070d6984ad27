// Beside a ScrollView: brings something that it holds to the middle of the window, or as near as the content goes.
#pragma once

#include "engine/canvas/ScrollView.h"
#include "engine/core/Curve.h"

namespace game {

using namespace engine;

class ScrollRectEnsureVisible : public Component {
public:
    float animTime = 0.4f;  // seconds
    Curve curve{{{0, 0, 0, 2}, {1, 1}}};

    void CenterOnItem(const Ref<Rectangle>& target, bool instant = false);
    DESCRIBED(ScrollRectEnsureVisible)

private:
    Sequence Glide(Vec2 to);
};

}
