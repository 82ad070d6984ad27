/*
 * The groups of the shop's rows. ShopItemData treats Boosts, Energy and Crates specially; the
 * other groups share the common path.
 */
#pragma once

#include "engine/core/Type.h"

namespace game {

enum class ShopItemTypes {
    Boosts = 0,
    Gold = 1,
    Energy = 2,
    Diamonds = 3,
    ShopDiamondsDiscounted = 4,
    FreeResources = 5,
    SpecialOffer = 6,
    Crates = 7,
    PvPCurrency = 8
};
ENUM_NAMES(ShopItemTypes, Boosts, Gold, Energy, Diamonds, ShopDiamondsDiscounted, FreeResources, SpecialOffer, Crates,
           PvPCurrency)

}
