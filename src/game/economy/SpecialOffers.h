// A pack of the store that is offered for some hours. One at a time: when none runs, the next of four kinds that has
// something for this player follows. Without a store there is none.
#pragma once

#include "engine/core/Event.h"
#include "game/player/SpecialOfferPrefs.h"

namespace game {

using namespace engine;

struct SpecialOffer;

struct SpecialOffers {
    static const SpecialOffer* GetCurrentOffer();  // none when none runs
    static bool IsOfferActive();
    static int GetSecondsLeft();
    static bool BeginNewOffer();  // false: there is nothing for this player
    static void RunTimer();       // after a start: ends the offer in time, also one of another saved state

    // The next kind that has something for this player follows the given one. None when no kind has.
    static const SpecialOffer* GetNewOffer(SpecialOfferPrefs::OfferType& kind);
    static void OfferBought(const SpecialOffer& offer, bool isNew);  // what is used up is given once

    struct Events {
        Event<int> rifleBought;  // its id; before the player has it
    };
};

}
