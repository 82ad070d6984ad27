/*
 * Lists what a hunt has earned, pays it, and offers a video after a win or an upgrade after a
 * loss. PrepareItems sums up totalCollected and Credit pays that sum, so it has to run first. The
 * video's reward is claimed apart from it and then added to the same total. The video button
 * depends on the ad's state, on areOptionsOpen and on hasWatchedVideo together, and
 * RefreshAdsButton is the one place that weighs them.
 */
#include "game/result/PostGameNormalRewards.h"

#include "game/ads/AdManager.h"
#include "game/character/CharacterStats.h"
#include "game/content/RewardedItem.h"
#include "game/economy/ClaimReward.h"
#include "game/enemies/MissionProgressController.h"
#include "game/foundation/Constants.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/level/TemporaryData.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/result/PostGameWindow.h"
#include "game/services/AnalyticsHelper.h"
#include "game/services/ModeAnalytics.h"
#include "game/ui/UIButton.h"

#include "engine/core/Describe.h"

namespace game {

void PostGameNormalRewards::Enabled() {
    global<AdManager>().AdStateChangedEvent.Add(this, &PostGameNormalRewards::RefreshAdsButton);
}
void PostGameNormalRewards::Disabled() {
    global<AdManager>().AdStateChangedEvent.Remove(this, &PostGameNormalRewards::RefreshAdsButton);
}

void PostGameNormalRewards::PrepareItems(PostGameWindow& window) {
    const GameMissionData& mission = *Level::Mission();
    SetSpecialButtons();
    const bool isWon = global<GameStatusHolder>().levelCompleted;
    window.AddItem(Resource<Sprite>(isWon && mission.IsBoss() ? mission.GetModeIcon() : "icons/flag"),
                   "postgame_objective", isWon ? mission.RewardAmountSuccess() : mission.rewardAmountFail);
    AddOrgans(window);
    // Assigned and not added, so a sum from an earlier call is dropped.
    totalCollected = Level::Current()->progress->GetObjectiveHitsTotal();
    const CharacterStats* character = CharacterStats::InPlay();
    // The perk raises gold alone; for another reward it counts as 0 and gets no row.
    const float perk = character && mission.rewardID == Constants::GOLD_ID ? character->perkStats.earnedGold : 0;
    if (perk <= 0) return;
    // A percentage, cut to a whole number: 250 with a perk of 15 gives 37.
    const int bonus = int(float(totalCollected) * perk / 100);
    window.AddItem(Resource<Sprite>("icons/perk"), "survive_gold_earned", bonus);
    totalCollected += bonus;
}

void PostGameNormalRewards::Credit() {
    const GameMissionData& mission = *Level::Mission();
    ClaimWithoutAnim({RewardType::Item, mission.rewardID, totalCollected});
    if (mission.rewardID == Constants::GOLD_ID) ModeAnalytics::ResetVariables(mission.type, totalCollected);
}

void PostGameNormalRewards::SetSpecialButtons() {
    const bool isWon = global<GameStatusHolder>().levelCompleted;
    const bool hasOptions = global<Lesson>().isOver && !Level::IsBossMission() && !Level::GetMode().lendsRifle;
    if (videoOption) videoOption->SetActive(hasOptions && isWon);
    if (videoCompletedOption) videoCompletedOption->SetActive(false);
    if (upgradeOption) upgradeOption->SetActive(hasOptions && !isWon);
    Owner().SetActive(hasOptions);  // else the way on takes its place
    // The event tells changes alone, so an ad that was ready before is asked for here.
    RefreshAdsButton(AdManager::IsRewardedVideoReady());
}

void PostGameNormalRewards::RefreshAdsButton(bool adAvailable) {
    // An ad that arrives early leaves the button shut, since areOptionsOpen starts as false.
    const bool canWatch = adAvailable && areOptionsOpen && !global<TemporaryData>().hasWatchedVideo;
    if (videoButton) videoButton->SetStateWaking(canWatch);
}

void PostGameNormalRewards::SetOptions(bool areOpen) {
    // Stored before the refresh, which reads it, and kept for ad events that come later.
    areOptionsOpen = areOpen;
    RefreshAdsButton(AdManager::IsRewardedVideoReady());
    if (upgradeOption) upgradeOption->Get<UIButton>()->SetStateWaking(areOpen);
}

std::string PostGameNormalRewards::DescribeDoubleReward() const {
    // Without the perk's bonus, just as AddDoubleReward pays it: of 200 and a bonus of 20, the
    // video adds 200 and the total becomes 420.
    const int amount = Level::Current()->progress->GetObjectiveHitsTotal();
    return RewardedItem{.rewardId = Level::Mission()->rewardID, .amount = amount}.GetGain();
}

void PostGameNormalRewards::AddDoubleReward(PostGameWindow& window) {
    // The flag keeps the button shut when a later ad event or SetOptions refreshes it.
    global<TemporaryData>().hasWatchedVideo = true;
    RefreshAdsButton(false);
    if (videoOption) videoOption->SetActive(false);
    if (videoCompletedOption) videoCompletedOption->SetActive(true);
    const int amount = Level::Current()->progress->GetObjectiveHitsTotal();
    ClaimForVideo({RewardType::Item, Level::Mission()->rewardID, amount});
    AnalyticsHelper::Event("ad_watch_bonus_gold", {{"reward_amount", amount}});
    // Has to come before the sum below: the window counts from totalCollected to totalCollected +
    // amount, and would otherwise start too high.
    window.AddToTotal(amount);
    totalCollected += amount;
}

DESCRIBE(PostGameNormalRewards, BasePostGameRewards) {
    FIELDS(videoButton, videoOption, videoCompletedOption, upgradeOption);
}

}
