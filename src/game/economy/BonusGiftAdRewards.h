// A step of the gift for watching videos. So far it has a number only.
#pragma once

#include "game/content/TSVData.h"

namespace game {

struct BonusGiftAdRewards {
    int id = 0;
    void LoadData(const TSVRow& row) { row.Read("id", id); }
};

}
