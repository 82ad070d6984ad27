// What an addon changes. Kinds 7 to 9 stand only in old saved states.
#pragma once

#include "engine/core/Type.h"

namespace game {

enum class AddonType {
    DamageMod = 1,
    StabilityMod = 2,
    MaxZoomMod = 3,
    ReloadMod = 4,
    MagazineMod = 5,
    LifeDetectionMod = 6,
    SurvivalRankedPointsMod = 7,
    ExterminationBadgesMod = 8,
    EarnGoldMod = 9
};
ENUM_NAMES(AddonType, DamageMod, StabilityMod, MaxZoomMod, ReloadMod, MagazineMod, LifeDetectionMod,
           SurvivalRankedPointsMod, ExterminationBadgesMod, EarnGoldMod)

}
