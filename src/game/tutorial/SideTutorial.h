// One small tutorial with its present step: global<TutorialManager>().wantedStep.Change(WantedTutorialStep::ShowPopup)
#pragma once

#include "engine/core/Event.h"
#include "game/player/TutorialStep.h"

namespace game {

using namespace engine;

struct SideTutorialRules {
    TutorialCompleteEvent event;
    int completedFrom, completedTo;  // steps that count as completed when they are reached
    std::string_view savedSteps;     // for each step the one at which a later start goes on; A is 10
    int GetSavedStep(int step) const;
};
const SideTutorialRules& GetRules(TutorialCompleteEvent event);
void ReportSideStep(const SideTutorialRules& rules, int step);

template<class Step> class SideTutorial {
public:
    explicit SideTutorial(TutorialCompleteEvent event) : rules(GetRules(event)) {}

    operator Step() const { return step; }
    int Number() const { return int(step); }
    void Change(Step newStep, bool force = false) {  // to the present step: only by force
        if (newStep == step && !force) return;
        step = newStep;
        changed.Raise(step);
        ReportSideStep(rules, int(step));
    }
    Step GetSavedStep() const { return Step(rules.GetSavedStep(int(step))); }
    void Set(Step newStep) { step = newStep; }  // tells nobody
    void SetCompleted() { step = Step::TutorialCompleted; }

    Event<Step> changed;

private:
    const SideTutorialRules& rules;
    Step step = {};
};

}
