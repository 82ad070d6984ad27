// A window onto content that is larger than it: dragged, thrown, turned by the wheel.
#pragma once

#include "engine/canvas/Widgets.h"

#include <optional>

namespace engine {

class ScrollView : public CanvasPart, public DragListener, public WheelListener {
public:
    Ref<Rectangle> content;
    Ref<Rectangle> window;  // its own rectangle when left out; give it a Mask
    bool isAcross = false, isDown = true;
    bool springsBack = true, glides = true;
    float wheelStep = 72;  // units a notch
    Ref<Slider> bar;       // follows and moves the content
    Event<Vec2> moved;     // with its new position

    // 0 to 1 along each axis, from the lower left: {0, 1} shows the beginning of a list.
    Vec2 Position() const;
    void SetPosition(Vec2 position);
    void ShowChild(const Ref<Rectangle>& child);  // by the shortest way
    void Stop();                                  // ends drag and glide where they are

    void TouchBegan(const Touch& touch) override;
    bool WantsDrag(Vec2 way) const override;
    void DragBegan(const Touch& touch) override;
    void Dragged(const Touch& touch) override;
    void DragEnded(const Touch& touch) override;
    void Turned(const Touch& touch, Vec2 wheel) override;
    DESCRIBED(ScrollView)

protected:
    void Started() override;
    void LateFrame() override;

private:
    Rectangle& Window() const { return window ? *window : Rect(); }
    Area ContentInWindow() const;
    Vec2 FindGap() const;  // by which the content must move to fill the window again
    void Move(Vec2 by);
    void FollowBar(float value);
    void ShowBar();

    std::optional<int> finger;
    Vec2 held;    // where the finger stands in the window
    Vec2 thrown;  // by the finger, since the last frame
    Vec2 speed;   // units a second
    Vec2 rest;    // less than a pixel, not moved yet
};

}
