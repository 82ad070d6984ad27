// Where the things stand that a journey names.
#include "engine/canvas/Focus.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Rectangle.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/Touching.h"
#include "engine/canvas/Widgets.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Renderer.h"
#include "engine/gui/Gui.h"
#include "engine/program/Device.h"
#include "engine/program/Journey.h"

#include <algorithm>
#include <charconv>

namespace engine {

namespace {

// Splits a path at its first slash: "Menu/Row#3/Text" gives the name "Menu" and below
// "Row#3/Text"; without a slash, below is empty. The order of the members counts, as below and
// isCounted are worked out from name. Both views point into the caller's string, which must
// outlive this.
struct WantedObject {
    explicit WantedObject(std::string_view path)
        : name(path.substr(0, path.find('/'))), below(path.substr(std::min(name.size() + 1, path.size()))),
          isCounted(name.find('#') != std::string_view::npos) {}
    std::string_view name, below;
    bool isCounted;  // "Row#3"
};

// The first one anywhere; a shown one before all others.
Ref<Object> FindBelow(const Ref<Object>& top, const WantedObject& wanted, Ref<Object>& hidden) {
    // The search goes depth first and ends at the first shown match. A hidden match is only noted
    // in hidden, where a later one does not replace it.
    const Ref<Object> counted = wanted.isCounted ? top->FindChild(wanted.name) : nullptr;
    for (const Ref<Object>& child : top->Children()) {
        if (wanted.isCounted ? child == counted : child->name == wanted.name) {
            const Ref<Object> found = child->FindChild(wanted.below);
            if (found && IsShown(*found)) return found;
            if (found && !hidden) hidden = found;
        }
        // A child that matched but was hidden, or that lacked the rest of the path, is still
        // searched further down.
        if (const Ref<Object> found = FindBelow(child, wanted, hidden)) return found;
    }
    return {};
}

template<class T> std::vector<Ref<T>> AllAbove(const Object& object) {
    std::vector<Ref<T>> all;
    for (Component* component : object.ComponentsOfParents())
        if (T* found = component->As<T>()) all.push_back(found);
    return all;
}

// Climbs from part until it meets whole or runs out of parents, so an object also counts as within
// itself.
bool IsWithin(Ref<Object> part, const Ref<Object>& whole) {
    while (part && part != whole) part = part->Parent();
    return bool(part);
}

bool IsSameText(const std::string& a, const std::string& b) {  // many are shown in capitals
    // The characters are taken as unsigned because tolower is undefined for negative values.
    const auto isSame = [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); };
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), isSame);
}

Area WholeScreen() {
    const Device& device = global<Device>();
    return {{0, 0}, {float(device.width), float(device.height)}};
}

// Empty unless the whole text is two numbers with a comma between, so "640,360" is a place while
// "640,360x" is left to be looked up as a name.
std::optional<Vec2> ToPlace(const std::string& text) {  // "640,360"
    Vec2 place;
    const char* const end = text.data() + text.size();
    const auto across = std::from_chars(text.data(), end, place.x);
    if (across.ec != std::errc() || across.ptr == end || *across.ptr != ',') return {};
    const auto up = std::from_chars(across.ptr + 1, end, place.y);
    if (up.ec != std::errc() || up.ptr != end) return {};
    return place;
}

}

// An object without a rectangle needs only to be active; whether a camera sees it is not asked
// here. With a rectangle, no group above may be nearly transparent, and some part must lie on the
// screen.
bool IsShown(const Object& object) {
    if (!object.IsActiveInScene()) return false;
    const Ref<Rectangle> rectangle = object.Get<Rectangle>();
    if (!rectangle) return true;
    for (const Ref<Group>& group : AllAbove<Group>(object))
        if (group->alpha < 0.01f) return false;
    return !rectangle->OnScreen().Common(WholeScreen()).IsEmpty();
}

// Tries names before texts: first a shown object of that name, then a shown label with that text,
// and last a hidden object of that name. The hidden one is returned so that a caller can say that
// it is not shown, rather than that it does not exist.
Ref<Object> FindTarget(const std::string& target) {
    const WantedObject wanted(target);
    Ref<Object> hidden;
    for (const Ref<Object>& root : global<Scenes>().Roots())
        if (const Ref<Object> found = FindBelow(root, wanted, hidden)) return found;
    for (const Ref<Label>& label : FindAll<Label>())
        if (IsSameText(label->PlainText(), target) && IsShown(label->Owner())) return label->Owner();
    if (!hidden) throw std::runtime_error("there is no '" + target + "'");
    return hidden;
}

// Two numbers come back as they are, without any look at the scene, so the words of a journey also
// use this to read offsets, stick positions and sizes.
Vec2 PlaceOnScreen(const std::string& target) {
    if (const auto place = ToPlace(target)) return *place;
    return PlaceOnScreen(*FindTarget(target));
}

Vec2 PlaceOnScreen(const Object& object) {
    if (!IsShown(object)) throw std::runtime_error("'" + object.name + "' is not shown");
    // The centre of the visible part, not of the whole: a rectangle from -100 to 100 across gives
    // 50, which can be touched.
    if (const Ref<Rectangle> rectangle = object.Get<Rectangle>())
        return rectangle->OnScreen().Common(WholeScreen()).Centre();
    const Ref<Camera> camera = Camera::Main();
    if (!camera) throw std::runtime_error("no camera shows '" + object.name + "'");
    const Ref<Renderer> renderer = object.GetBelow<Renderer>();
    const Vec3 place = camera->ToScreen(renderer ? renderer->WorldBounds().Centre() : object.Position());
    if (place.z <= 0) throw std::runtime_error("'" + object.name + "' is behind the camera");
    return {place.x, place.y};
}

std::string FindCutText(const std::string& target) {
    for (const Ref<Label>& label : FindTarget(target)->GetAllBelow<Label>())
        if (IsShown(label->Owner()) && !label->Fits())
            return "'" + label->Owner().Path() + "' has no room for '" + label->text + "'";
    return "";
}

namespace {

// All that the arrow keys lead to, with the first of them on the way there.
std::vector<std::pair<Ref<Selectable>, std::string>> FollowArrows() {
    constexpr std::pair<const char*, Vec2> arrows[] = {
        {"left", {-1, 0}}, {"right", {1, 0}}, {"up", {0, 1}}, {"down", {0, -1}}};
    std::vector<std::pair<Ref<Rectangle>, Vec2>> lists;  // they follow the focus; afterwards they stand as before
    for (const Ref<ScrollView>& list : FindAll<ScrollView>())
        if (list->content) lists.emplace_back(list->content, list->content->at);
    Focus& focus = global<Focus>();
    const Ref<Selectable> before = focus.selected;
    if (!before) focus.Move({});
    std::vector<std::pair<Ref<Selectable>, std::string>> reached;
    if (focus.selected) reached.emplace_back(focus.selected, "");
    for (std::size_t i = 0; i < reached.size(); ++i) {
        // A copy, since adding to reached below may move its entries; the loop goes by index for
        // the same reason.
        const auto [from, first] = reached[i];
        const auto* const slider = from->As<Slider>();
        for (const auto& [arrow, way] : arrows) {
            // A flat slider keeps left and right for its value, an upright one up and down; only
            // the other two arrows can leave it.
            if (slider && (way.y != 0) == slider->isUpright) continue;  // it takes them itself
            // The arrow before this one may have moved the focus away.
            focus.Select(from);
            if (!from->Selectable::UseWay(way)) focus.Move(way);
            if (std::ranges::find(reached, focus.selected, [](const auto& one) { return one.first; }) == reached.end())
                reached.emplace_back(focus.selected, first.empty() ? arrow : first);
        }
    }
    focus.Select(before);
    for (const auto& [content, place] : lists) {
        content->at = place;
        content->Changed();
    }
    return reached;
}

bool LeadsTo(const std::vector<std::pair<Ref<Selectable>, std::string>>& reached, const Ref<Selectable>& widget) {
    return std::ranges::any_of(reached, [&](const auto& one) { return one.first == widget; });
}

}

// Names the first widget that can be used and seen but not reached by arrows. One that is covered
// at its centre, say by a dialogue in front, is passed over.
std::string FindLostWidget(const std::string& target) {
    const auto reached = FollowArrows();
    for (const Ref<Selectable>& widget : FindTarget(target)->GetAllBelow<Selectable>()) {
        if (!widget->IsInteractive() || !IsShown(widget->Owner())) continue;
        const Ref<Object> front = ObjectUnder(PlaceOnScreen(widget->Owner()));
        if (front && front->GetAbove<Selectable>() == widget && !LeadsTo(reached, widget))
            return "no key leads to '" + widget->Owner().Path() + "'";
    }
    return "";
}

// Only the next arrow to press, not the whole way; PressTarget asks again after each press. Empty
// means that no arrow is needed.
std::string FindArrowTo(const std::string& target) {
    const Ref<Object> front = ObjectUnder(PlaceOnScreen(target));
    const Ref<Selectable> wanted = front ? front->GetAbove<Selectable>() : nullptr;
    if (!wanted || wanted == global<Focus>().selected) return "";
    if (!global<Focus>().selected) return "down";
    for (const auto& [widget, arrow] : FollowArrows())
        if (widget == wanted) return arrow;
    throw std::runtime_error("no key leads to '" + target + "'");
}

std::string FindTouchObstacle(const std::string& target) {
    const Vec2 place = PlaceOnScreen(target);
    if (!WholeScreen().Holds(place)) return "'" + target + "' is outside the picture";
    // For a bare place it is enough to lie on the screen; what is there does not matter.
    if (ToPlace(target)) return "";
    if (gui::Covers(place)) return "a developer's panel covers '" + target + "'";
    const Ref<Object> object = FindTarget(target), front = ObjectUnder(place);
    if (!object->Get<Rectangle>()) return front ? "'" + front->Path() + "' covers '" + target + "'" : "";
    if (!front) return "nothing of '" + target + "' can be touched";
    // Either may contain the other: a button is often touched on its label, and a label may be
    // named whose button takes the touch.
    if (!IsWithin(front, object) && !IsWithin(object, front)) return "'" + front->Path() + "' covers '" + target + "'";
    const Ref<Selectable> selectable = front->GetAbove<Selectable>();
    if (!selectable || selectable->Answers()) return "";
    return "'" + target + (selectable->IsInteractive() ? "' doesn't answer yet" : "' is greyed");
}

}
