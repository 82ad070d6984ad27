// Something to give to the player: an amount of an item, a perk card or an addon.
#pragma once

#include "game/economy/RewardType.h"

namespace game {

struct RewardedItem {
    RewardType type = RewardType::Item;
    int rewardId = 0;  // the item's id or that of the content row; -1: drawn later
    int amount = 0;
    int minAmount = 0, maxAmount = 0;  // what a draw may give
};

}
