// What the saved state keeps of the tutorials: steps at which a later start can go on.
#pragma once

#include "game/player/TutorialStep.h"

#include <vector>

namespace game {

struct TutorialProgress {
    bool achievementsClaimed = false;  // a bounty, at least once
    std::vector<TutorialCompleteEvent> completedEvents;
    TutorialStep step = {};
    AchievementsTutStep achievementStep = {};
    DailyHuntTutorialStep dailyHuntTutorialStep = {};
    MapUnlockedTutorialStep mapUnlockedTutorialStep = {};
    BoostTutStep boostTutStep = {};
    PowerRechargerTutorialStep powerRechargerTutorialStep = {};
    WantedTutorialStep wantedStep = {};
    SurvivalMenuTutorialStep survivalMenuStep = {};
    SurvivalIngameTutorialStep survivalIngameStep = {};
    ExterminationMenuTutorialStep exterminationMenuStep = {};
    ExterminationIngameTutorialStep exterminationIngameStep = {};
    EnergyTutStep energyTutStep = {};
    LevelupTutStep levelUpTutStep = {};
    DailyQuestTutStep dailyQuestTutStep = {};
    DESCRIBED(TutorialProgress)
};

}
