#include "engine/canvas/Focus.h"

#include "engine/canvas/Canvases.h"
#include "engine/canvas/ScrollView.h"
#include "engine/core/Scenes.h"
#include "engine/input/Input.h"
#include "engine/program/Device.h"

#include <cmath>
#include <limits>
#include <optional>

namespace engine {

namespace {

constexpr float firstRepeat = 0.4f, nextRepeat = 0.1f;  // seconds that a direction is held
constexpr float stickPushed = 0.6f;
constexpr float patience = 0.25f;  // seconds until a lost focus moves: a page that opens chooses one itself

Vec2 ReadWay(const Input& input) {
    const auto pushed = [&](const char* less, const char* more, const char* axis) {
        const auto isDown = [&](const std::string& key) { return input.IsDown(key) || input.IsDown("pad " + key); };
        const float stick = input.Axis(axis);
        return float(isDown(more) || stick > stickPushed) - float(isDown(less) || stick < -stickPushed);
    };
    const Vec2 way{pushed("left", "right", "pad left x"), pushed("down", "up", "pad left y")};
    return way.x != 0 ? Vec2{way.x, 0} : way;
}

bool IsWithin(const Ref<Object>& object, const Object& top) {
    for (Ref<Object> above = object; above; above = above->Parent())
        if (&*above == &top) return true;
    return false;
}

bool IsVisible(const Selectable& widget) {  // false when its canvas is off, or it is transparent
    const Canvases::Node* node = global<Canvases>().Find(widget);
    return node && node->ground.alpha > 0;
}

bool IsInSight(const Selectable& widget) {  // not scrolled away
    const Canvases::Node* node = global<Canvases>().Find(widget);
    return node && node->ground.seen.Holds(widget.Rect().OnScreen().Centre());
}

// Whether nothing covers the widget's middle. One that is scrolled out of sight counts like the window of its list.
bool CanBeReached(const Selectable& widget, Vec2 middle) {
    if (!widget.IsInteractive() || !IsVisible(widget)) return false;
    const Area seen = global<Canvases>().Find(widget)->ground.seen;
    const Ref<ScrollView> scroll = seen.Holds(middle) ? nullptr : widget.Owner().GetAbove<ScrollView>();
    if (!scroll && !seen.Holds(middle)) return false;
    const Ref<Object> front = ObjectUnder(scroll ? seen.Centre() : middle);
    return !front || IsWithin(front, scroll ? scroll->Owner() : widget.Owner());
}

bool IsInReach(const Selectable& widget) { return CanBeReached(widget, widget.Rect().OnScreen().Centre()); }

// A widget straight ahead, even in part, costs less than one aside. None: this direction doesn't lead to it.
std::optional<float> CostOfWay(const Area& from, const Area& to, Vec2 way) {
    const auto on = [](Vec2 point, Vec2 axis) { return point.x * axis.x + point.y * axis.y; };
    const Vec2 across{std::abs(way.y), std::abs(way.x)};
    const Vec2 moved = to.Centre() - from.Centre(), halves = (from.Size() + to.Size()) * 0.5f;
    const float along = on(moved, way), aside = std::abs(on(moved, across));
    const float gap = std::max(0.f, aside - on(halves, across));
    const float reach = std::abs(on(halves, way));
    const bool isBeside = along < reach && along * std::abs(on(halves, across)) < aside * reach;  // rather than ahead
    if (along <= 1 || isBeside || gap > along) return {};
    return std::max(along - reach, 0.1f * along) + 3 * gap + 0.3f * aside;  // from edge to edge
}

// A frame round such a widget would tell nothing.
bool FillsScreen(const Selectable& widget) {
    const Device& device = global<Device>();
    const Area area = widget.Rect().OnScreen();
    return area.low.x <= 0 && area.low.y <= 0 && area.high.x >= float(device.width) &&
           area.high.y >= float(device.height);
}

// A widget that is scrolled out of sight counts as standing at that end of its list.
Area WhereSeen(const Selectable& widget) {
    const Area area = widget.Rect().OnScreen();
    const Ref<ScrollView> list = widget.Owner().GetAbove<ScrollView>();
    if (!list || IsInSight(widget)) return area;
    const Area window = list->Rect().OnScreen();
    const auto within = [&](Vec2 point) {
        return Vec2{Clamp(point.x, window.low.x, window.high.x), Clamp(point.y, window.low.y, window.high.y)};
    };
    return {within(area.low), within(area.high)};
}

// A widget that another list has scrolled out of sight: the player could not see where the focus goes.
bool IsElsewhere(const Selectable& widget, const Selectable& from) {
    const Ref<ScrollView> list = widget.Owner().GetAbove<ScrollView>();
    return list && !IsInSight(widget) && !(from.Owner().GetAbove<ScrollView>() == list);
}

bool IsBar(const Selectable& widget) {  // keys scroll its list without it
    const Ref<ScrollView> list = widget.Owner().GetAbove<ScrollView>();
    return list && list->bar && &*list->bar == &widget;
}

}

void Focus::Select(const Ref<Selectable>& changed, bool isByTouch) {
    isTouched = isByTouch;
    wantsOne = bool(changed);
    if (selected == changed) return;
    const Ref<Selectable> left = std::exchange(selected, changed);
    if (left) left->SelectionChanged(false);
    if (!selected) return;
    selected->SelectionChanged(true);
    Remember(changed);
}

void Focus::Remember(const Ref<Selectable>& widget) {
    constexpr std::size_t most = 16;
    std::erase_if(before, [&](const auto& one) { return !one || one == widget; });
    if (before.size() == most) before.erase(before.begin());
    if (widget) before.push_back(widget);
}

void Focus::Lose(const Selectable& gone) {
    if (!selected || &*selected != &gone) return;
    Select(nullptr);
    wantsOne = true;
}

bool Focus::IsGreyed() const { return selected && IsVisible(*selected) && !selected->IsInteractive(); }

// The last one that can be reached. False when there is none.
bool Focus::SelectLast() {
    for (std::size_t i = before.size(); i-- > 0;)
        if (const Ref<Selectable> last = before[i]; last && IsInReach(*last)) {
            Select(last);
            return true;
        }
    return false;
}

// From a widget that is gone or covered the focus returns to the last one, else it goes to the nearest. A greyed button
// gives it to the nearest one on its canvas, and keeps it while there is none.
void Focus::GoBack() {
    if (!IsGreyed() && SelectLast()) return;
    const Ref<Selectable> left = selected;
    if (!left || (IsGreyed() && left->Selectable::UseWay({0, 1}))) return;
    Move({});
    if (selected == left && !IsGreyed()) Lose(*left);
}

void Focus::Move(Vec2 to) {
    Canvases& canvases = global<Canvases>();
    const Area from = selected ? WhereSeen(*selected) : Area();
    const Ref<Canvas> page = selected ? selected->Owner().GetAbove<Canvas>() : nullptr;
    Selectable* best = nullptr;
    float least = 0;
    for (CanvasPart* part : canvases.Parts()) {
        auto* widget = part->As<Selectable>();
        if (!widget || selected == widget || IsBar(*widget)) continue;
        const bool isOnPage = !page || widget->Owner().GetAbove<Canvas>() == page;
        if (!isOnPage && (to.x != 0 || (to == Vec2{} && IsGreyed()))) continue;  // only up and down change canvas
        const Area area = widget->Rect().OnScreen();
        const Vec2 middle = area.Centre();
        const bool hasWay = selected && !(to == Vec2{});
        const std::optional<float> cost = hasWay     ? CostOfWay(from, area, to)
                                          : selected ? Distance(from.Centre(), middle)
                                                     : middle.x - 4 * middle.y;  // the first from the top
        if (!cost || (best && *cost >= least)) continue;
        if (!CanBeReached(*widget, middle) || (selected && IsElsewhere(*widget, *selected))) continue;
        best = widget;
        least = *cost;
    }
    if (ReadsOn(to, best) || !best) return;
    best->Select();
    if (const Ref<ScrollView> scroll = best->Owner().GetAbove<ScrollView>()) scroll->ShowChild(&best->Rect());
}

// Scrolls in place of moving the focus, while there is more to read: a column before the focus leaves it or its canvas,
// a row only when nothing in it can be pressed and nothing lies farther on.
bool Focus::ReadsOn(Vec2 to, const Selectable* next) const {
    const Ref<ScrollView> list = selected && !(to == Vec2{}) ? FindList() : nullptr;
    if (!list || !(to.x == 0 ? list->isDown : list->isAcross && !next && !list->Owner().GetBelow<Selectable>()))
        return false;
    const bool isInList = IsWithin(&selected->Owner(), list->Owner());
    if (next && isInList && IsWithin(&next->Owner(), list->Owner())) return false;
    const auto isOnItsPage = [page = list->Owner().GetAbove<Canvas>()](const Selectable& widget) {
        return widget.Owner().GetAbove<Canvas>() == page;
    };
    if (next && !isInList && (!isOnItsPage(*selected) || isOnItsPage(*next))) return false;
    const Vec2 start = list->Position();
    list->Turned({}, to);
    return !(list->Position() == start);
}

// The list that the focus stands in, or the one in front.
Ref<ScrollView> Focus::FindList() const {
    if (const Ref<ScrollView> around = selected ? selected->Owner().GetAbove<ScrollView>() : nullptr) return around;
    for (const Ref<ScrollView>& other : FindAll<ScrollView>()) {
        const Ref<Object> front = ObjectUnder(other->Rect().OnScreen().Centre());
        if (front && IsWithin(front, other->Owner())) return other;
    }
    return {};
}

void Focus::Scroll() const {
    constexpr float notches = 14;  // a second, by the stick
    const Input& input = global<Input>();
    Vec2 turned = Vec2{input.Axis("pad right x"), input.Axis("pad right y")} * (notches * FrameTime());
    const float pages = float(input.WentDown("pageup")) - float(input.WentDown("pagedown"));
    if (turned == Vec2{} && pages == 0) return;
    const Ref<ScrollView> view = FindList();
    if (!view) return;
    turned.y += pages * 0.9f * view->Rect().Size().y / view->wheelStep;
    view->Turned({}, turned);
}

void Focus::FollowKeys() {
    const Input& input = global<Input>();
    if (!input.fingers.empty()) isShown = false;
    if (selected && selected->UseKeys()) return;
    const bool isPad = input.inUse == Input::Pad;
    if (!isOn || input.IsMouseCaptured()) {
        // Who plays with the pad sees at once what a popup has chosen; who has left it for the mouse sees no frame.
        if (isPad || isForPad) isShown = isForPad = isPad;
        return;
    }
    const auto show = [&] {
        isShown = true;
        isForPad = isPad;
    };
    Scroll();
    const Vec2 now = ReadWay(input);
    const bool isNew = !(now == std::exchange(way, now));
    const bool isPressed = input.WentDown("return") || input.WentDown("keypad enter") || input.WentDown("space") ||
                           input.WentDown("pad a");
    const bool isLost = selected ? !IsInReach(*selected) : wantsOne;
    lostFor = isLost ? lostFor + FrameTime() : 0;
    if (isShown && isLost && (lostFor > patience || IsGreyed() || isPressed || !(now == Vec2{}))) {
        GoBack();
        if (isPressed) return;  // the player has not seen the focus there yet
    }
    heldFor = isNew ? 0 : heldFor + FrameTime();
    if (!(now == Vec2{}) && (isNew || heldFor > firstRepeat)) {
        if (!isNew) heldFor -= nextRepeat;
        // The first push only shows the frame, also after a touch that met nothing.
        const bool isOnlyShown = selected ? !isShown && !input.wantsText : SelectLast();
        if (!isOnlyShown && (!selected || !selected->UseWay(now))) Move(now);
        show();
    }
    if (input.WentDown("pad b")) show();  // the page or question that comes has chosen a widget
    if (!isPressed || !selected || !IsInReach(*selected)) return;
    const bool isMeant = isShown || !isTouched;
    show();
    if (!IsInSight(*selected)) selected->Owner().GetAbove<ScrollView>()->ShowChild(&selected->Rect());
    else if (isMeant) selected->Press();
}

// Returns the focus to a button that was switched off and on again, as pages do that show themselves anew.
void Focus::TakeBack() {
    const Ref<Selectable> last = isShown && !selected && wantsOne && !before.empty() ? before.back() : nullptr;
    if (last && IsInReach(*last)) Select(last);
}

void Focus::ShowFrame() {
    TakeBack();
    const bool isSeen = isShown && isOn && isFramed && selected && lostFor == 0 && !FillsScreen(*selected);
    const Ref<Canvas> canvas = isSeen ? selected->Owner().GetAbove<Canvas>() : nullptr;
    if (!canvas || !IsInSight(*selected)) {
        if (shown) shown->Owner().SetActive(false);
        return;
    }
    if (!shown) {
        const Ref<Object> top = NewObject("Focus", &global<Scenes>().LastingRoot());
        top->Add<Rectangle>();
        const Ref<Canvas> front = top->Add<Canvas>();
        front->order = std::numeric_limits<int>::max();
        front->takesTouches = false;
        const Ref<Object> object = NewObject("Frame", top);
        object->Add<Rectangle>();
        shown = object->Add<Image>();
        shown->kind = Image::Kind::Sliced;
        const Ref<Object> edge = NewObject("Edge", object);  // keeps the frame visible on snow
        edge->Add<Rectangle>()->anchorMin = {0, 0};
        edge->Get<Rectangle>()->anchorMax = {1, 1};
        edge->Get<Rectangle>()->size = {8, 8};
        const Ref<Image> dark = edge->Add<Image>();
        dark->kind = Image::Kind::Sliced;
        dark->SetSprite(Resource<Sprite>(frame));
        dark->SetColour({0, 0, 0, 0.6f});
    }
    shown->Owner().SetActive(true);
    shown->SetSprite(Resource<Sprite>(frame));
    shown->SetColour(colour);
    Rectangle& place = shown->Rect();
    const Device& device = global<Device>();
    const float rim = gap * canvas->Scale();
    const Area room{{rim, rim}, {float(device.width) - rim, float(device.height) - rim}};
    const Area area = (selected->seen ? *selected->seen : selected->Rect()).OnScreen().Common(room);
    const Vec2 size = area.Size() * (1 / canvas->Scale()) + Vec2{2 * gap, 2 * gap};
    if (!(place.size == size)) place.SetSize(size);
    if (!(place.ToScreen({}) == area.Centre())) place.MoveTo(area.Centre());
}

}
