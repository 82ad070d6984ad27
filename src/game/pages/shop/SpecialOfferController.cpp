/*
 * Decides when the offer popup opens without being asked for. A running offer is shown once in a
 * run through ShowCurrentOffer, which also counts the opening in the saved state; with none
 * running, a new one is begun and shown at once, uncounted.
 */
#include "game/pages/shop/SpecialOfferController.h"

#include "game/economy/ShopController.h"
#include "game/economy/SpecialOffers.h"
#include "game/pages/shop/SpecialOfferPopups.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

struct Shown {
    bool popupShown = false;  // in this run
};

}

Ref<Popup> SpecialOfferController::ShowOffer() {
    if (!global<Lesson>().isOver || !ShopController::IsOpen()) return nullptr;
    bool& wasShown = global<Shown>().popupShown;
    // std::exchange sets the flag and yields its old value, so only the first call gets past it.
    if (SpecialOffers::IsOfferActive()) return std::exchange(wasShown, true) ? nullptr : ShowCurrentOffer();
    if (!SpecialOffers::BeginNewOffer()) return nullptr;
    wasShown = true;
    return OpenOfferPopup(*SpecialOffers::GetCurrentOffer(), SpecialOffers::GetSecondsLeft());
}

Ref<Popup> SpecialOfferController::ShowCurrentOffer() {
    const SpecialOffer* offer = SpecialOffers::GetCurrentOffer();
    if (!offer) return nullptr;
    ++PlayerData::Prefs().specialOfferOpenCount;
    return OpenOfferPopup(*offer, SpecialOffers::GetSecondsLeft());
}

}
