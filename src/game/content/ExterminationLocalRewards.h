// A badge level of the extermination week and its rewards.
#pragma once

#include "game/content/TSVData.h"

namespace game {

struct ExterminationLocalRewards {
    int id = 0;                     // from 1
    int totalBadgeRequirement = 0;  // from the start of the week to the end of this level
    int badgeRequirement = 0;       // of this level alone
    int reward1Id = 0, reward1Amount = 0;
    int reward2Id = 0, reward2Amount = 0;
    int reward3Id = 0, reward3Amount = 0;

    void LoadData(const TSVRow& row) {
        row.Read({{"id", id},
                  {"badge_requirement", totalBadgeRequirement},
                  {"reward1_id", reward1Id},
                  {"reward1_amount", reward1Amount},
                  {"reward2_id", reward2Id},
                  {"reward2_amount", reward2Amount},
                  {"reward3_id", reward3Id},
                  {"reward3_amount", reward3Amount}});
    }
};

}
