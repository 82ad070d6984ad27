/*
 * Holds one row of modifiers for daily quests, kept by id in GameDataHolder::dailyQuestMod. Note
 * that lastMission is filled from the column "mission_id".
 */
#pragma once

#include "game/content/TSVData.h"

namespace game {

struct DailyQuestMod {
    int id = 0;
    int aditionalQuant1 = 0, aditionalQuant2 = 0;
    int lastMission = 0;
    int additionalRewardQuant = 0;

    void LoadData(const TSVRow& row) {
        row.Read({{"id", id},
                  {"additional_quant1", aditionalQuant1},
                  {"additional_quant2", aditionalQuant2},
                  {"mission_id", lastMission},
                  {"additional_reward_quant", additionalRewardQuant}});
    }
};

}
