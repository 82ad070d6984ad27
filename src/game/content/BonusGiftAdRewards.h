// A step of the gift for watching videos. So far the table has its number only, and nobody gives the gift.
#pragma once

#include "game/content/TSVData.h"

namespace game {

struct BonusGiftAdRewards {
    int id = 0;
    int rewardWait = 0, rewardId = 0, rewardAmount = 0;  // before it; what it gives
    void LoadData(const TSVRow& row) { row.Read("id", id); }

    // 0 when there is no such step.
    static int GetRewardWait(int id);
    static int GetRewardId(int id);
    static int GetRewardAmount(int id);
};

}
