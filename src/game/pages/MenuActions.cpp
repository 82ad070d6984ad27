#include "game/pages/MenuActions.h"

#include "engine/core/Describe.h"
#include "game/backend/PlayFabConnection.h"
#include "game/content/AddonContentData.h"
#include "game/content/RewardedItem.h"
#include "game/content/StringManager.h"
#include "game/economy/ClaimReward.h"
#include "game/economy/DailyManager.h"
#include "game/economy/FreeboxController.h"
#include "game/economy/RewardLook.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/hunt/BaseLoader.h"
#include "game/level/TemporaryData.h"
#include "game/menu/MenuControl.h"
#include "game/menu/TopBar.h"
#include "game/modes/RankedScores.h"
#include "game/pages/shop/SpecialOfferController.h"
#include "game/player/ExperienceHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/pvp/PvPLeague.h"
#include "game/services/AnalyticsHelper.h"
#include "game/services/GooglePlayManager.h"
#include "game/services/VantorRater.h"
#include "game/tutorial/Lesson.h"
#include "game/tutorial/MenuTutorialTriggers.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/AddonLook.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

namespace {

struct Greeting {
    Run run;
};

Sequence WaitFor(Ref<Popup> popup) {
    co_await Until([popup] { return !popup; });
}

Sequence ShowDailyRewards() {
    AnalyticsHelper::Event("daily_rewards_impression", {{"day_no", DailyManager::GetLastDaily() + 1}});
    co_await WaitFor(PopupManager::Instance()->NewPopup(PopupType::DailyRewards)->Finish());
}

// One after the other, each when the one before has closed.
Sequence Greet(LevelPhase before, bool isLed, MissionModes played, bool isNewLevel) {
    bool isDue = DailyManager::NewDaily();
    if (TutorialManager::CurrentStep(TutorialStep::ShowDailyReward)) {
        AnalyticsHelper::Event("tutorial_menu1_daily_rew_show");
        AnalyticsHelper::RestartTimer(TimeType::Step);
        isDue = true;
        before = LevelPhase::Starting;  // as if the program had just started
        isLed = false;
    }
    if (isLed) {
        MenuTutorialTriggers::CheckTutorials();
        co_return;
    }
    if (before == LevelPhase::Result && played == MissionModes::DailyHunting) {
        if (!isDue) co_return;
        co_await ShowDailyRewards();
    } else if (before == LevelPhase::Result) {
        // After a new level the reward comes first; else only when nobody is asked to rate the game.
        if (isDue && (isNewLevel || !VantorRater::CanShow())) co_await ShowDailyRewards();
        if (VantorRater::CanShow()) co_await WaitFor(VantorRater::Show());
        else if (!isDue) co_await WaitFor(SpecialOfferController::ShowOffer());
    } else {
        if (isDue) co_await ShowDailyRewards();
        co_await WaitFor(GooglePlayManager::OfferSignIn());
        co_await WaitFor(SpecialOfferController::ShowOffer());
    }
    MenuTutorialTriggers::CheckTutorials();
}

void TutorialLootBox() {
    ClaimReward({RewardType::Item, Constants::RARE_LOOT_BOX, 1});
    Lesson::Tell(Happened::GiftTaken);
}

void TakeToArmory() {  // the blueprints, and the first addon
    Lesson::Tell(Happened::GiftTaken);
    MenuControl::Instance()->ForceArmoryPane();
}

void ShowGift(const std::string& picture, const char* text, Callback<> take, const char* button) {
    PopupManager::Instance()
        ->NewPopup(PopupType::Normal, 0)
        ->SetHeader("tutorial_46")
        .SetBodyTemplate("Thing")
        .SetBodyImage("Picture", Resource<Sprite>(picture))
        .SetBodyLabel("Text", StringManager::GetData(text))
        .SetButtons({{.action = std::move(take), .labelId = button}})
        .SetCloseableViaEscape(false)
        .Finish();
}

void ShowAddonGift() {
    const AddonContentData& addon = *AddonContentData::Get(Constants::TUTORIAL_MAGAZINE_MOD);
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::AddonRewardPopup, 0);
    const Ref<Object> body = popup->Owner().FindChild("Window/Body");
    ShowAddonPicture(*body->FindChild("Prize/Picture"), addon);
    body->FindChild("Label")->Get<StringLabelTMP>()->RefreshWithId("tutorial_49");
    body->FindChild("Text")->Get<StringLabelTMP>()->RefreshText(addon.GetAddonDescription());
    popup->SetHeader("tutorial_46")
        .SetButtons({{.action = {&TakeToArmory}, .labelId = "button_ok"}})
        .SetCloseableViaEscape(false)
        .Finish();
}

Sequence LoadLeague() {
    const Outcome outcome = co_await PvPLeague::Load();
    if (!outcome.IsGood()) MenuControl::ServiceErrorPopup(outcome);
}

// Hands over what the tutorial's next steps need, as soon as no other popup is open.
void GiveForTutorial() {
    if (!MenuActions::IsQuiet()) return;
    switch (global<TutorialManager>().step) {
    case TutorialStep::LootBoxRewardPopup:
        AnalyticsHelper::RestartTimer(TimeType::Complete);
        ShowGift(PictureOf({RewardType::Item, Constants::RARE_LOOT_BOX}), "tutorial_47", {&TutorialLootBox},
                 "button_ok");
        break;
    case TutorialStep::WeaponLevelPopup:
        ShowGift(PictureOf({RewardType::Item, Constants::SNIPER_RIFLE_BLUEPRINT}), "tutorial_52", {&TakeToArmory},
                 "rank_up_weapon");
        break;
    case TutorialStep::WeaponAddonPopup: ShowAddonGift(); break;
    default: return;
    }
    AnalyticsHelper::RestartTimer(TimeType::Step);
}

void TutorialStepChanged(TutorialStep) { GiveForTutorial(); }

// Not while popups close: who closes them all would meet it again, or take it along into a hunt.
Sequence GiveLater() {
    co_await NextFrame();
    co_await Until([] { return !BaseLoader::Instance() && !global<Scenes>().IsLoading(); });
    GiveForTutorial();
}

void PopupsChanged() {
    if (MenuActions::IsQuiet()) CoroutineManager::LaunchCoroutine(GiveLater());
}

}

bool MenuActions::IsQuiet() { return MenuControl::Instance() && !PopupManager::Instance()->HasActivePopups(); }

void MenuActions::DropPopups() {
    CoroutineManager::StopC(global<Greeting>().run);
    if (const auto popups = PopupManager::Instance()) popups->CloseAllPopups();
}

DESCRIBE(MenuActions, Component) {}

void MenuActions::Created() { global<MenuControl::Events>().OpenedEvent.Add(this, &MenuActions::MenuOpened); }

void MenuActions::MenuOpened(LevelPhase before, bool isLed) {
    const TemporaryData& level = global<TemporaryData>();
    auto& stepChanged = global<TutorialManager>().StepChangedEvent;
    stepChanged.Remove(&TutorialStepChanged);
    stepChanged.Add(&TutorialStepChanged);
    auto& popupsChanged = global<PopupManager::Events>().OnPopupChanged;
    popupsChanged.Remove(&PopupsChanged);
    popupsChanged.Add(&PopupsChanged);
    GiveForTutorial();  // where the program was left
    global<Greeting>().run =
        CoroutineManager::LaunchCoroutine(Greet(before, isLed, level.lastPlayedMission, level.levelUp));
    RankedScores::SendWaiting();
    ReportPlayInRow();
    FreeboxController::Init();
    if (PlayFabConnection::IsLogged()) Start(LoadLeague());
    const Ref<TopBar> bar = TopBar::Instance();
    if (bar && ExperienceHelper::IsLevelUpDue()) bar->UpdateExperience();  // the program was stopped before it showed
}

void MenuActions::ReportPlayInRow() {
    Date& last = PlayerData::Prefs().lastPlayInRowDate;
    const Date today = PlayFabConnection::ServerTime().Midnight();
    const double passed = today - last.Midnight();
    if (passed >= 0 && passed < Date::oneDay) return;
    const bool goesOn = passed < 2 * Date::oneDay;  // a date ahead comes from a clock that was wrong
    last = today;
    PlayerData::SetBountyProgress("play_row", goesOn ? PlayerData::GetAchievementProgress("play_row") + 1 : 1);
}

}
