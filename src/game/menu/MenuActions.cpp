/*
 * Does what is due when the menu opens: tutorial popups, greetings, the new day, waiting scores
 * and the count of days played in a row. Init subscribes TutorialStepChanged and also calls it
 * once for the present step, then launches Greet, a coroutine that shows its popups in turn
 * without holding up the rest of Init. ReportPlayInRow goes by the server's date.
 */
#include "game/menu/MenuActions.h"

#include "game/backend/PlayFabConnection.h"
#include "game/economy/DailyManager.h"
#include "game/economy/FreeboxController.h"
#include "game/economy/RewardedItem.h"
#include "game/economy/SpecialOfferController.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/level/TemporaryData.h"
#include "game/menu/MenuControl.h"
#include "game/menu/TopBar.h"
#include "game/modes/RankedScores.h"
#include "game/player/ExperienceHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AnalyticsHelper.h"
#include "game/services/VantorRater.h"
#include "game/tutorial/MenuTutorialTriggers.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringManager.h"

namespace game {

namespace {

// Waits until the reference tests empty, which is how a closed popup is noticed; one that is empty
// from the start holds nothing up.
Sequence WaitFor(Ref<Popup> popup) {
    co_await Until([popup] { return !popup; });
}

Sequence ShowDailyRewards() {
    // A last daily of 3 is reported as day 4.
    AnalyticsHelper::Event("daily_rewards_impression", {{"day_no", DailyManager::GetLastDaily() + 1}});
    co_await WaitFor(PopupManager::Instance()->NewPopup(PopupType::DailyRewards)->Finish());
}

// One after the other, each when the one before has closed.
Sequence Greet(GameStatus before, MissionModes played, bool isNewLevel) {
    // Asked once and kept, so the answer stays the same through all the popups.
    bool isDue = DailyManager::NewDaily();
    if (TutorialManager::CurrentStep(TutorialStep::ShowDailyReward)) {
        AnalyticsHelper::Event("tutorial_menu1_daily_rew_show");
        AnalyticsHelper::RestartTimer(TimeType::Step);
        isDue = true;
        before = GameStatus::MainLoader;  // as if the program had just started
    }
    // After a daily hunt neither a rating request nor an offer follows. With no reward due it ends
    // here, before the tutorials' check.
    if (before == GameStatus::Postgame && played == MissionModes::DailyHunting) {
        if (!isDue) co_return;
        co_await ShowDailyRewards();
    } else if (before == GameStatus::Postgame) {
        // After a new level the reward comes first; else only when nobody is asked to rate the game.
        if (isDue && (isNewLevel || !VantorRater::CanShow())) co_await ShowDailyRewards();
        // With nothing due, the player gets the rating request or, failing that, an offer. With a
        // reward due but no new level, a possible rating request takes the reward's place. A
        // reward without a request is not followed by an offer.
        if (VantorRater::CanShow()) co_await WaitFor(VantorRater::Show());
        else if (!isDue) co_await WaitFor(SpecialOfferController::ShowOffer());
    } else if (before != GameStatus::ForcedMenu) {
        // A forced menu skips this and goes straight to the tutorials' check.
        if (isDue) co_await ShowDailyRewards();
        co_await WaitFor(SpecialOfferController::ShowOffer());
    }
    MenuTutorialTriggers::CheckTutorials();
}

void TutorialLootBox() {
    // Added before the step changes, so that whatever follows the step finds the crate.
    PlayerData::AddItem(Constants::RARE_LOOT_BOX, 1);
    AnalyticsHelper::StepEvent("tutorial_lootbox_receive");
    TutorialManager::ChangeStep(TutorialStep::GoToCratesShop);
}

void TutorialWeaponLevel() {
    AnalyticsHelper::StepEvent("tutorial_blueprint_receive");
    // Needs the menu, which TutorialStepChanged has checked for before it offered this button.
    MenuControl::Instance()->ForceArmoryPane();
}

// Hands over what the next steps of the tutorial need.
void TutorialStepChanged(TutorialStep step) {
    const bool isCrate = step == TutorialStep::LootBoxRewardPopup;
    // Steps reached outside the menu are ignored; Init calls this again for the present step once
    // the menu opens.
    if (!MenuControl::Instance() || (!isCrate && step != TutorialStep::WeaponLevelPopup)) return;
    // Only the crate gives way to an open popup; the blueprint does not.
    if (isCrate && PopupManager::Instance()->HasActivePopups()) return;
    const int item = isCrate ? Constants::RARE_LOOT_BOX : Constants::SNIPER_RIFLE_BLUEPRINT;
    // Escape is switched off, so that key cannot dismiss the popup before its button has run the
    // action.
    PopupManager::Instance()
        ->NewPopup(PopupType::Normal, 0)
        ->SetHeader("tutorial_46")
        .SetBodyTemplate(20)
        .SetBodyImage(0, Resource<Sprite>(RewardedItem{RewardType::Item, item}.GetPicture()))
        .SetBodyLabel(0, StringManager::GetData(isCrate ? "tutorial_47" : "tutorial_52"))
        .SetButtons({{.action = {isCrate ? &TutorialLootBox : &TutorialWeaponLevel},
                      .labelId = isCrate ? "button_ok" : "rank_up_weapon"}})
        .SetCloseableViaEscape(false)
        .Finish();
    AnalyticsHelper::RestartTimer(TimeType::Step);
    if (isCrate) AnalyticsHelper::RestartTimer(TimeType::Complete);
}

}

bool MenuActions::IsQuiet() { return MenuControl::Instance() && !PopupManager::Instance()->HasActivePopups(); }

void MenuActions::Init(GameStatus before) {
    const TemporaryData& level = global<TemporaryData>();
    auto& stepChanged = global<TutorialManager>().StepChangedEvent;
    // Removing it first keeps a single entry when the menu opens again; otherwise one step would
    // be handled twice.
    stepChanged.Remove(&TutorialStepChanged);
    stepChanged.Add(&TutorialStepChanged);
    TutorialStepChanged(global<TutorialManager>().step);  // where the program was left
    // Greet takes its values as copies, so a later reset of TemporaryData does not change the
    // greeting.
    CoroutineManager::LaunchCoroutine(Greet(before, level.lastPlayedMission, level.levelUp));
    PlayerData::RenewDay();
    RankedScores::SendWaiting();
    ReportPlayInRow();
    FreeboxController::Init();
    const Ref<TopBar> bar = TopBar::Instance();
    if (bar && ExperienceHelper::IsLevelUpDue()) bar->UpdateExperience();  // the program was stopped before it showed
}

void MenuActions::ReportPlayInRow() {
    Date& last = PlayerData::Prefs().lastPlayInRowDate;
    const Date today = PlayFabConnection::ServerTime().Midnight();
    // Worked out before `last` is overwritten, since that is a reference into the prefs. Both ends
    // are midnights, so the hour of play does not matter.
    const double passed = today - last.Midnight();
    if (passed >= 0 && passed < Date::oneDay) return;
    // One day passed turns a count of 4 into 5, two days start again at 1. A negative difference
    // goes on counting, and the stored date returns to today.
    const bool goesOn = passed < 2 * Date::oneDay;  // a date ahead comes from a clock that was wrong
    last = today;
    PlayerData::SetBountyProgress("play_row", goesOn ? PlayerData::GetAchievementProgress("play_row") + 1 : 1);
}

}
