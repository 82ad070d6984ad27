// One of the small goals that renew every day.
#pragma once

#include "game/content/TSVData.h"

namespace game {

struct DailyMissionData {
    // What the game counts, by id. Saved states hold these numbers.
    enum Deed { AllOthers = 1, Kill, HeadShot, DailyHunt, Extermination, FreeCrate };

    int id = 0, order = 0;
    int descriptionID = 0;  // text "dailyMissionDescription_…"
    int targetQuantity = 0;
    int rewardId = 0;
    std::vector<int> rewardsAmount;  // for the player's latest tier 1 to 5

    void LoadData(const TSVRow& row) {
        row.Read({{"ID", id},
                  {"order", order},
                  {"Name_Text_ID", descriptionID},
                  {"QUANTITY", targetQuantity},
                  {"Reward_id", rewardId},
                  {"RewardQuantity", rewardsAmount}});
    }
};
ENUM_NAMES(DailyMissionData::Deed, AllOthers, Kill, HeadShot, DailyHunt, Extermination, FreeCrate)

}
