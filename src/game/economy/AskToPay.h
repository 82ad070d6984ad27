// Asks before something is bought. The price in the popup is always today's, and the popup goes when there is nothing
// left to buy. Who can't pay sees at once what is missing.
//
//     AskToPay(deal, {.header = "buy_confirmation", .what = gun.GetGunName(), .picture = picture,
//                     .onBought = {this, &Armory::Refresh}});
#pragma once

#include "engine/canvas/Graphics.h"
#include "engine/core/NamedValues.h"
#include "game/economy/Deal.h"
#include "game/ui/Popup.h"

#include <functional>

namespace game {

struct PurchaseTexts {
    std::string header = {};  // its id; without one the popup tells only `what`, no price
    StringData what;
    Resource<Sprite> picture = {};  // else the sign of what is paid with
    Colour headerColour = NamedColour("text");
    StringData note = {};                   // under the price, such as when it comes
    std::function<int()> secondsLeft = {};  // in place of the note: until it comes by itself
    std::string button = "button_ok";
    Callback<> onBought = {};
    StringData notEnough = {};  // heads the popup for who can't pay
};

// None when nothing is asked.
Ref<Popup> AskToPay(const Deal& deal, const PurchaseTexts& texts);

// For a popup that has just opened, and whose first focus pays. A key that is pressed twice must not: for a moment it
// presses nothing.
Sequence OfferToKeys(Ref<Popup> popup);

}
