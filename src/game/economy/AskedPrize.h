// A prize that a server gives out once. It is noted before the server is asked, with an id by which the server knows a
// repeated request: when the answer is lost, the game asks again and the player gets the prize all the same.
//
//     const std::string id = AskedPrize::Note(name, prize);
//     if (id.empty()) co_return answer.Give({ErrorType::NotSaved});  // the disk is full: later
//     const Outcome outcome = AskedPrize::Settle(name, co_await ...);
#pragma once

#include "game/backend/ErrorType.h"
#include "game/content/RewardedItem.h"

namespace game {

struct AskedPrize {
    // An earlier note stays. Gives the id; empty when the note can't be saved: then the server must not be asked.
    static std::string Note(const std::string& name, const RewardTexts& prize);
    static bool IsNoted(const std::string& name);  // the server was asked, and its answer is lost
    // Gives the player the prize when the outcome is good: the one that the server names, else the noted one.
    static Outcome Settle(const std::string& name, Outcome answer, const RewardTexts& given = {});
    static std::string NewId();
};

}
