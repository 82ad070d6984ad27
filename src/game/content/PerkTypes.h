// Types 1 to 5 always help while they are slotted, 6 to 12 by chance.
#pragma once

#include "engine/core/Type.h"

namespace game {

enum class PerkTypes {
    None = 0,
    RankedPerk = 1,
    TokenPerk = 2,
    GoldDigger = 3,
    WakeUp = 4,
    TimeWarp = 5,
    FastHands = 6,
    FreezingShot = 7,
    Headhunter = 8,
    MultiShot = 9,
    ToughSkin = 10,
    Hemorrage = 11,
    BullsEye = 12
};
ENUM_NAMES(PerkTypes, None, RankedPerk, TokenPerk, GoldDigger, WakeUp, TimeWarp, FastHands, FreezingShot, Headhunter,
           MultiShot, ToughSkin, Hemorrage, BullsEye)

}
