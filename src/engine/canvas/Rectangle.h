// The flat world of menus and displays: rectangles placed in their parents'. x right, y up. The base is 720 units
// high or 1280 wide, whichever leaves more room (see Canvas).
#pragma once

#include "engine/core/Object.h"
#include "engine/draw/Camera.h"

namespace engine {

struct Area {  // from its lower left to its upper right corner
    Vec2 low, high;
    Vec2 Size() const { return {high.x - low.x, high.y - low.y}; }
    Vec2 Centre() const { return {(low.x + high.x) / 2, (low.y + high.y) / 2}; }
    bool Holds(Vec2 point) const;
};

// Every object on a canvas has one.
class Rectangle : public Component {
public:
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};  // of the parent's area: 0 left or bottom, 1 right or top
    Vec2 pivot{0.5f, 0.5f};                             // of its own area: what stands at `at`
    Vec2 at;                                            // from the anchors to the pivot
    Vec2 size{100, 100};                                // beyond what the anchors span

    // Laid out now if anything changed.
    Area Local() const;     // from the pivot
    Area OnScreen() const;  // in pixels from the lower left corner
    Vec2 Size() const { return Local().Size(); }
    void SetSize(Vec2 whole);  // whatever the anchors span
    void SetPosition(Vec2 inCanvas);
    Vec2 ToLocal(Vec2 screen) const;
    Vec2 ToScreen(Vec2 local) const;
    void Changed();  // after setting the fields by code

    DESCRIBED(Rectangle)
};

class Canvas : public Component {
public:
    enum class Place { Screen, Camera, World };
    Place place = Place::Screen;
    int order = 0;        // higher ones stand in front
    Ref<Camera> camera;   // for Place::Camera
    float distance = 10;  // before that camera
    Vec2 baseSize{1280, 720};
    bool takesTouches = true;

    float Scale() const;  // pixels a unit
    static void LayOutAll();
    DESCRIBED(Canvas)
};

// For all below it.
class Group : public Component {
public:
    float alpha = 1;
    bool isInteractive = true, blocksTouches = true, ignoresParents = false;
    DESCRIBED(Group)
};

}
