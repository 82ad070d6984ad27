// A bounty: a counter with levels of rising targets, each with a reward.
#pragma once

#include "game/content/TSVData.h"

#include <algorithm>

namespace game {

struct AchievementData {
    std::string key;
    int order = 0;
    int nameID = 0;
    std::string descriptionID;  // text "achievDesc_…"
    int rewardID = 0;
    std::vector<int> quantities;        // what each level asks for
    std::vector<int> rewardQuantities;  // what it gives
    bool isActive = true;

    void LoadData(const TSVRow& row) {
        row.Read({{"id", key},
                  {"order", order},
                  {"name_id", nameID},
                  {"description_no", descriptionID},
                  {"reward_id", rewardID},
                  {"quantity", quantities},
                  {"reward_quantity", rewardQuantities},
                  {"active", isActive}});
    }

    int GetMaxLevel() const { return int(quantities.size()); }
    int GetRequiredAmount(int level) const { return level < 0 ? 0 : OfLevel(quantities, level); }
    int GetReward(int level) const { return OfLevel(rewardQuantities, level); }

private:
    static int OfLevel(const std::vector<int>& list, int level) {  // beyond the last level: that of the last
        return list.empty() ? 0 : list[std::clamp(level, 0, int(list.size()) - 1)];
    }
};

}
