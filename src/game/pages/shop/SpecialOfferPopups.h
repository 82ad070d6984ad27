// The popups of special offers: a rifle, currencies, or things.
#pragma once

#include "game/ui/Popup.h"

namespace game {

struct SpecialOffer;

Ref<Popup> OpenOfferPopup(const SpecialOffer& offer, int secondsLeft);

}
