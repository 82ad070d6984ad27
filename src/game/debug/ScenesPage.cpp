// Opens the scenes that show single things: effects, hits, animals, rifles, popups.
#include "engine/core/Assets.h"
#include "game/debug/DebugPages.h"
#include "game/foundation/TimeManager.h"
#include "game/level/GameStatusHolder.h"

#include <filesystem>
#include <set>

namespace game {

namespace {

std::set<std::string> FindScenes() {  // but those that need a hunt or belong to the game's road
    std::set<std::string> names;
    for (const std::string& folder : global<Assets>().folders) {
        std::error_code none;
        for (const auto& file : std::filesystem::directory_iterator(folder + "/scenes", none)) {
            const std::string name = file.path().stem().string();
            for (const char* kind : {"Debug", "Interface", "ShootingRange", "Tour"})
                if (name.starts_with(kind)) names.insert(name);
        }
    }
    return names;
}

void Open(const std::string& scene) {
    TimeManager::ResetTimelines();
    TimeManager::UnFreezeTime();
    global<GameStatusHolder>().gameStatus = GameStatus::Menu;
    global<Scenes>().Load(scene);
}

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
