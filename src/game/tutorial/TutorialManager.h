// How far the player has come in the tutorials. Moves.cpp tells what leads from step to step, LessonFacts.cpp what is
// different for all others meanwhile; HudTutorial, LevelTutorials and MenuTutorials do what a step does, and
// assets/tutorial holds what it says.
//
//     if (TutorialManager::StepIsDone(TutorialStep::GoToArmory)) …
//     TutorialManager::ChangeStep(TutorialStep::BuyFirstGun);
#pragma once

#include "engine/core/Global.h"
#include "game/player/TutorialProgress.h"
#include "game/tutorial/Course.h"

namespace game {

struct TutorialManager {
    Course<TutorialStep> step{TutorialCompleteEvent::Count};  // of the first-run lesson

    Course<WantedTutorialStep> wantedStep{TutorialCompleteEvent::WantedTutorial};
    Course<DailyHuntTutorialStep> dailyHuntStep{TutorialCompleteEvent::DailyHuntTutorial};
    Course<SurvivalMenuTutorialStep> survivalMenuStep{TutorialCompleteEvent::SurvivalMenuTutorial};
    Course<SurvivalIngameTutorialStep> survivalIngameStep{TutorialCompleteEvent::SurvivalIngameTutorial};
    Course<ExterminationMenuTutorialStep> exterminationMenuStep{TutorialCompleteEvent::ExterminationMenuTutorial};
    Course<ExterminationIngameTutorialStep> exterminationIngameStep{TutorialCompleteEvent::ExterminationIngameTutorial};
    Course<AchievementsTutStep> achievementTutStep{TutorialCompleteEvent::AchievementsTutorial};
    Course<DailyQuestTutStep> dailyQuestTutStep{TutorialCompleteEvent::DailyQuestTutorial};
    Course<EnergyTutStep> energyTutStep{TutorialCompleteEvent::EnergyTutorial};
    Course<LevelupTutStep> levelUpTutStep{TutorialCompleteEvent::LeveulUpTutorial};
    Course<BoostTutStep> boostTutStep{TutorialCompleteEvent::BoostTutorial};
    Course<MapUnlockedTutorialStep> mapUnlockedStep{TutorialCompleteEvent::MapUnlockedTutorial};
    Course<PowerRechargerTutorialStep> powerRechargerTutorialStep{TutorialCompleteEvent::PowerRechargerTutorial};

    std::vector<TutorialCompleteEvent> completedEvents;
    bool loaded = false;           // the saved progress has been taken over
    bool zoomInCompleted = false;  // the first level's exercise, in this run
    bool beginsAnew = false;       // at the next start, whatever this run has reached

    static void Init();  // takes over the saved progress, once; who never won the first level begins anew
    static void TakeOver(const TutorialProgress& progress);  // of another copy of the saved state

    static void ChangeStep(TutorialStep newStep);
    static void ChangeStep(TutorialStep newStep, float delay);
    static void RefreshStep();  // tells the present step again, to show its overlay once more

    static bool StepIsDone(TutorialStep wanted);
    static bool CurrentStep(TutorialStep wanted);
    static bool IsBetween(TutorialStep start, TutorialStep end);  // both included
    static bool IsMainDone();
    static bool IsAllDone();
    static bool IsUpgradePart();  // part upgrades are free
    static bool HasCompleted(TutorialCompleteEvent event);
    static bool NewMapTutorialCondition();  // the second map has just opened, and nobody has pointed at it

    static void TutorialEventCompleted(TutorialCompleteEvent event);
    static void ReportClaim();  // of a bounty

    static TutorialStep GetSavedStep();  // at which a later start goes on

    static void SkipTriggeredTutorials();            // all side tutorials
    static void ResetTriggerProgress();              // all of them begin anew
    static void DebugSetStep(TutorialStep newStep);  // with the armory that belongs to it

    static void Save(TutorialProgress& progress);

private:
    static void Load(TutorialProgress progress);
    static void RestartTutorial();
};

}

extern template game::TutorialManager& engine::global<game::TutorialManager>();
