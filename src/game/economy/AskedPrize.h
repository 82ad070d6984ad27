// A prize that a server gives out once. What is asked for is noted before, so who never hears the answer has it too:
//
//     AskedPrize::Note(name, prize);
//     const Outcome outcome = AskedPrize::Settle(name, co_await ...);
#pragma once

#include "game/backend/ErrorType.h"
#include "game/economy/RewardedItem.h"

namespace game {

struct AskedPrize {
    static void Note(const std::string& name, const RewardTexts& prize);
    static Outcome Settle(const std::string& name, Outcome answer);  // the player has it when the outcome is good
    static void Credit(const std::string& name);  // what is noted: once it is known that the server has given it out
};

}
