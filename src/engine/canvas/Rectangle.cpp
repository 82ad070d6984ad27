/*
 * Turns anchored rectangles into areas and pixels and back. Reading goes through Canvases, whose
 * node for an object holds its laid-out area and matrix; without a node the answers come from the
 * fields alone or are zero. Setters write only fields and then report the change to Canvases, so
 * the layout itself is not done here.
 */
#include "engine/canvas/Rectangle.h"

#include "engine/canvas/Canvases.h"
#include "engine/core/Describe.h"
#include "engine/program/Device.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

bool Area::Holds(Vec2 point) const {
    return point.x >= low.x && point.y >= low.y && point.x <= high.x && point.y <= high.y;
}

// Areas that do not touch give one turned inside out: 0 to 3 with 5 to 9 gives low 5 and high 3,
// which IsEmpty reports.
Area Area::Common(const Area& other) const {
    return {{std::max(low.x, other.low.x), std::max(low.y, other.low.y)},
            {std::min(high.x, other.high.x), std::min(high.y, other.high.y)}};
}

// Only grows, so start from an area around a first point, as OnScreen does; a default one keeps
// the origin inside.
void Area::Include(Vec2 point) {
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
}

void Rectangle::TreeChanged() { global<Canvases>().TreeChanged(); }
void Rectangle::Changed() { global<Canvases>().Change(*this); }

// Equal anchors span nothing, so `size` is then the whole size; anchors 0.25 and 0.75 under a
// rectangle 800 wide span 400.
Vec2 Rectangle::Spanned() const {
    const Ref<Object> parent = Owner().Parent();
    const Ref<Rectangle> above = parent ? parent->GetAbove<Rectangle>() : nullptr;
    const Vec2 whole = above ? above->Size() : Vec2{}, span = anchorMax - anchorMin;
    return {whole.x * span.x, whole.y * span.y};
}

Area Rectangle::Local() const {
    if (const Canvases::Node* node = global<Canvases>().Find(*this)) return node->ground.area;
    const Vec2 whole = Spanned() + size;  // on no active canvas
    return {{-pivot.x * whole.x, -pivot.y * whole.y}, {(1 - pivot.x) * whole.x, (1 - pivot.y) * whole.y}};
}

void Rectangle::SetSize(Vec2 whole) {
    // Only the part beyond the anchors is stored: for 600 wide where they span 800, size.x becomes
    // -200.
    size = whole - Spanned();
    Changed();
}

void Rectangle::SetSize(Axis axis, float whole) {
    if (axis == Axis::Across) size.x = whole - Spanned().x;
    else size.y = whole - Spanned().y;
    Changed();
}

void Rectangle::SetEdges(float left, float bottom, float right, float top) {
    size = {-left - right, -bottom - top};
    // Needs the new `size`. Edges 10 and 30 with the pivot at 0.5 give size.x -40 and at.x 10 - 20
    // = -10.
    at = {left + pivot.x * size.x, bottom + pivot.y * size.y};
    Changed();
}

Vec2 Rectangle::ToScreen(Vec2 local) const {
    Canvases& canvases = global<Canvases>();
    const Canvases::Node* node = canvases.Find(*this);
    if (!node) return {};
    const Vec3 point = node->ground.toCanvas.Point({local.x, local.y, 0});
    return canvases.ToScreen(*node, {point.x, point.y});
}

Vec2 Rectangle::ToLocal(Vec2 screen) const {
    Canvases& canvases = global<Canvases>();
    const Canvases::Node* node = canvases.Find(*this);
    const auto onCanvas = node ? canvases.ToCanvas(*node, screen) : std::nullopt;
    return onCanvas ? Canvases::ToLocal(*node, *onCanvas) : Vec2{};
}

Area Rectangle::OnScreen() const {
    const Area local = Local();
    const Vec2 first = ToScreen(local.low);
    Area around{first, first};
    // All four corners count, since on a turned rectangle any of them may be outermost.
    for (const Vec2 corner : {local.high, Vec2{local.low.x, local.high.y}, Vec2{local.high.x, local.low.y}})
        around.Include(ToScreen(corner));
    return around;
}

bool Rectangle::IsSeen() const {
    const Canvases::Node* node = global<Canvases>().Find(*this);
    return node && Canvases::IsSeen(*node);
}

void Rectangle::MoveTo(Vec2 screen) {
    const Ref<Object> parent = Owner().Parent();
    const Ref<Rectangle> above = parent ? parent->GetAbove<Rectangle>() : nullptr;
    if (!above) return;
    // Both points are taken into the units of the rectangle above, because `at` is counted in
    // them; a difference in pixels would be wrong by the canvas scale.
    const Vec2 now = above->ToLocal(ToScreen({})), wanted = above->ToLocal(screen);
    at = at + (wanted - now);
    Changed();
}

void Rectangle::Shift(Vec2 by) {
    // Selectable::ShowState often comes here with the same value, which must not cause a new
    // layout.
    if (shift == by) return;
    shift = by;
    Changed();
}

Wish Rectangle::GetWish(Axis axis) const {
    Canvases& canvases = global<Canvases>();
    const Canvases::Node* node = canvases.Find(*this);
    return node ? canvases.GetWish(*node, axis) : Wish();
}

Rectangle& CanvasPart::Rect() const {
    if (const Ref<Rectangle> own = Owner().Get<Rectangle>()) return *own;
    throw std::runtime_error("'" + Owner().Path() + "' has no rectangle");
}

void CanvasPart::TreeChanged() { global<Canvases>().TreeChanged(); }
void CanvasPart::Changed() { global<Canvases>().Change(*this); }

void Canvas::TreeChanged() { global<Canvases>().Add(*this); }

Vec2 Canvas::SizeInPixels() const {
    if (place == Place::Camera && camera) return camera->Size();
    const Device& device = global<Device>();
    return {float(device.width), float(device.height)};
}

float Canvas::Scale() const {
    const Vec2 pixels = SizeInPixels();
    // 1920 by 720 pixels on a base of 1280 by 720 give min(1.5, 1) = 1. The floor keeps callers
    // that divide by the scale, such as ScrollView::Move, from dividing by zero.
    return std::max(std::min(pixels.x / baseSize.x, pixels.y / baseSize.y), 0.01f);
}

void Group::SetAlpha(float changed) {
    if (alpha == changed) return;
    alpha = changed;
    Changed();
}

void Group::Show(bool isShown) {
    blocksTouches = isInteractive = isShown;
    alpha = isShown ? 1 : 0;
    Changed();
}

DESCRIBE(Area) { FIELDS(low, high); }
DESCRIBE(Rectangle, Component) { FIELDS(anchorMin, anchorMax, pivot, at, size); }
DESCRIBE(CanvasPart, Component) {}
DESCRIBE(Canvas, CanvasPart) { FIELDS(place, order, hasOwnOrder, camera, distance, baseSize, takesTouches); }
DESCRIBE(Group, CanvasPart) { FIELDS(alpha, isInteractive, blocksTouches, ignoresParents); }

}
