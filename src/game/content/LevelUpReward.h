// A reward of the level-up popup: an amount of an item, or a sniper rifle.
#pragma once

#include "game/content/RewardedItem.h"
#include "game/content/TSVData.h"

namespace game {

struct LevelUpReward {
    int id = 0;
    float chance = 0;  // of 1, in the spin after a video
    RewardedItem item;
    int weaponId = 0;  // a sniper rifle; 0: the item

    void LoadData(const TSVRow& row) {
        row.Read({{"id", id},
                  {"chance_reward", chance},
                  {"reward_id", item.rewardId},
                  {"reward_amount", item.amount},
                  {"weapon_id", weaponId}});
    }

    StringData GetRewardAmountText() const;
    static const LevelUpReward* Draw(const std::vector<int>& ids);  // none when there are no such rows
};

}
