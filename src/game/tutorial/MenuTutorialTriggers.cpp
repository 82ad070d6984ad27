/*
 * Chooses which pointing lesson shows in the menu and takes it back when it no longer fits. Coming
 * to a page starts a coroutine that waits for loading to end, tells the main tutorial that the map
 * rests, offers energy and then tries the page's own lesson. Closed popups, a new day and some
 * energy refills take the shorter way through LookAgain, which leaves out the map and the energy
 * offer. The progress is held in TutorialManager's steps; the component itself keeps only the
 * handle of the running check.
 */
#include "game/tutorial/MenuTutorialTriggers.h"

#include "game/content/AchievementData.h"
#include "game/content/DailyMissionData.h"
#include "game/content/GameDataHolder.h"
#include "game/economy/EnergyManager.h"
#include "game/foundation/Constants.h"
#include "game/hunt/BaseLoader.h"
#include "game/menu/MenuControl.h"
#include "game/player/Period.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerGoals.h"
#include "game/player/PlayerItems.h"
#include "game/player/PrefsContainer.h"
#include "game/player/TierProgress.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/PopupManager.h"

#include "engine/core/Describe.h"

namespace game {

namespace {

void GoOnOnMap() {
    // Kept to see whether Tell moved the step, so the page is not rebuilt on visits that change
    // nothing.
    const TutorialStep before = global<TutorialManager>().step;
    Lesson::Tell(Happened::MapRests);
    if (global<TutorialManager>().step != before) MenuControl::Instance()->RefreshCurrentPane();  // perhaps a new pin
}

bool CanClaimBounty() {
    return std::ranges::any_of(global<GameDataHolder>().achievements,
                               [](const auto& bounty) { return PlayerGoals::IsReadyToClaim(bounty.GetKey()); });
}
bool CanClaimDailyMission() {
    return std::ranges::any_of(global<GameDataHolder>().dailyMissions,
                               [](const auto& mission) { return PlayerGoals::IsDailyMissionReady(mission.GetKey()); });
}

// One at a time, and none beside the main tutorial.
bool CanBeginSmallOne() {
    const auto& tutorial = global<TutorialManager>();
    return TutorialManager::IsMainDone() && !PopupManager::HasActivePopups() &&
           tutorial.energyTutStep != EnergyTutStep::TapEnergyIcon &&
           tutorial.mapUnlockedStep != MapUnlockedTutorialStep::ShowArrowGlow;
}

void OfferEnergy() {
    auto& lesson = global<TutorialManager>().energyTutStep;
    // Triggered is included because StepBack returns the lesson there, so it can be offered again
    // the next time energy is at 0.
    if (CanBeginSmallOne() && PlayerItems::Get(Constants::ENERGY_ID) == 0 && lesson <= EnergyTutStep::Triggered)
        lesson.Change(EnergyTutStep::TapEnergyIcon);
}

void BeginSmallOne(PaneType pane) {
    // Check calls this right after OfferEnergy. If that has just moved the lesson to
    // TapEnergyIcon, this test fails and nothing else begins beside it.
    if (!CanBeginSmallOne()) return;
    auto& tutorial = global<TutorialManager>();
    if (pane == PaneType::Main) {
        if (tutorial.achievementTutStep <= AchievementsTutStep::OpenAchievemenents &&
            !PlayerData::Prefs().tutorialProgress.achievementsClaimed && CanClaimBounty())
            tutorial.achievementTutStep.Change(AchievementsTutStep::OpenAchievemenents);
    } else if (pane == PaneType::Stage) {
        // The new map goes before the daily mission, and one look begins only one of them.
        if (TutorialManager::NewMapTutorialCondition())
            tutorial.mapUnlockedStep.Change(MapUnlockedTutorialStep::ShowArrowGlow);
        else if (tutorial.dailyQuestTutStep <= DailyQuestTutStep::OpenDailyQuest && CanClaimDailyMission())
            tutorial.dailyQuestTutStep.Change(DailyQuestTutStep::OpenDailyQuest);
    }
}

// On the page where he is already: only coming to it moves the main tutorial on, and offers energy.
void LookAgain() {
    if (!BaseLoader::Instance()) BeginSmallOne(MenuControl::Instance()->GetCurrentPaneType());
}

// A lesson that only points at a thing begins anew when that thing can be seen again.
void StepBack() {
    auto& tutorial = global<TutorialManager>();
    if (tutorial.achievementTutStep == AchievementsTutStep::OpenAchievemenents)
        tutorial.achievementTutStep.Change(AchievementsTutStep::NotTrigerred);
    if (tutorial.dailyQuestTutStep == DailyQuestTutStep::OpenDailyQuest)
        tutorial.dailyQuestTutStep.Change(DailyQuestTutStep::NotTrigerred);
    if (tutorial.mapUnlockedStep == MapUnlockedTutorialStep::ShowArrowGlow)
        tutorial.mapUnlockedStep.Change(MapUnlockedTutorialStep::NotTrigerred);
    const EnergyTutStep energy = tutorial.energyTutStep;
    // Withdrawn only above 1: with 1 energy the lesson stays where it is, with 2 it returns to
    // Triggered.
    if ((energy == EnergyTutStep::TapEnergyIcon || energy == EnergyTutStep::BuyEnergyRefill) &&
        PlayerItems::Get(Constants::ENERGY_ID) > 1)
        tutorial.energyTutStep.Change(EnergyTutStep::Triggered);
}

}

void MenuTutorialTriggers::Created() {
    global<MenuControl::Events>().PaneShownEvent.Add(this, [](PaneType) { CheckTutorials(); });
    global<MenuControl::Events>().PaneHiddenEvent.Add(this, [](PaneType) { StepBack(); });
    global<PopupManager::Events>().OnPopupChanged.Add(this, &MenuTutorialTriggers::OnPopupChanged);
    const auto lookAgain = [] {  // what is said may no longer be so
        // Stepping back comes first because a standing map arrow or energy pointer would make
        // CanBeginSmallOne refuse, and nothing could be chosen anew.
        StepBack();
        LookAgain();
    };
    global<PeriodEvents>().onNewDay.Add(this, lookAgain);
    global<EnergyManager>().onEnergyRefill.Add(this, [lookAgain] {
        const EnergyTutStep energy = global<TutorialManager>().energyTutStep;
        const bool isFull = PlayerItems::Get(Constants::ENERGY_ID) >= PlayerItems::GetMost(Constants::ENERGY_ID);
        // While the icon is pointed at, any refill is reason to look again. During the purchase
        // only a full store is, so a refill by itself does not break the lesson off: if the most
        // is 5, reaching 3 leaves it at BuyEnergyRefill and reaching 5 sends it back.
        if (energy == EnergyTutStep::TapEnergyIcon || (energy == EnergyTutStep::BuyEnergyRefill && isFull)) lookAgain();
    });
}

void MenuTutorialTriggers::Destroyed() { StepBack(); }

void MenuTutorialTriggers::CheckTutorials() {
    const Ref<MenuTutorialTriggers> triggers = Instance();
    // A check that is still running is not started again; a call that comes meanwhile is dropped.
    if (triggers && !triggers->running.IsRunning()) triggers->running = triggers->Start(triggers->Check());
}

Sequence MenuTutorialTriggers::Check() {
    co_await Until([] { return !BaseLoader::Instance(); });
    // Read after the wait, since a page shown during loading brings no check of its own while this
    // one runs.
    const PaneType pane = MenuControl::Instance()->GetCurrentPaneType();
    // The order sets who goes first. Telling the map may move the main tutorial, and the two calls
    // below look at whether it is done.
    if (pane == PaneType::Stage) GoOnOnMap();
    OfferEnergy();
    BeginSmallOne(pane);
}

void MenuTutorialTriggers::OnPopupChanged() {
    if (PopupManager::HasActivePopups()) StepBack();
    else LookAgain();
}

DESCRIBE(MenuTutorialTriggers, Component) {}

}
