// What one opening of a lootbox gives this player.
#pragma once

#include "game/content/RewardedItem.h"

namespace game {

struct Freebox;
struct LootboxData;

std::vector<RewardedItem> DrawRewards(const LootboxData& box);

// Adds what a video gives beside the box; randomedBP: the sniper blueprints that the box itself gave.
void DrawForVideo(const Freebox& box, std::vector<RewardedItem>& videoRewards, int randomedBP);

}
