// Events that reach the components of a canvas. They begin at the front graphic under the touch and go upwards from its
// object; the first component that listens gets them. Fingers and the mouse's left button are alike, but a finger may
// miss by a little.
#pragma once

#include "engine/core/Maths.h"
#include "engine/core/Object.h"

namespace engine {

struct Touch {
    int finger = 0;         // -1 is the mouse
    Vec2 at, start, moved;  // pixels from the lower left corner; since the last frame
    Ref<Object> pressedOn;  // the front object where the touch began
    int clicks = 1;         // 2 for the second of a double click
    bool isDragging = false;
};

struct PressListener {
    virtual ~PressListener() = default;
    virtual void PressedDown(const Touch& touch) = 0;
    virtual void Released(const Touch& /*touch*/) {}  // also when a drag takes the touch away
};
struct ClickListener {  // down and up on the same object, without a drag
    virtual ~ClickListener() = default;
    virtual void Clicked(const Touch& touch) = 0;
};
struct HoverListener {  // the mouse, on this object or one below it
    virtual ~HoverListener() = default;
    virtual void HoverChanged(bool isInside) = 0;
};
struct DragListener {
    virtual ~DragListener() = default;
    virtual void TouchBegan(const Touch& /*touch*/) {}           // on it or on anything below it; a drag may follow
    virtual bool WantsDrag(Vec2 /*way*/) const { return true; }  // else the next listener above gets it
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
