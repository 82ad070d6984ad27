// Packs that the menu offers by itself. There is no store to sell them yet, so none is ever due.
#pragma once

#include "game/ui/Popup.h"

namespace game {

struct SpecialOfferController {
    static bool IsActive() { return false; }
    static Ref<Popup> ShowOffer() { return nullptr; }  // none when nothing is due
};

}
