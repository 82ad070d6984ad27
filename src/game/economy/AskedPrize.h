// A prize that a server gives out once. What is asked for is noted before, with an id by which the server knows a
// repeat: who never hears the answer asks again, and has it too.
//
//     const std::string id = AskedPrize::Note(name, prize);
//     const Outcome outcome = AskedPrize::Settle(name, co_await ...);
#pragma once

#include "game/backend/ErrorType.h"
#include "game/economy/RewardedItem.h"

namespace game {

struct AskedPrize {
    static std::string Note(const std::string& name, const RewardTexts& prize);  // what is noted already stays
    static bool IsNoted(const std::string& name);                                // its answer was not heard
    // The player has it when the outcome is good: what the server says it is, else what was noted.
    static Outcome Settle(const std::string& name, Outcome answer, const RewardTexts& given = {});
    static std::string NewId();
};

}
