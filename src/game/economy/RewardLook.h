// Shows rewards: as a tile in a row, and as the large card that is turned.
#pragma once

#include "game/economy/ClaimReward.h"
#include "game/ui/GenericListItem.h"

namespace game {

std::string PictureOf(const RewardedItem& reward);                      // a sprite's name
void ShowTile(GenericListItem& tile, const RewardedItem& reward);       // a kit/RewardTile
void ShowTile(GenericListItem& tile, const ClaimRewardedItem& reward);  // perks with their level, as far as it has come
// One after the other; amounts are white where they have no colour.
Sequence DealTiles(Ref<Object> row, std::vector<RewardedItem> rewards, std::vector<Colour> ofAmounts = {});
void ShowCard(GenericListItem& card, const ClaimRewardedItem& reward);  // a kit/RewardCard
// While a second card of a permanent perk is merged into the first, its bar fills once for each level that it reaches.
// After 1.5 fills it stands in the middle of the second. Tells the level that it shows.
int CountFills(const ClaimRewardedItem& reward);
int ShowGrowth(GenericListItem& card, const ClaimRewardedItem& reward, float fillsDone);

}
