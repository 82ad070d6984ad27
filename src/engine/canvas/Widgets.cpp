/*
 * Keeps the state of buttons, toggles and sliders and shows it in tints, shifts, marks and
 * anchors. Touches change the held, hovered or value fields, then the virtual ShowState shows the
 * result; Toggle and Slider extend it and call the Selectable one first. Both change their value
 * through Set, which shows it before it tells listeners, and tells them only of a real change.
 * Which widget is selected is kept by Focus.
 */
#include "engine/canvas/Widgets.h"

#include "engine/canvas/Canvases.h"
#include "engine/canvas/Focus.h"
#include "engine/core/Describe.h"

#include <algorithm>
#include <cmath>

namespace engine {

bool Selectable::IsInteractive() const {
    if (!isInteractive || !IsEnabled() || !Owner().IsActiveInScene()) return false;
    const Canvases::Node* node = global<Canvases>().Find(*this);
    return !node || node->isInteractive;
}

void Selectable::Changed() {
    CanvasPart::Changed();
    ShowState();
}

void Selectable::SetInteractive(bool changed) {
    isInteractive = changed;
    ShowState();
}

bool Selectable::UseWay(Vec2 way) {
    // Up and down go before sideways, so a slanting way never reaches left or right.
    const Ref<Selectable> next = way.y > 0 ? above : way.y < 0 ? below : way.x < 0 ? left : way.x > 0 ? right : nullptr;
    if (!next || !next->Owner().IsActiveInScene() || !next->IsInteractive()) return false;
    next->Select();
    return true;
}

void Selectable::Select() { global<Focus>().Select(this); }
Ref<Selectable> Selectable::Selected() { return global<Focus>().selected; }
void Selectable::SelectNone() { global<Focus>().Select(nullptr); }

void Selectable::TreeChanged() {
    CanvasPart::TreeChanged();
    if (!IsAlive()) return;
    if (!Owner().IsActiveInScene() || !IsEnabled()) {
        global<Focus>().Lose(*this);
        // Switched off while held, it may get no Released, and would come back looking pressed.
        isHeld = isHovered = false;
    }
    ShowState();
}

void Selectable::PressedDown(const Touch& /*touch*/) {
    if (!IsInteractive()) return;
    isHeld = true;
    global<Focus>().Select(this, true);
    ShowState();
}

void Selectable::Released(const Touch& /*touch*/) {
    // Done without asking IsInteractive(), so a widget switched off during a press still comes
    // loose.
    isHeld = false;
    ShowState();
}

void Selectable::HoverChanged(bool isInside) {
    isHovered = isInside;
    ShowState();
}

void Selectable::ShowState() {
    // The first that holds wins: greyed, pressed, hovered. This reads the field, not
    // IsInteractive(), so only the widget's own switch greys it.
    if (face) face->SetTint(!isInteractive ? greyed : isHeld ? pressed : isHovered ? hovered : normal);
    const Ref<Rectangle> rectangle = sinks > 0 ? Owner().Get<Rectangle>() : nullptr;
    if (rectangle) rectangle->Shift({0, isHeld ? -sinks : 0});
}

void Button::Click() {
    if (!IsInteractive()) return;
    CallAll(clicks);
    clicked.Raise();
}

void Toggle::ShowState() {
    Selectable::ShowState();
    if (onMark) onMark->SetActive(isOn);
    if (offMark) offMark->SetActive(!isOn);
}

void Toggle::Set(bool on, bool tells) {
    const bool isNew = std::exchange(isOn, on) != on;
    ShowState();
    if (!isNew || !tells) return;
    CallAll(changes);
    changed.Raise(isOn);
}

void Toggle::Press() {
    if (IsInteractive()) Set(!isOn);
}

static float InRange(const Slider& slider, float value) {
    const auto [low, high] = std::minmax(slider.lowest, slider.highest);
    return Clamp(value, low, high);
}

void Slider::Set(float newValue, bool tells) {
    // Rounded first and limited last, so the value stays in the range even when its ends are not
    // whole.
    newValue = InRange(*this, isWhole ? std::round(newValue) : newValue);
    const bool isNew = std::exchange(value, newValue) != newValue;
    ShowState();
    if (!isNew || !tells) return;
    CallAll(changes);
    changed.Raise(value);
}

void Slider::SetRange(float newLowest, float newHighest) {
    lowest = newLowest;
    highest = newHighest;
    Set(value);
}

void Slider::ShowState() {
    Selectable::ShowState();
    value = InRange(*this, value);  // a scene may tell the range alone
    // Works for a range that runs backwards too: 15 between 30 and 10 gives 0.75.
    const float part = highest == lowest ? 0 : (value - lowest) / (highest - lowest);
    const auto axis = isUpright ? &Vec2::y : &Vec2::x;
    if (filled) {
        filled->anchorMin.*axis = 0;
        filled->anchorMax.*axis = part;
        filled->Changed();
    }
    if (knob) {
        knob->anchorMin.*axis = knob->anchorMax.*axis = part;
        knob->Changed();
    }
}

bool Slider::UseWay(Vec2 way) {
    const float along = isUpright ? way.y : way.x;
    if (along == 0) return Selectable::UseWay(way);
    // A whole slider moves by at least 1, as a smaller step could be rounded away: 0 to 3 with a
    // step of 0.1 would give 0.3.
    const float length = highest - lowest,
                one = isWhole ? std::max(std::abs(length * step), 1.0f) : std::abs(length * step);
    // The sign of the range makes the knob follow the way: from 30 down to 10, going right lowers
    // the value and still moves the knob right.
    Set(value + std::copysign(one, length) * along);
    return true;
}

bool Slider::WantsDrag(Vec2 way) const { return (std::abs(way.y) > std::abs(way.x)) == isUpright; }

void Slider::Dragged(const Touch& touch) {
    if (!IsInteractive()) return;
    const Area area = Rect().Local();
    const Vec2 at = Rect().ToLocal(touch.at) - area.low, size = area.Size();
    // The value follows the finger's place, not its movement, so the knob jumps to it. A side
    // shorter than one unit counts as one, so nothing is divided by zero.
    const float part = isUpright ? at.y / std::max(size.y, 1.0f) : at.x / std::max(size.x, 1.0f);
    Set(FreeBlend(lowest, highest, Clamp(part, 0, 1)));
}

DESCRIBE(Selectable, CanvasPart) {
    FIELDS(isInteractive, face, normal, hovered, pressed, greyed, sinks, left, right, above, below, seen);
}
DESCRIBE(Button, Selectable) {
    FIELDS(clicks);
    OPERATIONS(Click);
}
DESCRIBE(Toggle, Selectable) {
    FIELDS(isOn, onMark, offMark, changes);
    OPERATIONS(Press);
}
DESCRIBE(Slider, Selectable) { FIELDS(lowest, highest, value, isWhole, isUpright, step, filled, knob, changes); }

}
