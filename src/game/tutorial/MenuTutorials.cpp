/*
 * Carries out the menu's share of the tutorials: it hands over gifts, picks the page to open,
 * readies the armory and puts popups to press over steps that only inform. News arrives through
 * Hear, while Init listens to changed steps and popups. A gift's button tells Lesson, which can
 * move the main step, and that change looks for the next gift. The shared state is
 * TutorialManager's steps and MenuFlowTrigger, which holds the forced page, rifle and part.
 */
#include "game/tutorial/MenuTutorials.h"

#include "game/ads/AdManager.h"
#include "game/armory/WeaponDeals.h"
#include "game/content/AddonContentData.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/RewardedItem.h"
#include "game/content/StringManager.h"
#include "game/economy/ClaimReward.h"
#include "game/economy/RewardLook.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/hunt/BaseLoader.h"
#include "game/menu/MenuControl.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/pages/MenuActions.h"
#include "game/player/EquippedGun.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/SurvivalLeaderboard.h"
#include "game/services/AnalyticsHelper.h"
#include "game/tutorial/MenuTutorialTriggers.h"
#include "game/tutorial/PopupSteps.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/AddonLook.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

namespace {

constexpr WeaponType rifles = WeaponType::SniperRifle;

void TutorialLootBox() {
    // Claimed before Tell, so the crate is already there for whatever the next step asks.
    ClaimReward({RewardType::Item, Constants::RARE_LOOT_BOX, 1});
    Lesson::Tell(Happened::GiftTaken);
}

void TakeToArmory() {
    // The step has to move before the armory opens, because PrepareArmory picks its case by the
    // step and has none for WeaponLevelPopup.
    Lesson::Tell(Happened::GiftTaken);
    MenuControl::Instance()->ForceArmoryPane();
}

void TakeFirstAddon() {  // most often there already, beside the rifle that has risen
    const Ref<MenuControl> menu = MenuControl::Instance();
    if (menu->GetCurrentPaneType() != PaneType::WeaponUpgrades) return TakeToArmory();
    // Told before the page is refreshed, so the page is built for the new step.
    Lesson::Tell(Happened::GiftTaken);
    menu->RefreshCurrentPane();
}

// The one button is the way to take the gift and move the step, which is why Escape may not close
// the popup. The text's id is looked up here, while the header and the button are given as ids.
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
    // Needs the content to hold this addon, as the result is dereferenced at once.
    const AddonContentData& addon = *AddonContentData::Get(Constants::TUTORIAL_MAGAZINE_MOD);
    const std::string what = addon.GetAddonName().text + ": " + addon.GetAddonDescription();
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::AddonRewardPopup, 0);
    // The paths used below have to match the layout of AddonRewardPopup; renaming a child there
    // means changing it here.
    const Ref<Object> body = popup->Owner().FindChild("Window/Body");
    ShowThingPicture(*body->FindChild("Prize/Picture"), GetAddonLook(addon));
    ColourRays(*body->FindChild("Prize/Rays"), QualityColour(addon.quality));
    body->FindChild("Label")->Get<StringLabelTMP>()->RefreshWithId("tutorial_49");
    // Set as finished text, because it is joined from name and description and has no id of its
    // own, unlike the label above it.
    body->FindChild("Text")->Get<StringLabelTMP>()->RefreshText(what);
    popup->SetHeader("tutorial_46")
        .SetButtons({{.action = {&TakeFirstAddon}, .labelId = "button_ok"}})
        .SetCloseableViaEscape(false)
        .Finish();
}

// Hands over what the tutorial's next steps need, as soon as no other popup is open.
void GiveForTutorial() {
    // Reached by a changed step, by closed popups and by MenuOpened. The step moves on only with
    // the gift's button, so a gift that could not be shown or was not taken is offered again by
    // whichever of these comes next.
    if (!MenuActions::IsQuiet()) return;
    switch (global<TutorialManager>().step) {
    case TutorialStep::LootBoxRewardPopup:
        AnalyticsHelper::RestartTimer(TimeType::Step);
        AnalyticsHelper::RestartTimer(TimeType::Complete);
        ShowGift(PictureOf({RewardType::Item, Constants::RARE_LOOT_BOX}), "tutorial_47", {&TutorialLootBox},
                 "button_ok");
        break;
    case TutorialStep::WeaponLevelPopup:
        ShowGift(PictureOf({RewardType::Item, Constants::SNIPER_RIFLE_BLUEPRINT}), "tutorial_52", {&TakeToArmory},
                 "rank_up_weapon");
        break;
    case TutorialStep::WeaponAddonPopup: ShowAddonGift(); break;
    default: break;
    }
}

// Not while popups close: who closes them all would meet it again, or take it along into a hunt.
Sequence GiveLater() {
    co_await NextFrame();
    co_await Until([] { return !BaseLoader::Instance() && !global<Scenes>().IsLoading(); });
    // Popups and step may have changed during the wait, so both are looked at again in there and
    // not handed over from before it.
    GiveForTutorial();
}

void ChooseFirstPage() {
    using enum TutorialStep;
    // Written only if the step is among those below. Otherwise it stays as it was, such as Main,
    // which Hear sets when a result is left at ShowDailyReward.
    std::optional<PaneType>& forced = global<MenuFlowTrigger>().forcePane;
    const TutorialStep step = global<TutorialManager>().step;
    constexpr TutorialStep onMap[] = {PlayMainContract, InfraCompleted,     BossUnlocked,  BossHunt2,
                                      BossCompleted,    LootBoxRewardPopup, GoToCratesShop};
    if (std::ranges::find(onMap, step) != std::end(onMap)) forced = PaneType::Stage;
    // The second part is a range in declared order, so a step added between its ends opens the
    // rifle's page too.
    if (step == SelectWeaponLevel || (step >= WaitOrSkipImportTime && step <= OpenAddonMenu))
        forced = PaneType::WeaponUpgrades;
}

// What a step asks for is there to be pressed; what needs no pressing any more is passed over.
void PrepareArmory() {
    using enum TutorialStep;
    MenuFlowTrigger& page = global<MenuFlowTrigger>();
    const int firstRifle = GameDataHolder::GetGunByOrder(rifles, 0)->gunID,
              equipped = PlayerWeapons::GetEquipedWeapon(rifles);
    // A rifle already forced goes first, then the equipped one, then the first in order. With
    // nothing forced and equipped at 0, gunID is firstRifle.
    const int gunID = page.forcedGunID.value_or(equipped > 0 ? equipped : firstRifle);
    switch (global<TutorialManager>().step) {
    case GoToArmory:
    case BuyFirstGun: {
        OwnedGunData* first = PlayerWeapons::GetOwnedWeaponData(rifles, firstRifle);
        page.forcedGunID = firstRifle;
        // Owned but with no rifle equipped: it is put in hand here, since the step moves past the
        // purchase and no buying will do it.
        if (first->IsOwned() && equipped <= 0) {
            PlayerWeapons::EquipWeapon(rifles, first->gunID);
            EquippedGun::TakeBack();
        }
        return TutorialManager::ChangeStep(first->IsOwned() ? GoBackToStage : BuyFirstGun);
    }
    case GoToUpgradeWeapon: {
        const OwnedGunData& rifle = *PlayerWeapons::GetOwnedWeaponData(rifles, gunID);
        // A rifle that is not owned, or whose ammo part is at its most, has nothing to press here,
        // so the step passes on to GoBackToStage2 and the player is not stuck.
        const bool canRise = rifle.IsOwned() && !rifle.GetPartState(UpgradableParts::Ammo)->IsMaxed();
        page.forcedPartType = UpgradableParts::Ammo;
        return TutorialManager::ChangeStep(canRise ? UpgradeWeapon : GoBackToStage2);
    }
    case SelectWeaponLevel:
    case LevelUpWeapon: {
        const bool isOnItsWay = PlayerWeapons::GetOwnedWeaponData(rifles, gunID)->levelDelivery.IsOnItsWay();
        const bool canRise = WeaponDeals::NextLevel(rifles, gunID).CanBePaid();
        page.isLevelForced = isOnItsWay;
        // Three ways on: a level being delivered is waited for, one that can be paid is offered,
        // and with neither the tutorial skips to the addon. Opening the armory again at
        // LevelUpWeapon with a level that can be paid leads back to SelectWeaponLevel.
        return TutorialManager::ChangeStep(isOnItsWay ? WaitOrSkipImportTime
                                           : canRise  ? SelectWeaponLevel
                                                      : WeaponAddonPopup);
    }
    // These steps keep their place and only need the level forced, which the case above does
    // solely for a delivery on its way.
    case WaitOrSkipImportTime:
    case WeaponAddonPopup:
    case OpenAddonMenu: page.isLevelForced = true; return;
    default: return;
    }
}

void ReportEnd() {
    // The running session is not a restart, so a counter of 3 gives 2.
    const int restarts = AdManager::CounterValue("session") - 1;
    AnalyticsHelper::Event("tutorial_mod_equip",
                           {{"step_time", AnalyticsHelper::GetSeconds(TimeType::Step)},
                            {"restart_amount", restarts},
                            {"time_to_complete", AnalyticsHelper::GetSeconds(TimeType::FromStart)}});
    // The values are worked out now and not when the event is sent, so the delay of 1 does not
    // lengthen the time reported.
    AnalyticsHelper::DelayedEvent(
        1, "tutorial_finish",
        {{"restart_amount", restarts}, {"time_to_complete", AnalyticsHelper::GetSeconds(TimeType::FromStart)}});
}

// The course comes as a pointer to a member, and the button's function copies it together with
// next. It therefore works after this call has returned and finds the course in the global
// TutorialManager when pressed.
template<class Step> void GoOnWithPress(Course<Step> TutorialManager::* course, Step next) {
    PopupFactory::TapToContinuePopup(1, {nullptr, [=] { (global<TutorialManager>().*course).Change(next); }});
}

void ShowStep(DailyHuntTutorialStep step) {
    using enum DailyHuntTutorialStep;
    if (step == ShowInfo) GoOnWithPress(&TutorialManager::dailyHuntStep, TutorialCompleted);
}

void ShowStep(SurvivalMenuTutorialStep step) {
    using enum SurvivalMenuTutorialStep;
    if (step != ShowInfo) return;
    GoOnWithPress(&TutorialManager::survivalMenuStep, TutorialCompleted);
    // The text comes from a function because it has the number of tries per day put into it.
    TutorialController::SetElementText(
        2, [] { return StringManager::Get("tutorial_75", {SurvivalLeaderboard::triesPerDay}); });
}

void ShowStep(ExterminationMenuTutorialStep step) {
    using enum ExterminationMenuTutorialStep;
    // The two popups form a chain: pressing the first changes the step to ShowEnergyInfo, and that
    // change calls this function again, which opens the second. Pressing that one ends the course.
    if (step == ShowLeaderboardsInfo) GoOnWithPress(&TutorialManager::exterminationMenuStep, ShowEnergyInfo);
    if (step == ShowEnergyInfo) GoOnWithPress(&TutorialManager::exterminationMenuStep, TutorialCompleted);
}

}

void MenuTutorials::Init() {
    auto& lessons = global<TutorialManager>();
    // The main step's listener ignores its argument, since GiveForTutorial reads the step itself.
    // The three below pass theirs on, and its type selects the ShowStep that runs.
    lessons.step.changed.Add(nullptr, [](TutorialStep) { GiveForTutorial(); });
    lessons.dailyHuntStep.changed.Add(nullptr, [](auto step) { ShowStep(step); });
    lessons.survivalMenuStep.changed.Add(nullptr, [](auto step) { ShowStep(step); });
    lessons.exterminationMenuStep.changed.Add(nullptr, [](auto step) { ShowStep(step); });
    global<PopupManager::Events>().OnPopupChanged.Add(nullptr, [] {
        // Goes through the coroutine and does not give at once, unlike the step's listener,
        // because this event comes while popups are closing.
        if (MenuActions::IsQuiet()) CoroutineManager::LaunchCoroutine(GiveLater());
    });
}

void MenuTutorials::Hear(Happened what, bool counts) {
    switch (what) {
    case Happened::ResultLeft:
        if (TutorialManager::CurrentStep(TutorialStep::ShowDailyReward))
            global<MenuFlowTrigger>().forcePane = PaneType::Main;
        return;
    case Happened::MenuOpens: return ChooseFirstPage();
    case Happened::MenuOpened: return GiveForTutorial();  // where the program was left
    case Happened::MenuGreeted: return MenuTutorialTriggers::CheckTutorials();
    case Happened::ArmoryOpens: return PrepareArmory();
    case Happened::Asked: return FollowPopup();
    // Fitting an addon is reported only if the main lesson counted it, so addons fitted at other
    // times send no end of the tutorial.
    case Happened::AddonFitted: return counts ? ReportEnd() : void();
    default: return;
    }
}

}
