/*
 * Leads from one scene to another by way of "Blank": when the screen covers all, "Blank" is
 * loaded, and the component standing there loads the wanted scene and reports its progress and end
 * to the registered loading screen.
 */
#include "game/level/BaseLoader.h"

#include "game/foundation/Global.h"

#include "engine/core/Describe.h"

namespace game {

namespace {

struct Registered {
    Ref<BaseLoader> loader;
};

// Stands in "Blank": loads the wanted scene and tells the loading screen.
class LoadNextMap : public Component {
    void Started() override {
        // The load replaces "Blank", and this object with its running sequence must outlive that
        // to report the end.
        Owner().KeepAcrossLoads();
        Start(LoadMap());
    }

    Sequence LoadMap() {
        const SceneLoad load = global<Scenes>().Load(global<Global>().levelToLoad);
        while (load.Progress() < 1) {
            // Asked for anew in each frame, because the screen may be gone by then.
            if (const auto loader = BaseLoader::Instance()) loader->ShowProgress(load.Progress());
            co_await NextFrame();
        }
        const bool isFaultless = co_await load;
        if (const auto loader = BaseLoader::Instance()) loader->MapLoaded(isFaultless);
        Owner().Destroy();
    }
    DESCRIBED(LoadNextMap)
};
DESCRIBE(LoadNextMap, Component) {}

}

Ref<BaseLoader> BaseLoader::Instance() { return global<Registered>().loader; }

void BaseLoader::Created() {
    // The first screen stays registered; another one takes the place only when that one is gone.
    if (!Instance()) global<Registered>().loader = this;
}

void BaseLoader::Destroyed() { hold.reset(); }

void BaseLoader::InAnimEnded() { LoadBlank(); }
void BaseLoader::OutAnimEnded() { Owner().Destroy(); }
void BaseLoader::LoadBlank() { global<Scenes>().Load("Blank"); }

DESCRIBE(BaseLoader, Component) { OPERATIONS(InAnimEnded, OutAnimEnded); }

}
