/*
 * Takes the tutorial one step further when a popup opens, and back to its button when the popup
 * closes with that step still standing. FollowPopup finds the row for the present step, reports
 * the opening, changes the step and hangs the way back on the popup's close. If the answer has led
 * on meanwhile, say from ConfirmWeaponBuy to GoBackToStage, closing changes nothing.
 */
#include "game/tutorial/PopupSteps.h"

#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AnalyticsHelper.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/PopupManager.h"

namespace game {

namespace {

using enum TutorialStep;
using Flag = bool PrefsContainer::*;

struct PopupStep {  // each event is told once a player
    TutorialStep button, popup;
    const char* opened;
    Flag isOpenedTold;
    const char* cancelled;
    Flag isCancelTold;          // the same: it is told as opened until somebody has cancelled
    bool isOneThought = false;  // the time goes on when he cancels
};
constexpr PopupStep popupSteps[] = {
    {BuyFirstGun, ConfirmWeaponBuy, "tutorial_menu1_gun_button", &PrefsContainer::gunCashClicked,
     "tutorial_menu1_gun_cancel", &PrefsContainer::gunCancelClicked, true},
    {BossHunt1, BossWeaponInfo, "tutorial_menu2_hunt", &PrefsContainer::bossHuntClicked, "tutorial_menu2_popup_cancel",
     &PrefsContainer::bossCancelClicked},
    {UpgradeWeapon, ConfirmWeaponUpgrade, "tutorial_menu2_upgrade_button", &PrefsContainer::freeClicked,
     "tutorial_menu2_upgrade_cancel", &PrefsContainer::upgradeCancelClicked},
    {LevelUpWeapon, ConfirmWeaponLevelUp, "tutorial_blueprint_rankup_button", &PrefsContainer::rankUpClicked,
     "tutorial_blueprint_rankup_cancel", &PrefsContainer::rankUpCanceled},
    {UseMod, UseModConfirm, "tutorial_mod_select", &PrefsContainer::modCanceled, "tutorial_mod_cancel",
     &PrefsContainer::modCanceled},
};

const PopupStep* FindStep() {
    const auto step = std::ranges::find(popupSteps, global<TutorialManager>().step, &PopupStep::button);
    return step == std::end(popupSteps) ? nullptr : step;
}

void TellOnce(const char* event, Flag isTold, bool timeGoesOn = false) {
    if (std::exchange(PlayerData::Prefs().*isTold, true)) return;
    AnalyticsHelper::StepEvent(event, timeGoesOn);
    PlayerPrefsController::ForceSavePrefs();  // or it would be told again after a crash
}

}

void FollowPopup() {
    const Ref<Popup> popup = PopupManager::Instance()->GetTopPopup();
    const PopupStep* step = FindStep();
    if (!popup || !step) return;
    // With two flags the opening is told once. UseMod has one flag for both, so its opening is
    // told each time until the first cancel sets it, and then no more.
    if (step->isOpenedTold != step->isCancelTold) TellOnce(step->opened, step->isOpenedTold);
    else if (!(PlayerData::Prefs().*step->isCancelTold)) AnalyticsHelper::StepEvent(step->opened);
    TutorialManager::ChangeStep(step->popup);
    // The handler may keep the pointer, since it points into the constexpr table. The check of the
    // step tells a cancel from an answer that led on; without it a purchase would be put back to
    // its button.
    popup->SetOnClose({nullptr, [step] {
                           if (!TutorialManager::CurrentStep(step->popup)) return;
                           TellOnce(step->cancelled, step->isCancelTold, step->isOneThought);
                           TutorialManager::ChangeStep(step->button);
                       }});
}

}
