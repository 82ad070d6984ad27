/*
 * Fills a list of reward rows and plays it: the rows appear in turn, and each counts up and adds
 * to the total. PrepareItems has to come first, since it empties the list and sets the item and
 * currency icon that AddItem and the animation use. RewardAnimation then hands the rows one at a
 * time to Reveal, while SkipAnimation puts everything at its end. The skip shows totalCollected as
 * it stands, so a derived class must have set it.
 */
#include "game/level/PostGameRewards.h"

#include "game/foundation/Constants.h"
#include "game/foundation/GlobalHelper.h"
#include "game/level/RewardRow.h"
#include "game/ui/StringManager.h"
#include "game/ui/TopBar.h"

#include "engine/core/Describe.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Widgets.h"

#include <cmath>

namespace game {

namespace {

std::string IconOf(int itemID) {
    switch (itemID) {
    case Constants::DIAMOND_ID: return "diamond";
    case Constants::EXTERMINATION_TOKEN_ID: return "badge";
    case Constants::SURVIVAL_POINTS_ID: return "survival-point";
    default: return "gold";
    }
}

// Only gold and diamonds have a balance to move here; other items leave the bar as it is.
void CountInTopBar(int itemID, int from, int to, float time) {
    const auto bar = TopBar::Instance();
    if (bar && itemID == Constants::GOLD_ID) bar->ChangeFirstCurrencyBalance(from, to, time);
    if (bar && itemID == Constants::DIAMOND_ID) bar->ChangeHardBalance(from, to, time);
}

}

void PostGameRewards::PrepareItems(int rewardID) {
    for (const Ref<RewardRow>& row : rewards) row->Owner().Destroy();
    rewards.clear();
    // The template is just a pattern: it stays hidden, and AddItem switches each copy on.
    rowTemplate->Owner().SetActive(false);
    currentRewardID = rewardID;
    currency = IconOf(rewardID);
    if (totalIcon) totalIcon->SetSprite(Resource<Sprite>("icons/" + currency));
    if (totalCaptionTMP)
        totalCaptionTMP->SetText(
            StringManager::Get(rewardID == Constants::GOLD_ID ? "gold_summary" : "diamonds_summary"));
    ShowTotal(0);
}

void PostGameRewards::AddItem(const std::string& icon, const std::string& textID, int amount) {
    const Ref<RewardRow> row = Copy(rowTemplate, contentHolder);
    row->Owner().SetActive(true);
    row->Set(icon, StringManager::Get(textID), amount, currency);
    // This is asked before the row is pushed, so the first row alone is visible from the start.
    row->SetAlpha(rewards.empty() ? 1.f : 0.f);
    rewards.push_back(row);
    // The size already counts this row, so with three colours the rows take 1, 2, 0, 1 and so on.
    // An empty list would mean a division by zero.
    if (!rewardsColors.empty()) row->SetBackground(rewardsColors[rewards.size() % rewardsColors.size()]);
}

void PostGameRewards::UpdateMissionStatus(bool isCompleted) {
    // Both colours must be there; with fewer, text and icon take a default Colour.
    const Colour colour = missionStatusColors.size() > 1 ? missionStatusColors[isCompleted ? 0 : 1] : Colour();
    if (missionStatusTMP) {
        missionStatusTMP->SetText(StringManager::Get(isCompleted ? "mission_completed" : "mission_failed"));
        missionStatusTMP->SetColour(colour);
    }
    if (!missionStatusIcon) return;
    missionStatusIcon->SetSprite(Resource<Sprite>(isCompleted ? "icons/check" : "icons/close"));
    missionStatusIcon->SetColour(colour);
}

void PostGameRewards::SetContinueButton(bool isActive) {
    if (continueButton) continueButton->SetInteractive(isActive);
}

void PostGameRewards::ShowTotal(int amount) {
    if (totalRewardsTMP) totalRewardsTMP->SetText(GlobalHelper::ToStringCurrency(amount));
}

Sequence PostGameRewards::RewardAnimation(float delay, int before, Callback<> onEnded) {
    // The player already owns the reward, so the bar is first put back to the earlier balance.
    CountInTopBar(currentRewardID, before, before, 0);
    co_await Seconds(delay);
    int total = 0;
    // A copy is walked, so the loop holds even if the list changes while the sequence is
    // suspended. With 1000 before and rows of 150, 30 and 20, Reveal gets 0 and 1000, then 150 and
    // 1150, then 180 and 1180.
    for (const Ref<RewardRow>& row : std::vector(rewards)) {
        co_await Reveal(row, total, before + total);
        total += row->reward;
    }
    co_await Seconds(delay);
    onEnded();
}

Sequence PostGameRewards::Reveal(Ref<RewardRow> row, int totalBefore, int before) {
    // The first row skips the fade, since AddItem made it visible.
    for (float time = 0; time < fadeTime && row != rewards.front(); time += FrameTime()) {
        row->SetAlpha(time / fadeTime);
        co_await NextFrame();
    }
    row->SetAlpha(1);
    row->ShowCounting(true);
    CountInTopBar(currentRewardID, before, before + row->reward, countTime);
    // Halfway through, a reward of 150 shows 75. With a countTime of 0 the loop does not run, so
    // nothing is divided by zero.
    for (float time = 0; time < countTime; time += FrameTime()) {
        const int amount = int(std::lround(float(row->reward) * time / countTime));
        row->ShowAmount(amount);
        ShowTotal(totalBefore + amount);
        co_await NextFrame();
    }
    // The loop can end short of the full amount, so the exact values are set here.
    row->ShowAmount(row->reward);
    row->ShowCounting(false);
    ShowTotal(totalBefore + row->reward);
}

void PostGameRewards::SkipAnimation() {
    // Running sequences must stop first, or their next frame would overwrite the final values.
    // onEnded is not called from here.
    StopAll();
    for (const Ref<RewardRow>& row : rewards) {
        row->SetAlpha(1);
        row->ShowCounting(false);
        row->ShowAmount(row->reward);
    }
    ShowTotal(totalCollected);
    const auto bar = TopBar::Instance();
    if (!bar) return;
    bar->FirstCurrencyChanged();
    bar->HardChanged();
}

void PostGameRewards::CountTotal(int from, int to) { Start(Count(from, to)); }

// Moves the total's label only, not the top bar. From 230 to 430 it shows 330 at half time.
Sequence PostGameRewards::Count(int from, int to) {
    for (float time = 0; time < countTime; time += FrameTime()) {
        ShowTotal(int(std::lround(std::lerp(float(from), float(to), time / countTime))));
        co_await NextFrame();
    }
    ShowTotal(to);
}

DESCRIBE(PostGameRewards, Component) {
    FIELDS(rowTemplate, contentHolder, totalRewardsTMP, totalCaptionTMP, missionStatusTMP, totalIcon, missionStatusIcon,
           continueButton, missionStatusColors, rewardsColors, fadeTime, countTime);
    UNSAVED(totalCollected);
}

}
