/*
 * Turns a reward into saved possessions: each kind goes to its own store, and one save follows the
 * whole reward. The record of a perk's merging is worked out from the backpack before the cards go
 * in. For a video, the amount is also moved between the earnings counters afterwards.
 */
#include "game/economy/ClaimReward.h"

#include "game/content/PerkLevelsContentData.h"
#include "game/foundation/Constants.h"
#include "game/foundation/GlobalHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"

namespace game {

// Has to run before the cards are added, as it reads the perk's old xp and level. Three cards of a
// perk not owned yet leave two to merge, from xp 0, for 2 * mergeXP; of an owned perk all three
// merge.
ClaimRewardedItem::ClaimRewardedItem(const RewardedItem& reward) : RewardedItem(reward) {
    if (type != RewardType::PermanentPerk) return;
    const OwnedPerk* owned =
        PlayerData::Prefs().itemsBackPack.FindPerk(PerkCategory::Permanent, PerkTypes(GetTypeInt()));
    const int merged = std::max(amount, 1) - (owned ? 0 : 1);  // a new perk is the first of its cards
    if (merged < 1) return;
    const PerkLevelsContentData* level = PerkLevelsContentData::Get(GetLevelInt());
    duplicateInfo = {owned ? owned->xp : 0, owned ? owned->GetLevel() : GetLevelInt(),
                     level ? level->mergeXP * merged : 0};
}

// Keeps the start of this one and adds only the xp, so the earlier claim has to be the one that is
// merged into.
void ClaimRewardedItem::Merge(const ClaimRewardedItem& other) {
    if (!duplicateInfo) duplicateInfo = other.duplicateInfo;
    else if (other.duplicateInfo) duplicateInfo->xpGained += other.duplicateInfo->xpGained;
}

ClaimRewardedItem ClaimReward(const RewardedItem& reward) {
    const auto& [type, rewardId, amount] = reward;
    ClaimRewardedItem claimed(reward);
    // Perks and mods come at least once, even for an amount of 0; items take the amount as it is.
    const int copies = std::max(amount, 1);
    switch (type) {
    case RewardType::Item: PlayerItems::Add(rewardId, amount); break;
    case RewardType::PermanentPerk:
        for (int i = 0; i < copies; ++i) PlayerData::Prefs().itemsBackPack.AddPermanentPerk(rewardId);
        break;
    case RewardType::TemporaryPerk: PlayerData::Prefs().itemsBackPack.AddTemporaryPerk(rewardId, copies); break;
    case RewardType::Mod: PlayerData::Prefs().itemsBackPack.AddAddon(rewardId, copies); break;
    case RewardType::Perk: break;  // a level without a drawn card can only be shown
    }
    PlayerPrefsController::ForceSavePrefs();
    return claimed;
}

void ClaimWithoutAnim(const RewardedItem& reward) {
    if (reward.type != RewardType::Item) return void(ClaimReward(reward));
    PlayerItems::Add(reward.rewardId, reward.amount, Told::Later);
    PlayerPrefsController::ForceSavePrefs();
}

void ClaimForVideo(const RewardedItem& reward) {
    ClaimReward(reward);
    CountForVideo(reward);
}

void CountForVideo(const RewardedItem& reward) {
    PrefsContainer& prefs = PlayerData::Prefs();
    // 50 gold adds 50 to softEarnedOnlyAds and takes 50 from softEarnedNoAds.
    const auto count = [&reward](int& byVideos, int& others) {
        byVideos = GlobalHelper::Sum(byVideos, reward.amount);
        others = GlobalHelper::Sum(others, -reward.amount);
    };
    if (reward.type != RewardType::Item) return;
    if (reward.rewardId == Constants::GOLD_ID) count(prefs.softEarnedOnlyAds, prefs.softEarnedNoAds);
    if (reward.rewardId == Constants::DIAMOND_ID) count(prefs.hardEarnedOnlyAds, prefs.hardEarnedNoAds);
}

}
