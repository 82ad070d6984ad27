/*
 * Keeps the amounts on the strip in step with what the player owns, and leads its buttons to the
 * shop, the profile, a video or back. Changes arrive as events: a changed amount runs its counter
 * from the number on show, while a new page or changed prefs go through Refresh, which drops a
 * running count and puts the true amounts there. The first counter serves two currencies, chosen
 * by page or by force. Each counter has one run for its number and one for its icon, and a new one
 * stops the old.
 */
#include "game/menu/TopBar.h"

#include "engine/canvas/Layout.h"
#include "engine/core/Describe.h"
#include "game/ads/AdManager.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/GameDataHolder.h"
#include "game/content/RemoteConfigHelper.h"
#include "game/content/ShopItemData.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/ClaimReward.h"
#include "game/economy/ShopItems.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Phase.h"
#include "game/menu/EnergyStatus.h"
#include "game/menu/MenuControl.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/menu/PlayerLevel.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AnalyticsHelper.h"
#include "game/ui/ItemLook.h"
#include "game/ui/Motions.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

#include <cmath>
#include <numbers>

namespace game {

DESCRIBE(TopBar, Window) {
    FIELDS(buttons, rewardVideoButton, energyStatus, firstCurrencyTMP, hardTMP, softImage, hardImage, backIcon,
           playerLevel);
    OPERATIONS(BackButtonAction, ShowShopPane, OpenDiamondShopPane, OpenEnergyShopPane, PlayerProfilePopup,
               WatchVideoAd);
}

namespace {

const ShopItemData* FindGift() {  // for who watches a video
    return GameDataHolder::GetShopItem(ShopItemTypes::Diamonds, Constants::FREE_DIAMOND_ORDER_ID);
}

std::string DescribeGift() {
    const ShopItemData* gift = FindGift();
    return gift ? ShopItems::GetReward(*gift).GetGain() : "";
}

}

Ref<TopBar> TopBar::Instance() {
    // The found bar is kept for later calls; once the reference is empty, as after its scene has
    // gone, the search is made again.
    Ref<TopBar>& instance = global<Ref<TopBar>>();
    if (!instance) instance = Find<TopBar>();
    return instance;
}

void TopBar::Created() {
    PlayerItems::Changed(Constants::GOLD_ID).Add(this, &TopBar::FirstCurrencyChanged);
    PlayerItems::Changed(Constants::PVP_CURRENCY).Add(this, &TopBar::FirstCurrencyChanged);
    PlayerItems::Changed(Constants::DIAMOND_ID).Add(this, &TopBar::HardChanged);
    global<PlayerPrefsController::Events>().prefsChanged.Add(this, &TopBar::Refresh);
    global<MenuControl::Events>().PaneShownEvent.Add(this, &TopBar::OnPaneShown);
    global<PopupManager::Events>().OnPopupChanged.Add(this, &TopBar::LetButtonsAnswer);
    global<AdManager>().AdStateChangedEvent.Add(this, &TopBar::RefreshAdsButton);
    Window::Created();
    // No page has been shown yet, but this gives icons, counters and buttons a first state without
    // waiting for the event.
    OnPaneShown(currentPane);
    Start(Glitter());
}

Sequence TopBar::Glitter() {
    constexpr float pause = 8;
    while (true) {
        co_await Seconds(pause);
        // The setting is read anew in each round, so a change to it takes effect without
        // restarting the sequence.
        if (global<RemoteConfigHelper>().topBarDiamondsAnimated) Beat(hard, hardImage);
    }
}

void TopBar::OnPaneShown(PaneType pane) {
    currentPane = pane;
    // The icon and the amount must change together: both ask ShowPvPCurrency, and the Refresh
    // below replaces the number in the same call, with no run from an amount of gold to one of the
    // other currency.
    if (softImage) softImage->SetSprite(ItemIcon(ShowPvPCurrency() ? Constants::PVP_CURRENCY : Constants::GOLD_ID));
    if (backIcon) backIcon->SetSprite(Resource<Sprite>(pane == PaneType::Main ? "icons/exit" : "icons/back"));
    Refresh();
}

bool TopBar::ShowPvPCurrency() const { return forcePvPCurrency || currentPane == PaneType::Character; }

void TopBar::ForcePvPCurrency(bool force) {
    if (std::exchange(forcePvPCurrency, force) == force) return;
    OnPaneShown(currentPane);
}

int TopBar::FirstCurrency() const {
    return ShowPvPCurrency() ? PlayerItems::Get(Constants::PVP_CURRENCY) : PlayerItems::Get(Constants::GOLD_ID);
}

void TopBar::Refresh() {
    // With equal ends and no time, Count skips its loop and goes straight to the last value. Going
    // through RunCounter also stops a count under way, which would otherwise write over the true
    // amount in the next frame.
    RunCounter(firstCurrency, firstCurrencyTMP, FirstCurrency(), FirstCurrency(), 0);
    RunCounter(hard, hardTMP, PlayerItems::Get(Constants::DIAMOND_ID), PlayerItems::Get(Constants::DIAMOND_ID), 0);
    if (playerLevel) playerLevel->Refresh();
    if (energyStatus) energyStatus->RefreshEnergyVisibility();
    RefreshAdsButton(AdManager::IsRewardedVideoReady());
    LetButtonsAnswer();
}

void TopBar::RunCounter(Counter& counter, const Ref<StringLabelTMP>& label, int from, int to, float time) {
    Stop(counter.running);
    // With a time of 1, a gain of 120 runs for a second and one of 20 for 0.3.
    counter.running = Start(Count(&counter, label, from, to, to - from >= 50 ? time : 0.3f * time));
}

// Each step is written to counter->shown as well as to the label, so a run that is broken off
// leaves the number in view as the start for the next.
Sequence TopBar::Count(Counter* counter, Ref<StringLabelTMP> label, int from, int to, float time) {
    const auto show = [&](int value) {
        counter->shown = value;
        if (label) label->RefreshText(ToStringCurrency(value));
    };
    if (from != to && time > 0) {
        const CountingSound counting;
        for (float t = 0; t < 1; t += FrameTime() / time) {
            const float left = 1 - t;  // quick at first, then ever slower
            // A quarter circle: from 100 to 200, half the time gives sqrt(1 - 0.25) = 0.866, and
            // 186 is shown.
            show(from + int(float(to - from) * std::sqrt(1 - left * left)));
            co_await NextFrame();
        }
    }
    // Needed after the loop too, which ends before the full amount is reached.
    show(to);
}

void TopBar::ChangeFirstCurrencyBalance(int from, int to, float time) {
    RunCounter(firstCurrency, firstCurrencyTMP, from, to, time);
}
void TopBar::ChangeHardBalance(int from, int to, float time) { RunCounter(hard, hardTMP, from, to, time); }
void TopBar::FirstCurrencyChangedBy(int amount) {
    ChangeFirstCurrencyBalance(firstCurrency.shown, firstCurrency.shown + amount);
}
void TopBar::HardChangedBy(int amount) { ChangeHardBalance(hard.shown, hard.shown + amount); }
// Both currencies' events lead here. FirstCurrency gives the amount of the one on show, so when
// the other has changed and the counter is at rest, both ends are equal and the number stays.
void TopBar::FirstCurrencyChanged() {
    if (!ShowPvPCurrency()) Beat(firstCurrency, softImage);
    ChangeFirstCurrencyBalance(firstCurrency.shown, FirstCurrency());
}
void TopBar::HardChanged() {
    Beat(hard, hardImage);
    ChangeHardBalance(hard.shown, PlayerItems::Get(Constants::DIAMOND_ID));
}

void TopBar::CountToOwned(float time) {
    ChangeFirstCurrencyBalance(firstCurrency.shown, FirstCurrency(), time);
    ChangeHardBalance(hard.shown, PlayerItems::Get(Constants::DIAMOND_ID), time);
}

void TopBar::Beat(Counter& counter, const Ref<Image>& icon) {
    // Two pulses on one icon would fight over its scale. The new one starts at size 1, so a pulse
    // stopped halfway leaves nothing behind.
    Stop(counter.beating);
    counter.beating = Start(Pulse(icon));
}

// Ever more quietly.
Sequence TopBar::Pulse(Ref<Image> icon) {
    // Five beats in two seconds, one every 0.4. The first peaks near 1 + 0.3 * 0.9 = 1.27, the
    // last near 1.03.
    constexpr float time = 2, beats = 5;
    for (float t = 0; t < 1 && icon; t += FrameTime() / time) {
        const float size = 1 + 0.3f * (1 - t) * std::abs(std::sin(t * beats * std::numbers::pi_v<float>));
        icon->Owner().scale = {size, size, 1};
        co_await NextFrame();
    }
    if (icon) icon->Owner().scale = {1, 1, 1};
}

void TopBar::SetCurrentEnergyType(EnergyType energyType) {
    if (energyStatus) energyStatus->SetCurrentEnergyType(energyType);
}

// Without a playerLevel neither callback is called, so nothing should depend on them in such a
// scene.
void TopBar::UpdateExperience(Callback<> onAnimEnd, Callback<> onRecursionEnded) {
    if (playerLevel) playerLevel->UpdateExperience(std::move(onAnimEnd), std::move(onRecursionEnded));
}
void TopBar::LetLevelsBeTold(bool mayBeTold) {
    // The sequence looks at this only before it opens a popup: one already open stays, and the
    // next level waits with a full bar.
    if (playerLevel) playerLevel->mayTellLevels = mayBeTold;
}
void TopBar::UpdateExperienceLabel() {
    if (playerLevel) playerLevel->Refresh();
}

void TopBar::DisableButtons() {
    if (backIcon && playerLevel) {  // nothing to go back to; the profile takes the place
        backIcon->Owner().GetAbove<UIButton>()->Owner().SetActive(false);
        const Ref<Rectangle> profile = playerLevel->Owner().Get<Rectangle>();
        profile->at.x = 0;
        profile->Changed();
    }
    for (const Ref<UIButton>& button : buttons) {  // what they show stays in colour
        // This is apart from takesTouches, which LetButtonsAnswer goes on setting with each
        // refresh and popup change.
        button->SetEnabled(false);
        const Ref<Object> plus = button->Owner().FindChild("Plus");
        if (!plus) continue;
        plus->SetActive(false);
        const Ref<Line> row = button->Owner().Get<Line>();
        // With the plus gone the row needs no room for it, so both sides get the same margin. A
        // button without a plus keeps its row as it is.
        row->right = row->left;
        row->Changed();
    }
}

void TopBar::ShowWithAnim(float time) {
    Show();
    // The bar's object must have a child "Safe" with a Rectangle; neither is checked.
    Start(SlideIn(Owner().FindChild("Safe")->Get<Rectangle>(), {0, 80}, time));  // the canvas itself stays
}

bool TopBar::IsSuppressed() { return PopupManager::HasActivePopups() || Phase::Now() != LevelPhase::Menu; }

void TopBar::LetButtonsAnswer() {
    for (const Ref<UIButton>& button : buttons) button->Owner().Get<Graphic>()->takesTouches = !IsSuppressed();
}

void TopBar::BackButtonAction() {
    Lesson::Tell(Happened::BackButtonPressed);
    // Takes the same way as the back key, so what a press does is decided there and not here.
    EscapeButtonHandler::EscapePressed();
}

void TopBar::ShowShopPane() { OpenShop(ShopItemTypes::Gold); }
void TopBar::OpenDiamondShopPane() { OpenShop(ShopItemTypes::Diamonds); }
void TopBar::OpenEnergyShopPane() { OpenShop(ShopItemTypes::Energy); }

void TopBar::OpenShop(ShopItemTypes tab) const {
    const Ref<MenuControl> menu = MenuControl::Instance();
    if (!menu || IsSuppressed()) return;
    // Set before the pane is shown, so that the shop can find it, and only after the checks above:
    // a refused press leaves no hint behind for a later visit.
    global<MenuFlowTrigger>().shopSubType = tab;
    menu->ShowShopPane();
}

void TopBar::PlayerProfilePopup() {
    if (IsSuppressed()) return;
    if (const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::PlayerProfilePopup)) popup->Finish();
}

void TopBar::WatchVideoAd() { AdManager::TryPlayVideoAd({this, &TopBar::OnVideoWatched}, DescribeGift()); }

void TopBar::OnVideoWatched(bool watched) {
    // The gift is looked up again once the video is over, and a missing one or a video not watched
    // gives nothing. The button goes away in either case.
    if (const ShopItemData* gift = FindGift(); gift && watched) {
        ClaimForVideo(ShopItems::GetReward(*gift));
        AnalyticsHelper::Event("ad_watch_hard_top_bar", {{"reward_amount", ShopItems::GetReward(*gift).amount}});
    }
    if (rewardVideoButton) rewardVideoButton->DeactivateWithAnim();  // until the next video is there
}

void TopBar::RefreshAdsButton(bool isReady) {
    if (!rewardVideoButton) return;
    rewardVideoButton->SetButtonText(DescribeGift());
    // Called by the ad event and by each Refresh, so a button put away after a video comes back
    // with whichever first finds one ready.
    rewardVideoButton->SetStateWithAnim(isReady);
}

}
