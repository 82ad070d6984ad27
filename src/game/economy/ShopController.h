// Purchases for real money: the platform's store sells them, the backend checks the receipt, the player gets each once.
#pragma once

#include "engine/core/Event.h"

#include <string>

namespace game {

using namespace engine;

struct ShopController {
    static void Init();      // returns at once
    static void LateInit();  // when the network comes, once
    static bool IsReady();   // the store has answered
    static bool IsOpen();    // the store sells: rows, packs and offers for money are shown

    static void Purchase(const std::string& id);                             // of the catalogue, such as "gold3"
    static std::string GetItemPrice(const std::string& id, float expected);  // dollars, until the store tells its price

    struct Events {
        Event<> onChanged;                     // the store has opened or closed
        Event<std::string> PurchaseCompleted;  // the id of a product that the player has just received
    };
};

}
