// Something that the player can buy. The same object shows the price, greys the button, asks and charges, so that the
// price is always today's and nothing is sold twice:
//
//     const Deal deal = WeaponDeals::SkipPart(type, gunID, part);
//     if (const auto price = deal.Ask()) button->SetButtonText(price->Text());
//     deal.Do();
#pragma once

#include "engine/core/Date.h"

#include <functional>
#include <limits>
#include <optional>
#include <string>

namespace game {

using namespace engine;

struct Delivery;

struct Price {
    int itemID = 0;
    int amount = 0;
    bool saysFree = false;  // in place of 0

    bool IsCovered() const;          // the player owns enough
    std::string Number() const;      // without the item's icon
    std::string Text() const;        // the item's icon behind it
    std::string ShortText() const;   // in plain digits
    std::string TellSource() const;  // where tags come from, to who is short of them
};

// Diamonds for skipping a wait; it falls while the wait goes on. A highest price of 0 makes it free.
int GetSkipCost(int secondsLeft, int maxCost = std::numeric_limits<int>::max());
// The same for a delivery; none when nothing is on its way. What is due costs nothing: it comes by itself.
std::optional<Price> GetSkipPrice(const Delivery& delivery, int maxCost = std::numeric_limits<int>::max());

class Deal {
public:
    // What it costs now; none when there is nothing to buy (any more). `give` runs once it is paid.
    Deal(std::function<std::optional<Price>()> ask, std::function<void()> give)
        : ask(std::move(ask)), give(std::move(give)) {}

    std::optional<Price> Ask() const { return ask(); }
    bool CanBePaid() const;
    bool Do() const;  // asks again, charges, gives, and saves at once. False: nothing was bought, nothing spent

private:
    std::function<std::optional<Price>()> ask;
    std::function<void()> give;
};

}
