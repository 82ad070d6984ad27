/*
 * Turns fingers, mouse and wheel into calls on listener components, at the engine's input stage.
 * Begin finds the object a touch is meant for and the nearest objects from there upwards that
 * listen for presses and clicks; Move decides once whether the touch is a drag and whose; End
 * releases and perhaps clicks. The state lives in one Touches: a Held for each finger that is
 * down, the hovered objects and the last click. Because listeners may change things while they are
 * told, the loops work on copies.
 */
#include "engine/canvas/Touching.h"

#include "engine/canvas/Canvases.h"
#include "engine/canvas/Focus.h"
#include "engine/core/Engine.h"
#include "engine/gui/Gui.h"
#include "engine/input/Input.h"
#include "engine/program/Areas.h"
#include "engine/program/Device.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <ranges>

namespace engine {

namespace {

constexpr float dragInches = 0.06f;  // a touch that moves farther is a drag
constexpr float clickInches = 0.15f;
constexpr float fingerInches = 0.06f;  // a finger that misses a button by so much presses it
constexpr double doubleClick = 0.35;   // seconds

struct Held {
    Touch touch;
    Ref<Object> pressed, clicked, dragged;  // objects with listeners
    bool hasMoved = false;                  // too far for a click, or nobody wanted the drag
};

struct Touches {
    std::vector<Held> held;
    std::vector<Ref<Object>> hovered;
    Vec2 mouse;
    int laidOut = 0;

    double lastClick = -1;
    Vec2 lastClickAt;
    int clicks = 0;
};

// Starts with the object itself. The result is the object, not the component, so Tell reaches all
// enabled listeners of that kind on it, even one that the condition refused.
template<class Listener, class Condition> Ref<Object> FindListener(const Ref<Object>& from, Condition condition) {
    for (Ref<Object> object = from; object; object = object->Parent())
        for (const auto& component : object->Components())
            if (const auto* listener = dynamic_cast<const Listener*>(component.get());
                listener && component->IsEnabled() && condition(*listener))
                return object;
    return {};
}
template<class Listener> Ref<Object> FindListener(const Ref<Object>& from) {
    return FindListener<Listener>(from, [](const Listener&) { return true; });
}

template<class Listener, class... Parameters, class... Arguments>
void Tell(const Ref<Object>& object, void (Listener::*event)(Parameters...), const Arguments&... arguments) {
    if (!object) return;
    for (const Ref<Listener>& listener : object->GetAll<Listener>()) {
        const auto& component = dynamic_cast<const Component&>(*listener);
        if (!listener || !component.IsEnabled()) continue;
        try {
            ((*listener).*event)(arguments...);
        } catch (...) {
            // A fault in one listener is reported against its component, and the others still hear
            // the event.
            ReportFault(component.GetKeeper(), "touch event");
        }
    }
}

float ToPixels(float inches) { return inches * global<Device>().dotsPerInch; }

bool CanBePressed(const Ref<Object>& object) {
    return FindListener<PressListener>(object) || FindListener<ClickListener>(object);
}

// The object that a touch is meant for. A finger hides what it points at: where nothing can be pressed, the nearest
// button counts.
Ref<Object> MeantAt(const Finger& finger) {
    const Ref<Object> under = ObjectUnder(finger.at);
    if (finger.id == Finger::Mouse || CanBePressed(under)) return under;
    // Four rings of eight points, the inner ones first, so that a nearer button wins. At 160 dots
    // an inch they lie 2.4, 4.8, 7.2 and 9.6 pixels out.
    for (const float part : {0.25f, 0.5f, 0.75f, 1.f})
        for (int eighth = 0; eighth < 8; ++eighth) {
            const float angle = float(eighth) * std::numbers::pi_v<float> / 4, reach = part * ToPixels(fingerInches);
            const Ref<Object> near = ObjectUnder(finger.at + Vec2{std::cos(angle), std::sin(angle)} * reach);
            if (CanBePressed(near)) return near;
        }
    return under;
}

void Begin(Touches& touches, const Finger& finger) {
    Held held;
    Touch& touch = held.touch;
    touch.finger = finger.id;
    touch.at = touch.start = finger.at;
    // A touch that begins on the gui is held with no object, so no listener hears of it even if it
    // moves off the gui later.
    touch.pressedOn = gui::Covers(finger.at) ? nullptr : MeantAt(finger);
    const double now = global<Clock>().realTime;
    const bool isNext =
        now - touches.lastClick < doubleClick && Distance(touches.lastClickAt, finger.at) < ToPixels(clickInches);
    // Goes on counting past 2 while each click follows soon and near; End stores the count only
    // when a click was really made.
    touch.clicks = isNext ? touches.clicks + 1 : 1;
    held.pressed = FindListener<PressListener>(touch.pressedOn);
    held.clicked = FindListener<ClickListener>(touch.pressedOn);
    // Must come before PressedDown, which may select the new one.
    if (!held.pressed || !held.pressed->Get<Selectable>()) Selectable::SelectNone();
    touches.held.push_back(held);
    // Drag listeners all the way up hear this, even when a button takes the press; so a touch on a
    // button stops the glide of the ScrollView around it.
    for (Ref<Object> above = touch.pressedOn; above; above = above->Parent())
        Tell(above, &DragListener::TouchBegan, touch);
    Tell(held.pressed, &PressListener::PressedDown, touch);
}

void Move(Held& held, Vec2 at) {
    Touch& touch = held.touch;
    touch.moved = at - touch.at;
    touch.at = at;
    // Measured from the start, not from the last step, and decided once: `hasMoved` stays set even
    // if nobody wants the drag. In that case `clicked` stays too, so the touch can still end as a
    // click.
    if (!touch.isDragging && !held.hasMoved && Distance(touch.start, at) > ToPixels(dragInches)) {
        const Vec2 way = at - touch.start;
        // The way picks the listener: a list that only goes down leaves a sideways drag to a row
        // above it.
        held.dragged = FindListener<DragListener>(
            touch.pressedOn, [&](const DragListener& listener) { return listener.WantsDrag(way); });
        touch.isDragging = bool(held.dragged);
        held.hasMoved = true;
        if (touch.isDragging) {
            held.clicked = {};
            // A list that takes the touch from a button releases the button now, and the exchange
            // keeps End from doing it again. A slider is both pressed and dragged, so it stays
            // pressed.
            if (!(held.pressed == held.dragged)) Tell(std::exchange(held.pressed, {}), &PressListener::Released, touch);
            Tell(held.dragged, &DragListener::DragBegan, touch);
        }
    }
    if (touch.isDragging && !(touch.moved == Vec2{})) Tell(held.dragged, &DragListener::Dragged, touch);
}

void End(Touches& touches, const Held& held, const Finger& finger) {
    const Touch& touch = held.touch;
    if (touch.isDragging) Tell(held.dragged, &DragListener::DragEnded, touch);
    Tell(held.pressed, &PressListener::Released, touch);
    if (finger.phase == Finger::Cancelled || !held.clicked) return;
    // The finger must still mean the same object, with the same tolerance as when it came down.
    if (!(FindListener<ClickListener>(MeantAt(finger)) == held.clicked)) return;
    touches.lastClick = global<Clock>().realTime;
    touches.lastClickAt = touch.at;
    touches.clicks = touch.clicks;
    Tell(held.clicked, &ClickListener::Clicked, touch);
}

void FollowFingers(Touches& touches, const Input& input) {
    for (const Finger& finger : std::vector(input.fingers)) {
        const auto find = [&] {
            return std::ranges::find_if(touches.held, [&](const Held& held) { return held.touch.finger == finger.id; });
        };
        if (finger.phase == Finger::Began) {
            Begin(touches, finger);
            continue;
        }
        const auto found = find();
        if (found == touches.held.end()) continue;
        Held held = *found;  // listeners may do anything
        const bool isOver = finger.phase == Finger::Ended || finger.phase == Finger::Cancelled;
        // The last place counts too, or the final step of a drag would be lost.
        Move(held, finger.at);
        if (isOver) {
            std::erase_if(touches.held, [&](const Held& one) { return one.touch.finger == finger.id; });
            End(touches, held, finger);
        } else if (const auto again = find(); again != touches.held.end()) {
            *again = held;
        }
    }
}

void FollowMouse(Touches& touches, const Input& input) {
    const int laidOut = global<Canvases>().counts.laidOut;
    const bool hasWheel = !(input.wheel == Vec2{});
    // A new layout counts like a move, since objects may have gone from under a resting mouse.
    if (input.mouse == touches.mouse && laidOut == touches.laidOut && !hasWheel) return;
    touches.mouse = input.mouse;
    touches.laidOut = laidOut;
    const Ref<Object> under = input.IsMouseCaptured() || gui::Covers(input.mouse) ? nullptr : ObjectUnder(input.mouse);
    std::vector<Ref<Object>> hovered;
    for (Ref<Object> object = under; object; object = object->Parent())
        if (object->Get<HoverListener>()) hovered.push_back(object);
    // Stored before anyone is told. Objects left hear it before those entered, and objects in both
    // lists hear nothing, so moving between two buttons does not disturb their common parent.
    const auto before = std::exchange(touches.hovered, hovered);
    const auto isIn = [](const auto& list, const Ref<Object>& object) {
        return std::ranges::find(list, object) != list.end();
    };
    for (const Ref<Object>& object : before)
        if (!isIn(hovered, object)) Tell(object, &HoverListener::HoverChanged, false);
    for (const Ref<Object>& object : hovered)
        if (!isIn(before, object)) Tell(object, &HoverListener::HoverChanged, true);
    if (!hasWheel) return;
    Touch touch;
    touch.finger = Finger::Mouse;
    touch.at = touch.start = input.mouse;
    touch.pressedOn = under;
    Tell(FindListener<WheelListener>(under), &WheelListener::Turned, touch, input.wheel);
}

void FollowTouches() {
    Touches& touches = global<Touches>();
    const Input& input = global<Input>();
    FollowFingers(touches, input);
    FollowMouse(touches, input);
    global<Focus>().FollowKeys();
}

}

Ref<Object> ObjectUnder(Vec2 screen) {
    Canvases& canvases = global<Canvases>();
    canvases.LayOut();
    // Backwards, so that the graphic in front is met first.
    for (const Canvases::Layer* layer : canvases.InOrder() | std::views::reverse)
        for (const Graphic* graphic : layer->graphics | std::views::reverse) {
            if (!graphic->takesTouches) continue;
            const Canvases::Node& node = *canvases.Find(*graphic);
            if (!node.takesTouches || !node.blocksTouches) continue;
            const auto onCanvas = canvases.ToCanvas(node, screen);
            // `seen` is tested in canvas units but the area in the rectangle's own, so a turned
            // one is hit by its true shape.
            if (!onCanvas || !node.ground.seen.Holds(*onCanvas)) continue;
            if (node.ground.area.Holds(Canvases::ToLocal(node, *onCanvas))) return node.object;
        }
    return {};
}

void StartTouching(Engine& engine) { engine.At(Engine::Stage::Input, &FollowTouches); }

}
