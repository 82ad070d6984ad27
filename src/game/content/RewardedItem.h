// Something to give to the player: an amount of an item, perk cards or addons. economy/ClaimReward.h gives it.
//
//     const RewardedItem reward{RewardType::Item, Constants::GOLD_ID, 500};
//     label->RefreshText(reward.GetText());
#pragma once

#include "engine/core/Dictionary.h"
#include "game/content/Quality.h"
#include "game/content/RewardType.h"
#include "game/content/StringData.h"

#include <optional>

namespace game {

using namespace engine;

struct AddonContentData;
struct PerkContentData;

struct RewardedItem {
    RewardType type = RewardType::Item;
    int rewardId = 0;  // the item's id or that of the content row
    int amount = 0;

    const PerkContentData* GetPerk() const;    // none when it is something else
    const AddonContentData* GetAddon() const;  // the same
    bool IsCrate() const;                      // it waits in the shop
    StringData GetName() const;
    std::string GetText() const;  // in a line of text: an item's amount and icon, the name of all else
    std::string GetGain() const;  // the same as something that is added: "+5" and the icon
    Quality GetQuality() const;   // Quality::All for an item
    int GetTypeInt() const;       // of perk or addon, else the item
    int GetLevelInt() const;      // of a perk, an addon's quality, else the item

    // An entry of the backend's rewards, such as "item_3": "500". None when it is something else.
    static std::optional<RewardedItem> Create(const std::string& key, const std::string& value);
};

using RewardTexts = Dictionary<std::string, std::string>;  // "item_3": "500"
std::vector<RewardedItem> GetRewardsFromDict(const RewardTexts& pairs);

}
