// The special offer that runs, or ran last: it decides which kind comes next.
#pragma once

#include "engine/core/Type.h"

namespace game {

struct SpecialOfferPrefs {
    enum class OfferType { GunPremium, Gun, Currency, Items };

    int currentOfferId = -1;
    OfferType currentOfferType = OfferType::Items;
    std::string currentOfferTimeStr;  // when it ends or ended, a date's text
    int lastTier = 1;                 // the player's when the round began
    DESCRIBED(SpecialOfferPrefs)
};

}
