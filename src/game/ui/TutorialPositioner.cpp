/*
 * Keeps the list of places that tutorials look up by name, and decides which buttons a lesson's
 * step locks. Places enter the list when their component is enabled and leave it when disabled; a
 * search then picks the first one under that name that is seen.
 */
#include "game/ui/TutorialPlaces.h"

#include "engine/core/Describe.h"
#include "game/ui/TutorialElementID.h"

namespace game {

void TutorialPlaces::Remove(const std::string& name, Object& place) {
    // Compares the object too, or another screen's place of the same name would go with it.
    std::erase_if(all, [&](const Place& one) { return one.name == name && one.object == &place; });
}

Ref<Rectangle> TutorialPlaces::FindSeen(std::string_view name) const {
    for (const Place& place : all) {
        if (place.name != name || !place.object) continue;
        const Ref<Rectangle> rectangle = place.object->Get<Rectangle>();
        if (rectangle && rectangle->IsSeen()) return rectangle;
    }
    return nullptr;
}

Area WholeArea(const Rectangle& thing) {
    Area seen = thing.OnScreen();
    // These may stick out beyond the edges; the area grows to both their corners while they are
    // active.
    for (const char* name : {"Badge", "Key/Cap"}) {
        const Ref<Object> beyond = thing.Owner().FindChild(name);
        if (!beyond || !beyond->IsActive()) continue;
        const Area more = beyond->Get<Rectangle>()->OnScreen();
        seen.Include(more.low);
        seen.Include(more.high);
    }
    return seen;
}

bool TutorialLock::Holds(const std::string& button) const {
    // With an empty list, Disable locks nothing and Enable locks every button.
    return isOn && (std::ranges::find(buttons, button) != buttons.end()) == (kind == Disable);
}

// Lets the tutorials speak of the rectangle beside it.
class TutorialPositioner : public Component {
public:
    // Must not change while enabled: removal looks for the name it has then.
    TutorialElementID positionName = {};
    DESCRIBED(TutorialPositioner)

protected:
    void Enabled() override { global<TutorialPlaces>().Add(Name(), Owner()); }
    void Disabled() override { global<TutorialPlaces>().Remove(Name(), Owner()); }

private:
    std::string Name() const { return NameOf(positionName); }
};
DESCRIBE(TutorialPositioner, Component) { FIELDS(positionName); }

}
