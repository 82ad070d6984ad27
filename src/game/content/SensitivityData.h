// Between what bounds the aim's speed can be set on a screen of this size.
#pragma once

#include "game/content/TSVData.h"

namespace game {

struct SensitivityData {
    float diagonal = 0;  // inches
    int minSensitivity = 0, maxSensitivity = 0;

    void LoadData(const TSVRow& row) {
        row.Read({{"diagonal", diagonal}, {"MinSensitivity", minSensitivity}, {"MaxSensitivity", maxSensitivity}});
    }
};

}
