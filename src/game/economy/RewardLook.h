// Shows rewards: as a tile in a row, and as the large card that is turned.
#pragma once

#include "game/economy/ClaimReward.h"
#include "game/ui/GenericListItem.h"

namespace game {

std::string PictureOf(const RewardedItem& reward);                      // a sprite's name
void ShowTile(GenericListItem& tile, const RewardedItem& reward);       // a kit/RewardTile
void ShowTile(GenericListItem& tile, const ClaimRewardedItem& reward);  // perks with their level, as far as it has come
Sequence DealTiles(Ref<Object> row, std::vector<RewardedItem> rewards);  // one after the other
void ShowCard(GenericListItem& card, const ClaimRewardedItem& reward);   // a kit/RewardCard
// How far a permanent perk has come while a second card of its kind is merged into it: from 0 to 1.
void ShowGrowth(GenericListItem& card, const ClaimRewardedItem& reward, float part);

}
