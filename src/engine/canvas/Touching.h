// Events that reach the components of a canvas. The front graphic under the touch gets them; from there they go to
// the first object upwards that listens.
#pragma once

#include "engine/core/Maths.h"
#include "engine/core/Object.h"

namespace engine {

struct Touch {
    int finger = 0;         // -1: the mouse's left button, -2 right, -3 middle
    Vec2 at, start, moved;  // pixels from the lower left corner; since the last frame
    Ref<Object> pressedOn, over;
    int clicks = 1;
    bool isDragging = false;
};

struct PressListener {
    virtual ~PressListener() = default;
    virtual void PressedDown(const Touch& touch) = 0;
    virtual void Released(const Touch& /*touch*/) {}
};
struct ClickListener {
    virtual ~ClickListener() = default;
    virtual void Clicked(const Touch& touch) = 0;
};
struct HoverListener {
    virtual ~HoverListener() = default;
    virtual void HoverChanged(bool isInside) = 0;
};
struct DragListener {
    virtual ~DragListener() = default;
    virtual void DragBegan(const Touch& /*touch*/) {}
    virtual void Dragged(const Touch& touch) = 0;
    virtual void DragEnded(const Touch& /*touch*/) {}
};
struct WheelListener {
    virtual ~WheelListener() = default;
    virtual void Turned(const Touch& touch, Vec2 wheel) = 0;
};

// The front object that takes touches at this place; none when the world lies open there.
Ref<Object> ObjectUnder(Vec2 screen);

}
