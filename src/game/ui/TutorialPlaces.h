// Parts of the screen that the tutorials can point at and lock: buttons by their names, all else by the
// TutorialPositioner beside it. Several screens may offer the same name; the one that is seen counts.
#pragma once

#include "engine/canvas/Rectangle.h"

namespace game {

using namespace engine;

struct TutorialPlaces {
    void Add(const std::string& name, Object& place) { all.push_back({name, &place}); }
    void Remove(const std::string& name, Object& place);
    Ref<Rectangle> FindSeen(std::string_view name) const;

    struct Place {
        std::string name;
        Ref<Object> object;
    };
    std::vector<Place> all;
};

Area WholeArea(const Rectangle& thing);  // on the screen, with what stands out of its edges

// Lock buttons, so that a step leaves only some free.
struct TutorialLock {
    enum Kind { Disable, Enable };  // locks the listed ones; all but the listed ones
    bool isOn = false;
    Kind kind = Disable;
    std::vector<std::string> buttons;

    bool Holds(const std::string& button) const;
};
ENUM_NAMES(TutorialLock::Kind, Disable, Enable)

}
