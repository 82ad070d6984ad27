#include "game/tutorial/PopupSteps.h"

#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AnalyticsHelper.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/Popup.h"

namespace game {

namespace {

using enum TutorialStep;
using Flag = bool PrefsContainer::*;

struct PopupStep {  // each event is told once a player
    TutorialStep button, popup;
    const char* opened;
    Flag isOpenedTold;
    const char* cancelled = nullptr;  // none: what is asked for and given for free needs no question
    Flag isCancelTold = nullptr;
};
constexpr PopupStep popupSteps[] = {
    {BuyFirstGun, ConfirmWeaponBuy, "tutorial_menu1_gun_button", &PrefsContainer::gunCashClicked,
     "tutorial_menu1_gun_cancel", &PrefsContainer::gunCancelClicked},
    {BossHunt1, BossWeaponInfo, "tutorial_menu2_hunt", &PrefsContainer::bossHuntClicked, "tutorial_menu2_popup_cancel",
     &PrefsContainer::bossCancelClicked},
    {UpgradeWeapon, ConfirmWeaponUpgrade, "tutorial_menu2_upgrade_button", &PrefsContainer::freeClicked},
    {LevelUpWeapon, ConfirmWeaponLevelUp, "tutorial_blueprint_rankup_button", &PrefsContainer::rankUpClicked},
    {UseMod, UseModConfirm, "tutorial_mod_select", &PrefsContainer::modCanceled},
};

const PopupStep* FindStep() {
    const auto step = std::ranges::find(popupSteps, global<TutorialManager>().step, &PopupStep::button);
    return step == std::end(popupSteps) ? nullptr : step;
}

void TellOnce(const char* event, Flag isTold) {
    if (!std::exchange(PlayerData::Prefs().*isTold, true)) AnalyticsHelper::StepEvent(event);
}

}

bool PassPopup() {
    const PopupStep* step = FindStep();
    if (!step || step->cancelled) return false;
    TellOnce(step->opened, step->isOpenedTold);
    TutorialManager::ChangeStep(step->popup);
    return true;
}

void FollowPopup(const Ref<Popup>& popup) {
    const PopupStep* step = FindStep();
    if (!popup || !step || !step->cancelled) return;
    TellOnce(step->opened, step->isOpenedTold);
    TutorialManager::ChangeStep(step->popup);
    popup->SetOnClose({nullptr, [step] {
                           if (!TutorialManager::CurrentStep(step->popup)) return;
                           TellOnce(step->cancelled, step->isCancelTold);
                           TutorialManager::ChangeStep(step->button);
                       }});
}

}
