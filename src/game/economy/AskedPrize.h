// A prize that a server gives out once. What is asked for is noted before, with an id by which the server knows a
// repeat: who never hears the answer asks again, and has it too.
//
//     const std::string id = AskedPrize::Note(name, prize);
//     if (id.empty()) co_return answer.Give({ErrorType::NotSaved});  // the disk is full: later
//     const Outcome outcome = AskedPrize::Settle(name, co_await ...);
#pragma once

#include "game/backend/ErrorType.h"
#include "game/content/RewardedItem.h"

namespace game {

struct AskedPrize {
    // What is noted already stays. Empty when the disk doesn't take it: then the server must not be asked.
    static std::string Note(const std::string& name, const RewardTexts& prize);
    static bool IsNoted(const std::string& name);  // its answer was not heard
    // The player has it when the outcome is good: what the server says it is, else what was noted.
    static Outcome Settle(const std::string& name, Outcome answer, const RewardTexts& given = {});
    static std::string NewId();
};

}
