// A slot for a perk card. Slot 0 of the player has the row 1.
#pragma once

#include "game/content/TSVData.h"

namespace game {

struct PerkSlotsContentData {
    int id = 0;
    int equipmentRatingRequired = 0;

    void LoadData(const TSVRow& row) { row.Read({{"id", id}, {"er_required", equipmentRatingRequired}}); }
};

}
