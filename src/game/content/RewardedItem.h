// Something to give to the player: an amount of an item, perk cards or addons. Who gives or shows one uses these
// operations, whatever it is:
//
//     const RewardedItem reward{RewardType::Item, Constants::GOLD_ID, 500};
//     label->RefreshText(reward.GetText());
//     reward.ClaimReward();
#pragma once

#include "engine/core/Dictionary.h"
#include "game/content/Quality.h"
#include "game/content/RewardType.h"
#include "game/content/StringData.h"

#include <optional>

namespace game {

using namespace engine;

struct ClaimRewardedItem;

struct RewardedItem {
    RewardType type = RewardType::Item;
    int rewardId = 0;  // the item's id or that of the content row
    int amount = 0;

    ClaimRewardedItem ClaimReward() const;  // the player has it, and it is saved at once
    void ClaimForVideo() const;             // the same, counted among what advertisements bring
    void ClaimWithoutAnim() const;          // the same, for a screen that counts it up itself
    void CountForVideo() const;             // what was claimed

    bool IsCrate() const;  // it waits in the shop
    StringData GetName() const;
    std::string GetText() const;     // in a line of text: the item's icon and amount
    std::string GetGain() const;     // the same as something that is added: "+5" and the icon
    std::string GetPicture() const;  // a sprite's name
    Quality GetQuality() const;      // Quality::All for an item
    int GetTypeInt() const;          // of perk or addon, else the item
    int GetLevelInt() const;         // of a perk, an addon's quality, else the item

    // An entry of the backend's rewards, such as "item_3": "500". None when it is something else.
    static std::optional<RewardedItem> Create(const std::string& key, const std::string& value);
};

using RewardTexts = Dictionary<std::string, std::string>;  // "item_3": "500"
std::vector<RewardedItem> GetRewardsFromDict(const RewardTexts& pairs);

// What was given.
struct ClaimRewardedItem : RewardedItem {
    struct DuplicateInfo {  // the cards of a permanent perk become one, which grows
        int startXP = 0, startLevel = 0;
        int xpGained = 0;
    };
    std::optional<DuplicateInfo> duplicateInfo;  // none: the first card of its kind

    explicit ClaimRewardedItem(const RewardedItem& reward);  // before it is given
    void Merge(const ClaimRewardedItem& other);              // shown as one
};

}
