// A level of permanent perks.
#pragma once

#include "game/content/TSVData.h"

namespace game {

struct PerkLevelsContentData {
    int id = 0;           // the level
    int levelUpXP = 0;    // to leave it; -1 on the last one
    int mergeXP = 0;      // that a card of this level gives to another
    int prevLevelXp = 0;  // levelUpXP of the level before

    void LoadData(const TSVRow& row) {
        row.Read({{"level_id", id}, {"required_xp", levelUpXP}, {"merge_xp", mergeXP}});
    }
    static const PerkLevelsContentData* Get(int id);  // none when there is no such
    static int GetMaxLevel();
};

}
