// Where the things stand that a journey names.
#include "engine/core/Scenes.h"
#include "engine/program/Journey.h"

#include <charconv>

namespace engine {

namespace {

// The first object of that name or path anywhere; a shown one before all others.
Ref<Object> FindBelow(const Ref<Object>& top, const std::string& path, Ref<Object>& hidden) {
    for (const Ref<Object>& child : top->Children()) {
        const std::size_t slash = path.find('/');
        if (child->name == path.substr(0, slash)) {
            const Ref<Object> found = slash == std::string::npos ? child : child->FindChild(path.substr(slash + 1));
            if (found && IsShown(*found)) return found;
            if (found && !hidden) hidden = found;
        }
        if (const Ref<Object> found = FindBelow(child, path, hidden)) return found;
    }
    return {};
}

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

bool IsShown(const Object& object) { return object.IsActiveInScene(); }

Ref<Object> FindTarget(const std::string& target) {
    Ref<Object> hidden;
    for (const Ref<Object>& root : global<Scenes>().Roots())
        if (const Ref<Object> found = FindBelow(root, target, hidden)) return found;
    if (!hidden) throw std::runtime_error("there is no '" + target + "'");
    return hidden;
}

Vec2 PlaceOnScreen(const std::string& target) {
    if (const auto place = ToPlace(target)) return *place;
    const Ref<Object> object = FindTarget(target);
    throw std::runtime_error("'" + object->Path() + "' has no place on the screen");
}

}
