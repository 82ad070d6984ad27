/*
 * A persistent listener polls the back keys each frame and passes a press to the newest entry of
 * backStack. Init has to run first, as it asks for that listener; EscapePressed can also be called
 * directly, without a key.
 */
#include "game/ui/EscapeButtonHandler.h"

#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "game/foundation/Global.h"
#include "game/foundation/SingleInstances.h"
#include "game/player/Lesson.h"

namespace game {

namespace {

class EscapeButtonListener : public PersistentComponent<EscapeButtonListener> {
protected:
    void Created() override { Owner().name = "EscapeListener"; }
    void Frame() override {
        if (EscapeButtonHandler::WentDown()) EscapeButtonHandler::EscapePressed();
    }
    DESCRIBED(EscapeButtonListener)
};
DESCRIBE(EscapeButtonListener, Component) {}

}

void EscapeButtonHandler::Init() { EscapeButtonListener::Instance(); }

bool EscapeButtonHandler::WentDown() {
    const Input& input = global<Input>();
    return input.WentDown("escape") || input.WentDown("pad b");
}

void EscapeButtonHandler::Register(IEscapeBackable& item) { global<EscapeButtonHandler>().backStack.Add(item); }

void EscapeButtonHandler::Deregister(IEscapeBackable& item) { global<EscapeButtonHandler>().backStack.Remove(item); }

void EscapeButtonHandler::EscapePressed() {
    // While input is off the press is dropped, and the lesson does not hear of it either.
    if (!global<Global>().InputEnabled()) return;
    // Told before the stack is asked, so it counts even when nobody is registered.
    Lesson::Tell(Happened::BackPressed);
    if (const Ref<IEscapeBackable> newest = global<EscapeButtonHandler>().backStack.Newest())
        newest->EscapeButtonAction();
}

}
