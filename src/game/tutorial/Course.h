// One lesson with its present step; TutorialManager holds them all:
//     global<TutorialManager>().wantedStep.Change(WantedTutorialStep::ShowPopup)
#pragma once

#include "game/player/Lesson.h"

namespace game {

struct CourseRules {
    TutorialCompleteEvent event;
    int completedFrom, completedTo;  // steps that count as completed when they are reached
    std::string_view savedSteps;     // for each step the one at which a later start goes on; A is 10
    int GetSavedStep(int step) const;
};
const CourseRules& GetRules(TutorialCompleteEvent event);  // Count: the first-run lesson
void ReportStep(const CourseRules& rules, int step);
void UpdateLesson();  // what is different for all others

template<class Step> class Course {
public:
    explicit Course(TutorialCompleteEvent event) : rules(GetRules(event)) {}

    operator Step() const { return step; }
    int Number() const { return int(step); }
    void Change(Step newStep) {
        if (newStep == step) return;
        Set(newStep);
        changed.Raise(step);
        ReportStep(rules, int(step));
    }
    void Set(Step newStep) {  // raises no event
        step = newStep;
        UpdateLesson();
    }
    void SetCompleted() { Set(Step::TutorialCompleted); }
    Step GetSavedStep() const { return Step(rules.GetSavedStep(int(step))); }

    Event<Step> changed;

private:
    const CourseRules& rules;
    Step step = {};
};

}
