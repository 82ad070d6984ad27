// Bars that fill from left to right.
#pragma once

#include "engine/canvas/Rectangle.h"
#include "game/ui/IHideable.h"

namespace game {

using namespace engine;

class BaseSlider : public Component, public IHideable {
public:
    std::vector<Ref<Rectangle>> fillBars;
    Ref<Rectangle> endTransform;  // a mark where bar 0 ends; gone when it is empty or full
    float start = 0, end = 1;     // of the bar that a progress from 0 to 1 covers
    float deadZone = 0.01f;

    void SetBarProgress(int no, float progress);
    void Show() override { Owner().SetActive(true); }
    void Hide() override { Owner().SetActive(false); }
    DESCRIBED(BaseSlider)
};

}
