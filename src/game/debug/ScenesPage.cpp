// Opens the scenes that show single things: effects, hits, animals, rifles, popups.
#include "engine/core/Assets.h"
#include "game/debug/DebugPages.h"
#include "game/foundation/Phase.h"
#include "game/foundation/TimeManager.h"

#include <array>

namespace game {

namespace {

// Drops each name that starts with none of the four kinds. The set keeps the rest sorted for the
// buttons.
std::set<std::string> FindScenes() {
    std::set<std::string> names = global<Assets>().NamesIn("scenes");
    std::erase_if(names, [](const std::string& name) {
        return std::ranges::none_of(std::array{"Debug", "Interface", "ShootingRange", "Tour"},
                                    [&](const char* kind) { return name.starts_with(kind); });
    });
    return names;
}

// Timelines, frozen time and phase are global, so they are put back before the load; otherwise the
// next scene would take over the state of the last.
void Open(const std::string& scene) {
    ClearScreen();
    TimeManager::ResetTimelines();
    TimeManager::UnFreezeTime();
    Phase::Enter(LevelPhase::Menu);
    global<Scenes>().Load(scene);
}

// The search runs when this is constructed, so the page doesn't filter all scene names on each
// frame.
struct Found {
    const std::set<std::string> scenes = FindScenes();
};

}

void ScenesPage() {
    if (DebugButton("Back to the menu")) Open("MenuCanvas");
    DebugRow();
    for (const std::string& name : global<Found>().scenes)
        if (DebugButton(name)) Open(name);
}

}
