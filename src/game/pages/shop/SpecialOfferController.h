// A pack of the store that is offered for some hours. One at a time: when none runs, the next of four kinds that has
// something for this player follows. Without a store there is none.
#pragma once

#include "game/player/SpecialOfferPrefs.h"
#include "game/ui/Popup.h"

namespace game {

struct SpecialOffer;

struct SpecialOfferController {
    static void Init();                    // from now on the menu opens with a rifle that was bought
    static Ref<Popup> ShowOffer();         // the menu's own, once in a run; none when nothing is due
    static Ref<Popup> ShowCurrentOffer();  // whenever the player asks
    static bool IsOfferActive();
    static const SpecialOffer* GetCurrentOffer();  // none when none runs
    static int GetSecondsLeft();
};

}
