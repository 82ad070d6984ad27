// Has the backend look at a purchase before it counts.
#pragma once

#include "game/backend/ErrorType.h"

namespace game {

using namespace engine;

struct PlayFabPurchase {
    // Only one store's receipts can be looked at; on other platforms none is asked for and the purchase stands.
    static Answer<Outcome> ProcessPurchase(const std::string& productId, const std::string& receipt);
};

}
