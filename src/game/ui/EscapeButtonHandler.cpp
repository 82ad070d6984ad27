#include "game/ui/EscapeButtonHandler.h"

#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "game/foundation/SingleInstances.h"
#include "game/tutorial/TutorialManager.h"

namespace game {

namespace {

class EscapeButtonListener : public PersistentComponent<EscapeButtonListener> {
protected:
    void Frame() override {
        const Input& input = global<Input>();
        if (input.WentDown("escape") || input.WentDown("pad b")) EscapeButtonHandler::EscapePressed();
    }
    DESCRIBED(EscapeButtonListener)
};
DESCRIBE(EscapeButtonListener, Component) {}

}

void EscapeButtonHandler::Init() { EscapeButtonListener::Instance(); }

void EscapeButtonHandler::Register(IEscapeBackable& item) {
    Deregister(item);
    global<EscapeButtonHandler>().backStack.emplace_back(item);
}

void EscapeButtonHandler::Deregister(IEscapeBackable& item) {
    std::erase_if(global<EscapeButtonHandler>().backStack,
                  [&](const Ref<IEscapeBackable>& other) { return !other || other == Ref<IEscapeBackable>(item); });
}

void EscapeButtonHandler::EscapePressed() {
    SideTutorial<EnergyTutStep>& energyStep = global<TutorialManager>().energyTutStep;
    if (energyStep == EnergyTutStep::GoBack) energyStep.Change(EnergyTutStep::TutorialCompleted);

    auto& backStack = global<EscapeButtonHandler>().backStack;
    std::erase_if(backStack, [](const Ref<IEscapeBackable>& item) { return !item; });
    if (backStack.empty()) return;
    const Ref<IEscapeBackable> newest = backStack.back();
    newest->EscapeButtonAction();
}

}
