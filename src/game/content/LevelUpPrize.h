// What a player level takes and gives.
#pragma once

#include "game/content/RewardedItem.h"
#include "game/content/TSVData.h"

namespace game {

struct LevelUpPrize {
    int id = 0;           // the level
    int xpNeeded = 0;     // to leave it
    int sumXpNeeded = 0;  // of all levels before it
    RewardedItem normalReward;
    std::vector<int> adRewardsId;  // rows of levelUpAds
    bool energyRefill = false;

    void LoadData(const TSVRow& row) {
        row.Read({{"id_level", id},
                  {"exp_needed", xpNeeded},
                  {"id_reward", normalReward.rewardId},
                  {"reward_amount", normalReward.amount},
                  {"id_reward_ad", adRewardsId},
                  {"energy_refil", energyRefill}});
    }
};

}
