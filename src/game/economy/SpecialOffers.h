// Which pack is offered to this player, and what he has once he has paid for it.
#pragma once

#include "engine/core/Event.h"
#include "game/player/SpecialOfferPrefs.h"

namespace game {

using namespace engine;

struct SpecialOffer;

struct SpecialOffers {
    // The next kind that has something for this player follows the given one. None when no kind has.
    static const SpecialOffer* GetNewOffer(SpecialOfferPrefs::OfferType& kind);
    static void OfferBought(const SpecialOffer& offer, bool isNew);  // what is used up is given once

    struct Events {
        Event<int, bool> rifleBought;  // its id, and whether it is new; before the player has it
    };
};

}
