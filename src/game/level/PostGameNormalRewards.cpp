/*
 * Builds the reward list of a finished hunt and offers a next step that depends on the result.
 * Prepare sets the buttons, clears the base class's list, splits the mission's reward into rows
 * and leaves the sum in totalCollected, which the base class shows when its animation is skipped.
 * AddDoubleReward credits the reward once more and raises that sum. While the component is
 * enabled, changes in the advertisements' state reach the video button.
 */
#include "game/level/PostGameNormalRewards.h"

#include "game/ads/AdManager.h"
#include "game/character/CharacterStats.h"
#include "game/enemies/HitBoxType.h"
#include "game/foundation/Constants.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/MissionInitializer.h"
#include "game/level/MissionProgressController.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AnalyticsHelper.h"
#include "game/tutorial/TutorialManager.h"

#include "engine/core/Describe.h"
#include "engine/canvas/Widgets.h"

namespace game {

namespace {

struct OrganRow {
    HitBoxType organ;
    const char* icon;
    const char* textID;
};
constexpr OrganRow organRows[] = {{HitBoxType::HeartShot, "organ-heart", "stats_heart_shots"},
                                  {HitBoxType::BrainShot, "organ-brain", "stats_brain_shots"},
                                  {HitBoxType::LungShot, "organ-lung", "stats_lung_shots"},
                                  {HitBoxType::HeadShot, "organ-head", "stats_head_shots"}};

}

void PostGameNormalRewards::Enabled() {
    global<AdManager>().AdStateChangedEvent.Add(this, &PostGameNormalRewards::RefreshAdsButton);
}
void PostGameNormalRewards::Disabled() {
    global<AdManager>().AdStateChangedEvent.Remove(this, &PostGameNormalRewards::RefreshAdsButton);
}

void PostGameNormalRewards::Prepare() {
    const GameMissionData& mission = *MissionInitializer::Mission();
    const auto progress = MissionProgressController::Instance();
    SetSpecialButtons();
    PrepareItems(mission.rewardID);
    int total = progress->GetObjectiveHitsTotal();
    int organs = 0;
    // The hits' total already holds the organ bonuses, so they are taken out of the first row and
    // listed on their own. A total of 200 with 30 for the heart and 20 for the brain gives rows of
    // 150, 30 and 20.
    for (const OrganRow& row : organRows) organs += progress->GetShotBonus(row.organ);
    AddItem("flag", "postgame_objective", total - organs);
    for (const OrganRow& row : organRows)
        if (const int bonus = progress->GetShotBonus(row.organ); bonus > 0) AddItem(row.icon, row.textID, bonus);
    const auto& character = global<PlayerData>().characterStats;
    // The perk is a percentage that counts for gold alone; without character stats it is 0.
    const float perk = character && mission.rewardID == Constants::GOLD_ID ? character->earnedGold : 0;
    if (perk > 0) {
        // The fraction is cut off: a total of 45 with a perk of 10 gives 4.
        const int bonus = int(float(total) * perk / 100);
        AddItem("perk", "survive_gold_earned", bonus);
        total += bonus;
    }
    totalCollected = total;
}

void PostGameNormalRewards::SetSpecialButtons() {
    const bool isWon = global<GameStatusHolder>().levelCompleted;
    // Before the main tutorial is done, or in other modes, neither option shows; otherwise a win
    // brings the video and a loss the upgrade.
    const bool hasOptions = TutorialManager::IsMainDone() && (MissionInitializer::IsMode(MissionModes::Mission) ||
                                                              MissionInitializer::IsMode(MissionModes::Wanted));
    if (videoOption) videoOption->SetActive(hasOptions && isWon);
    if (videoCompletedOption) videoCompletedOption->SetActive(false);
    if (upgradeOption) upgradeOption->SetActive(hasOptions && !isWon);
    RefreshAdsButton(AdManager::IsRewardedVideoReady());
}

void PostGameNormalRewards::RefreshAdsButton(bool adAvailable) {
    // adWatched outweighs a ready video, so a later change of state cannot enable the button again
    // once the extra reward is paid.
    if (videoButton) videoButton->SetInteractive(adAvailable && !adWatched);
}

void PostGameNormalRewards::WatchAd() {
    if (!AdManager::IsRewardedVideoReady()) global<Log>().Write("no video is ready");
}

void PostGameNormalRewards::AddDoubleReward() {
    adWatched = true;
    RefreshAdsButton(false);
    if (videoOption) videoOption->SetActive(false);
    if (videoCompletedOption) videoCompletedOption->SetActive(true);
    // This is the hits' total without the perk's part: with 200 and a perk of 15 the list stands
    // at 230 and then counts up to 430.
    const int amount = MissionProgressController::Instance()->GetObjectiveHitsTotal();
    const int item = MissionInitializer::Mission()->rewardID;
    // Crediting it counts it as earned without advertisements; so it ends up among those with them.
    PrefsContainer& prefs = PlayerData::Prefs();
    if (item == Constants::GOLD_ID) prefs.softEarnedOnlyAds += amount, prefs.softEarnedNoAds -= amount;
    if (item == Constants::DIAMOND_ID) prefs.hardEarnedOnlyAds += amount, prefs.hardEarnedNoAds -= amount;
    PlayerData::AddItem(item, amount);
    AnalyticsHelper::Event("ad_watch_bonus_gold", {{"reward_amount", amount}});
    // The count starts from the old sum, so totalCollected is raised only afterwards; a skip in
    // the middle then shows the new sum.
    CountTotal(totalCollected, totalCollected + amount);
    totalCollected += amount;
}

DESCRIBE(PostGameNormalRewards, PostGameRewards) {
    FIELDS(videoButton, videoOption, videoCompletedOption, upgradeOption);
    OPERATIONS(WatchAd);
}

}
