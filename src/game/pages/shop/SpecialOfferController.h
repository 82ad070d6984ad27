// When the menu shows the special offer that runs.
#pragma once

#include "game/ui/Popup.h"

namespace game {

struct SpecialOfferController {
    static Ref<Popup> ShowOffer();         // the menu's own, once in a run; none when nothing is due
    static Ref<Popup> ShowCurrentOffer();  // whenever the player asks
};

}
