// The flat world of menus and displays: rectangles placed in their parents'. x right, y up. The base is 720 units
// high or 1280 wide, whichever leaves more room (see Canvas).
//
// After setting fields by code call Changed(): only changed parts are laid out and drawn anew. An object's own place,
// turn and scale need no call; moving the object moves its rectangle.
#pragma once

#include "engine/core/Object.h"
#include "engine/draw/Camera.h"

namespace engine {

enum class Axis { Across, Down };

struct Area {  // from its lower left to its upper right corner
    Vec2 low, high;
    Vec2 Size() const { return high - low; }
    Vec2 Centre() const { return (low + high) * 0.5f; }
    bool Holds(Vec2 point) const;
    bool IsEmpty() const { return high.x <= low.x || high.y <= low.y; }
    Area Common(const Area& other) const;
    void Include(Vec2 point);
    bool operator==(const Area&) const = default;
    DESCRIBED(Area)
};

// What a rectangle would like a layout to give it, along one axis.
struct Wish {
    float least = 0, wanted = 0;
    float share = 0;  // of what is left over
};

// Every object on a canvas has one; an object without one covers its parent's area.
class Rectangle : public Component {
public:
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};  // of the parent's area: 0 left or bottom, 1 right or top
    Vec2 pivot{0.5f, 0.5f};                             // of its own area: what stands at `at`
    Vec2 at;                                            // from the anchors to the pivot
    Vec2 size{100, 100};                                // beyond what the anchors span

    // Laid out now if anything changed.
    Area Local() const;  // from the pivot
    Vec2 Size() const { return Local().Size(); }
    Area OnScreen() const;  // in pixels from the lower left corner; the area around a turned one
    bool IsSeen() const;    // a part of it, unless something stands before it
    Vec2 ToLocal(Vec2 screen) const;
    Vec2 ToScreen(Vec2 local) const;
    Wish GetWish(Axis axis) const;  // of all components of its object

    void SetSize(Vec2 whole);  // whatever the anchors span
    void SetSize(Axis axis, float whole);
    void SetEdges(float left, float bottom, float right, float top);  // inwards from the anchors
    void MoveTo(Vec2 screen);                                         // puts its pivot there
    void Shift(Vec2 by);  // shows it beside its place, whatever moves or lays it out
    Vec2 Shifted() const { return shift; }
    void Changed();
    DESCRIBED(Rectangle)

protected:
    void FieldsChanged() override { Changed(); }
    void TreeChanged() override;

private:
    Vec2 Spanned() const;  // by its anchors

    Vec2 shift;
    int nodeNumber = -1;  // among all that are laid out, when `collection` is the present one
    unsigned collection = 0;
    friend class Canvases;
};

// Stands beside a rectangle and takes part in its layout or its picture.
class CanvasPart : public Component {
public:
    Rectangle& Rect() const;  // throws when its object has none
    virtual void Changed();

    virtual Wish GetWish(Axis /*axis*/) const { return {}; }
    // Called for outer rectangles first, and for all widths before the first height.
    virtual void SetOwnSize(Axis /*axis*/) {}
    virtual void PlaceChildren(Axis /*axis*/) {}
    virtual bool IsLayout() const { return false; }  // it measures or places its direct children
    DESCRIBED(CanvasPart)

protected:
    void FieldsChanged() override { Changed(); }
    void TreeChanged() override;

private:
    int nodeNumber = -1;
    unsigned collection = 0;
    friend class Canvases;
};

class Canvas : public CanvasPart {
public:
    enum class Place { Screen, Camera, World };
    Place place = Place::Screen;
    int order = 0;             // canvases with a higher one stand in front
    bool hasOwnOrder = false;  // within another canvas; else it is drawn in its place there
    Ref<Camera> camera;        // for Place::Camera; within another canvas: what this camera alone sees, as masks
    float distance = 10;       // before that camera
    Vec2 baseSize{1280, 720};
    bool takesTouches = true;

    float Scale() const;  // pixels a unit: the smaller of width and height divided by those of the base
    Vec2 SizeInPixels() const;
    DESCRIBED(Canvas)

protected:
    void TreeChanged() override;
};
ENUM_NAMES(Canvas::Place, Screen, Camera, World)

// Fades and switches off all parts below its object together.
class Group : public CanvasPart {
public:
    float alpha = 1;
    bool isInteractive = true, blocksTouches = true, ignoresParents = false;
    void SetAlpha(float changed);
    void Show(bool isShown);  // wholly, with its touches; or not at all
    DESCRIBED(Group)
};

}
