// Gives rewards to the player, whatever they are, and saves them at once:
//
//     ClaimReward({RewardType::Item, Constants::GOLD_ID, 500});
#pragma once

#include "game/content/RewardedItem.h"

namespace game {

// What was given.
struct ClaimRewardedItem : RewardedItem {
    struct DuplicateInfo {  // the cards of a permanent perk become one, which grows
        int startXP = 0, startLevel = 0;
        int xpGained = 0;
    };
    std::optional<DuplicateInfo> duplicateInfo;  // none: the only card of its kind

    explicit ClaimRewardedItem(const RewardedItem& reward);  // before it is given
    void Merge(const ClaimRewardedItem& other);              // shown as one
};

ClaimRewardedItem ClaimReward(const RewardedItem& reward);
void ClaimWithoutAnim(const RewardedItem& reward);  // the same, for a screen that counts it up itself
void ClaimForVideo(const RewardedItem& reward);     // the same, counted among what advertisements bring
void CountForVideo(const RewardedItem& reward);     // what was claimed

}
