// How far the player has come in the tutorials.
//
//     if (TutorialManager::StepIsDone(TutorialStep::GoToArmory)) …
//     TutorialManager::ChangeStep(TutorialStep::BuyFirstGun);
#pragma once

#include "engine/core/Global.h"
#include "game/player/TutorialProgress.h"
#include "game/tutorial/SideTutorial.h"

namespace game {

struct TutorialManager {
    TutorialStep step = TutorialStep::NotStarted;
    Event<TutorialStep> StepChangedEvent;

    SideTutorial<WantedTutorialStep> wantedStep{TutorialCompleteEvent::WantedTutorial};
    SideTutorial<DailyHuntTutorialStep> dailyHuntStep{TutorialCompleteEvent::DailyHuntTutorial};
    SideTutorial<SurvivalMenuTutorialStep> survivalMenuStep{TutorialCompleteEvent::SurvivalMenuTutorial};
    SideTutorial<SurvivalIngameTutorialStep> survivalIngameStep{TutorialCompleteEvent::SurvivalIngameTutorial};
    SideTutorial<ExterminationMenuTutorialStep> exterminationMenuStep{TutorialCompleteEvent::ExterminationMenuTutorial};
    SideTutorial<ExterminationIngameTutorialStep> exterminationIngameStep{
        TutorialCompleteEvent::ExterminationIngameTutorial};
    SideTutorial<AchievementsTutStep> achievementTutStep{TutorialCompleteEvent::AchievementsTutorial};
    SideTutorial<DailyQuestTutStep> dailyQuestTutStep{TutorialCompleteEvent::DailyQuestTutorial};
    SideTutorial<EnergyTutStep> energyTutStep{TutorialCompleteEvent::EnergyTutorial};
    SideTutorial<LevelupTutStep> levelUpTutStep{TutorialCompleteEvent::LeveulUpTutorial};
    SideTutorial<BoostTutStep> boostTutStep{TutorialCompleteEvent::BoostTutorial};
    SideTutorial<MapUnlockedTutorialStep> mapUnlockedStep{TutorialCompleteEvent::MapUnlockedTutorial};
    SideTutorial<PowerRechargerTutorialStep> powerRechargerTutorialStep{TutorialCompleteEvent::PowerRechargerTutorial};

    std::vector<TutorialCompleteEvent> completedEvents;
    bool loaded = false;           // the saved progress has been taken over
    bool zoomInCompleted = false;  // the first level's exercise, in this run

    static void Init();  // takes over the saved progress, once; who never won the first level begins anew
    static void TakeOver(const TutorialProgress& progress);  // of another copy of the saved state

    static void ChangeStep(TutorialStep newStep);
    static void ChangeStep(TutorialStep newStep, float delay);
    static void PassHunt();     // on to what follows the hunt that it stands in
    static void RefreshStep();  // tells the present step again, to show its overlay once more

    static bool StepIsDone(TutorialStep wanted);
    static bool CurrentStep(TutorialStep wanted);
    static bool IsBetween(TutorialStep start, TutorialStep end);  // both included
    static bool IsMainDone();
    static bool IsAllDone();
    static bool IsQTETutActive();  // the close fight is explained, and can be won
    static bool IsUpgradePart();   // part upgrades are free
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
