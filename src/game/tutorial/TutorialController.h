// Shows what the present step of the tutorials says: clouds, what stays light, and which buttons are locked. The
// records in assets/tutorial tell it by step; places are found by name, as soon as a screen shows them and as long as
// it does.
#pragma once

#include "game/foundation/SingleInstances.h"
#include "game/tutorial/TutorialSteps.h"

#include <functional>

namespace game {

class TutorialBlend;

class TutorialController : public PersistentSingleton<TutorialController> {
public:
    static void DisableActiveTutorialElements();  // until another step comes, or this one is told again
    // Of the shown cloud of that number, until the step changes; an action makes it a button.
    static void SetElementText(int number, std::function<std::string()> write, Callback<> clickAction = {});

protected:
    void Created() override;
    void Frame() override;

private:
    struct Tutorial {
        TutorialSteps steps;
        int (*presentStep)();
    };
    struct Cloud {
        Ref<TutorialElement> element;
        std::function<std::string()> write;  // its text, in the present language
        float timeLeft = -1;                 // below 0 it stays
        float seenFor = 0;                   // seconds, what it speaks of
    };

    const TutStepData* FindStep();  // none when there is nothing to say
    void Begin(const TutStepData* step);
    void WriteClouds();
    void ShowClouds();
    void LockButtons();
    static void ShowLocks();
    Ref<Rectangle> FindPointedAt() const;
    void LeadKeys(const Ref<Rectangle>& place, bool isLocked);
    void HoldBackKey(bool isWanted);

    Ref<TutorialBlend> tutorialBlend;
    Ref<TutorialElement> element;  // copied when a step says more than one thing

    std::vector<Tutorial> tutorials;  // the main one last
    const TutStepData *shown = nullptr, *hidden = nullptr;
    std::vector<Cloud> clouds;
    int orderInFront = 0;  // of the canvas, while no popup stands before a cloud
    float dimming = 0;     // of all that the step isn't about
    float ledFor = 0;      // seconds, keys and pad to what the step is about
    bool beginsAnew = false, isMain = false, staysBehindPopups = false, holdsBackKey = false;
    DESCRIBED(TutorialController)
};

}
