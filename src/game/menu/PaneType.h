// The full-screen pages of the menu. The numbers are kept in notifications.
#pragma once

#include "engine/core/Type.h"

namespace game {

enum class PaneType {
    None = 0,
    Main = 1,
    WeaponUpgrades = 4,
    Shop = 5,
    Stage = 6,
    SurvivalStage = 7,
    ExterminationStage = 8,
    Character = 9,
    PvPArena = 10
};
ENUM_NAMES(PaneType, None, Main, WeaponUpgrades, Shop, Stage, SurvivalStage, ExterminationStage, Character, PvPArena)

}
