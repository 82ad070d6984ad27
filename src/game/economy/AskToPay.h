// Asks the player before something is bought. The popup shows today's price, and goes when there is nothing left to
// buy. A player who can't pay is shown at once what is missing.
//
//     AskToPay(deal, {.header = "buy_confirmation", .what = gun.GetGunName(), .picture = picture,
//                     .onBought = {this, &Armory::Refresh}});
#pragma once

#include "engine/canvas/Graphics.h"
#include "engine/core/NamedValues.h"
#include "game/economy/Deal.h"
#include "game/ui/Popup.h"

#include <functional>
#include <optional>

namespace game {

struct PurchaseTexts {
    std::string header = {};  // its id; without one the popup tells only `what`, no price
    StringData what;
    Resource<Sprite> picture = {};  // if empty, the sign of the currency
    Colour headerColour = NamedColour("text");
    std::optional<Colour> priceColour = {};  // else its currency's
    StringData note = {};                    // under the price, such as when it comes
    std::function<int()> secondsLeft = {};   // in place of the note: until it comes by itself
    std::string button = "button_ok";
    bool showsTopBar = false;  // beside the popup, with what the player has
    Callback<> onBought = {};
    Callback<> onCancelled = {};  // by its button, not by the cross or the back key
    StringData notEnough = {};    // heads the popup for who can't pay
};

// None when nothing is asked.
Ref<Popup> AskToPay(const Deal& deal, const PurchaseTexts& texts);

// For a popup that has just opened, and whose first focus pays: for a moment no key presses it, so that a double press
// buys nothing.
Sequence OfferToKeys(Ref<Popup> popup);

}
