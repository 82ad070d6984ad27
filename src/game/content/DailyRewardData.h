// A day of the rewards calendar.
#pragma once

#include "game/content/RewardedItem.h"
#include "game/content/TSVData.h"

namespace game {

struct DailyRewardData {
    int id = 0;     // the day, from 1
    int order = 0;  // 7, 14, 21 and 28 end a week
    bool loop = false;
    RewardedItem reward;

    void LoadData(const TSVRow& row) {
        row.Read({{"id", id},
                  {"order", order},
                  {"loop", loop},
                  {"reward_id1", reward.rewardId},
                  {"reward_quantity1", reward.amount}});
    }
};

}
