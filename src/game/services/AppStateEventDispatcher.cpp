/*
 * Passes the engine's pause, focus and quit callbacks on to events that code without a component
 * can subscribe to. The callbacks arrive at a persistent component, so nothing is raised until
 * Create has brought its single instance to life.
 */
#include "game/services/AppStateEventDispatcher.h"

#include "engine/core/Describe.h"
#include "game/foundation/SingleInstances.h"

namespace game {

namespace {

class AppStateWatch : public PersistentComponent<AppStateWatch> {
protected:
    void PauseChanged(bool isPaused) override { (isPaused ? Events().WillPause : Events().WillResume).Raise(); }
    void FocusChanged(bool isFocused) override {
        (isFocused ? Events().WillRegainFocus : Events().WillLoseFocus).Raise();
        // A raise of its own, after that of WillLoseFocus.
        if (!isFocused) Events().WillLoseFocusLate.Raise();
    }
    void Quitting() override {
        Events().isQuiting = true;
        Events().WillQuit.Raise();
    }

private:
    static AppStateEventDispatcher& Events() { return global<AppStateEventDispatcher>(); }
    DESCRIBED(AppStateWatch)
};
DESCRIBE(AppStateWatch, Component) {}

}

void AppStateEventDispatcher::Create() { AppStateWatch::Instance(); }

}
