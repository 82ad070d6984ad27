/*
 * Shows the rewards of a finished level as rows and counts them into a total and the top bar.
 * PrepareItems chooses the rewards object that fits the mode, which calls back AddItem for its
 * rows; payment, ranking and any counting of its own are then left to that object. So PrepareItems
 * has to come before Credit and the animations. RunRewardAnimation plays everything in order and
 * SkipAnimation cuts it short; both go on from the same counted time and end with the callback
 * that they were given.
 */
#include "game/result/PostGameWindow.h"

#include "game/ads/AdManager.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/RemoteConfigHelper.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/Constants.h"
#include "game/level/GameMissionData.h"
#include "game/menu/TopBar.h"
#include "game/player/PlayerItems.h"
#include "game/result/NormalReward.h"
#include "game/result/PostGameController.h"
#include "game/result/PostGameNormalRewards.h"
#include "game/services/Leaderboards.h"
#include "game/ui/ItemLook.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

#include "engine/core/Describe.h"

#include <cmath>

namespace game {

namespace {

const char* CaptionOf(int itemID) {
    switch (itemID) {
    case Constants::DIAMOND_ID: return "diamonds_summary";
    case Constants::EXTERMINATION_TOKEN_ID: return "badges_summary";
    case Constants::SURVIVAL_POINTS_ID: return "points_summary";
    default: return "gold_summary";
    }
}

// Badges and survival points pass without effect, as just gold and diamonds are counted here.
void CountInTopBar(int itemID, int from, int to, float time) {
    const auto bar = TopBar::Instance();
    if (bar && itemID == Constants::GOLD_ID) bar->ChangeFirstCurrencyBalance(from, to, time);
    if (bar && itemID == Constants::DIAMOND_ID) bar->ChangeHardBalance(from, to, time);
}

}

Ref<BasePostGameRewards> PostGameWindow::FindRewards(const GameMissionData& mission) const {
    switch (mission.GetMode().counts) {
    case Mode::Counts::Badges: return rewardsExtermination;
    case Mode::Counts::Waves: return rewardsSurvival;
    case Mode::Counts::Kills: break;
    }
    // Kills ends up here, and so would a kind of count that the switch doesn't name.
    return rewardsNormal;
}

void PostGameWindow::PrepareItems(const GameMissionData& mission) {
    // Rows of an earlier call go first, or they would be shown and counted again.
    for (const Ref<NormalReward>& row : rewards) row->Owner().Destroy();
    rewards.clear();
    rowTemplate->Owner().SetActive(false);
    // Set before the chosen rewards prepare their items, because AddItem gives this id to each
    // row.
    rewardID = mission.GetMode().hitPay == Mode::HitPay::Points ? Constants::SURVIVAL_POINTS_ID : mission.rewardID;
    // The balance before the payment; taken after Credit it would make the top bar count the
    // reward twice.
    before = PlayerItems::Get(rewardID);
    counted = 0;
    if (totalIcon) totalIcon->SetSprite(ItemIcon(rewardID));
    if (totalCaptionTMP) totalCaptionTMP->RefreshWithId(CaptionOf(rewardID));
    ShowTotal(0);
    chosen = FindRewards(mission);
    chosen->Owner().SetActive(true);
    if (shine) shine->SetActive(chosen == rewardsNormal && global<RemoteConfigHelper>().summaryDiamondsAnimated);
    chosen->PrepareItems(*this);
    ShowLoader(chosen != rewardsNormal);  // its rows come once it is clear what a board has to hear
}

// As high as its rows need, and no higher than there is room: the screen may get another shape.
void PostGameWindow::Frame() {
    constexpr float rowHeight = 72, aroundRows = 286, aroundWindow = 132;
    const auto window = Owner().Get<Rectangle>();
    const float room = Owner().Parent()->Get<Rectangle>()->Size().y - aroundWindow;
    // Hidden rows take no height. Three visible ones ask for 286 + 3 * 72 = 502, or get less if
    // the parent has less room.
    const auto shown = std::ranges::count_if(rewards, [](const auto& row) { return row->Owner().IsActive(); });
    const float height = std::min(room, aroundRows + rowHeight * float(shown));
    // Differences up to half a unit are left alone, so the size isn't set anew in each frame.
    if (std::abs(window->Size().y - height) > 0.5f) window->SetSize(Axis::Down, height);
}

void PostGameWindow::AddItem(const Resource<Sprite>& icon, const std::string& textID, int amount) {
    const Ref<NormalReward> row = Copy(rowTemplate, contentHolder);
    row->Owner().SetActive(true);
    row->Set(icon, textID, amount, rewardID);
    // The first row is visible at once, the others wait at alpha 0 until the counting reaches
    // them.
    row->SetAlpha(rewards.empty() ? 1.f : 0.f);
    rewards.push_back(row);
    // The row is already in the list, so the first one takes colour 1: with two colours the order
    // is 1, 0, 1. The check for an empty list also prevents a modulo by zero.
    if (!rewardsColors.empty()) row->SetBackground(rewardsColors[rewards.size() % rewardsColors.size()]);
}

void PostGameWindow::Credit() {
    chosen->Credit();
    // After the chosen rewards, since their Credit may store a new best.
    Leaderboards::SendLeaderboards();
}
bool PostGameWindow::TellWhatWaits() { return chosen->TellWhatWaits(); }

void PostGameWindow::ShowLoader(bool isShown) {
    contentHolder->SetActive(!isShown);
    loader->SetActive(isShown);
}

void PostGameWindow::UpdateMissionStatus(bool isCompleted) {
    // Index 0 is for a completed mission, 1 for a failed one. With fewer than two colours set, the
    // default colour is used.
    const Colour colour = missionStatusColors.size() > 1 ? missionStatusColors[isCompleted ? 0 : 1] : Colour();
    if (missionStatusTMP) {
        missionStatusTMP->RefreshWithId(isCompleted ? "mission_completed" : "mission_failed");
        missionStatusTMP->SetColor(colour);
    }
    if (!missionStatusIcon) return;
    missionStatusIcon->SetSprite(Resource<Sprite>(isCompleted ? "icons/check" : "icons/close"));
    missionStatusIcon->SetColour(colour);
}

void PostGameWindow::SetContinueButton(bool isActive) {
    continueButton->SetStateWaking(isActive);
    if (rewardsNormal) rewardsNormal->SetOptions(isActive);
    if (isActive) continueButton->Select();
}

void PostGameWindow::ShowTotal(int amount) {
    if (totalRewardsTMP) totalRewardsTMP->SetText(ToStringCurrency(amount));
}

Sequence PostGameWindow::RunRewardAnimation(Callback<> onEnded) {
    // Puts the bar back to the old balance, from which the rows count up.
    CountInTopBar(rewardID, before, before, 0);
    // The loader stays until the score is dealt with; unranked rewards go straight on.
    if (chosen->IsRanked()) co_await chosen->SendScore();
    ShowLoader(false);
    PostGameController::Instance()->EnableSkip();
    constexpr float pause = 1;
    co_await Seconds(pause);
    const auto onRow = [this](int from, int to) { CountInTopBar(rewardID, before + from, before + to, countTime); };
    // Started without waiting, so that rewards which count beside the rows can run at the same
    // time. The others wait for it in the next line.
    const Run counting = Start(NormalReward::CountAll(rewards, chosen->GetEmptyRows(), fadeTime, countTime,
                                                      {this, onRow}, {this, &PostGameWindow::ShowTotal}));
    if (!chosen->CountsBesideRows()) co_await counting;
    co_await CountRest(GetAwaitedTime());
    // The remainder runs on unawaited, so that the callback can come before a bar has finished.
    // With a rest time of 5 beside the rows, 4 seconds are awaited and the fifth plays on.
    Start(CountRest(GetRestTime()));
    co_await counting;
    if (const auto bar = TopBar::Instance()) bar->CountToOwned(countTime);
    onEnded();
}

float PostGameWindow::GetRestTime() const { return chosen->GetCountTime(countTime); }

// During a bar's last second the player may leave.
float PostGameWindow::GetAwaitedTime() const { return GetRestTime() - (chosen->CountsBesideRows() ? 1 : 0); }

// counted is a member, so a second call or a skip goes on where the last one stopped. The share is
// shown and claimed before the time is checked, so the state at the end is handled too, also when
// the call begins there. While a claim is awaited, no time is added.
Sequence PostGameWindow::CountRest(float until) {
    for (;; counted += FrameTime()) {
        chosen->ShowCounted(std::min(counted / GetRestTime(), 1.f));
        co_await chosen->ClaimCounted();
        if (counted >= until) co_return;
        co_await NextFrame();
    }
}

void PostGameWindow::SkipAnimation(Callback<> onEnded) {
    // Stops RunRewardAnimation as well, so its callback can't come in addition to the one given
    // here.
    StopAll();
    for (const Ref<NormalReward>& row : rewards) row->SkipAnimation();
    ShowTotal(chosen->totalCollected);
    Start(SkipRest(std::move(onEnded)));
}

// A bar beside the rows only ends the second that it is in: what it still has to fill is seen.
Sequence PostGameWindow::SkipRest(Callback<> onEnded) {
    // A bar at 2.3 seconds jumps to 3 and goes on from there; without a bar the whole rest time
    // counts as over.
    counted = chosen->CountsBesideRows() ? std::ceil(counted) : GetRestTime();
    co_await CountRest(GetAwaitedTime());
    if (const auto bar = TopBar::Instance()) {
        bar->FirstCurrencyChanged();
        bar->HardChanged();
    }
    // Before the last stretch, as in the unskipped run: he may leave while a bar still fills.
    onEnded();
    co_await CountRest(GetRestTime());
}

void PostGameWindow::AddToTotal(int amount) { Start(Count(chosen->totalCollected, chosen->totalCollected + amount)); }

Sequence PostGameWindow::Count(int from, int to) {
    // Lives until the end of the sequence, and so spans the whole count.
    const CountingSound counting;
    for (float time = 0; time < countTime; time += FrameTime()) {
        // Halfway from 100 to 300 it shows 200. The loop may end short of the goal, so the exact
        // amount is set after it.
        ShowTotal(int(std::lround(std::lerp(float(from), float(to), time / countTime))));
        co_await NextFrame();
    }
    ShowTotal(to);
}

void PostGameWindow::WatchAd() {
    // Once the controller no longer lets him proceed, a press does nothing.
    if (!PostGameController::Instance()->CanProceed()) return;
    AdManager::TryPlayVideoAd({this, &PostGameWindow::OnVideoWatched}, rewardsNormal->DescribeDoubleReward());
}
void PostGameWindow::OnVideoWatched(bool watched) {
    // An ad that wasn't watched to its reward changes nothing, and the offer stays.
    if (watched) rewardsNormal->AddDoubleReward(*this);
}

DESCRIBE(PostGameWindow, Component) {
    FIELDS(rewardsNormal, rewardsExtermination, rewardsSurvival, rowTemplate, contentHolder, loader, shine,
           totalRewardsTMP, totalCaptionTMP, missionStatusTMP, totalIcon, missionStatusIcon, continueButton,
           missionStatusColors, rewardsColors, fadeTime, countTime);
    OPERATIONS(WatchAd);
}

}
