// How prizes of a board are written: the places that win them, and what they are.
#pragma once

#include "game/backend/PlayfabPrizeLeaderboard.h"

namespace game {

enum class Digits { InThrees, Plain };  // 10 000 or 10000

std::string WritePlaces(const PrizeData& band);  // "1", "2-10", "11+"
// Each with its sign; of a single crate the sign alone.
std::string WritePrizes(const PrizeAmounts& prizes, Digits digits = Digits::InThrees);
// Of the first `shown` ones; the first `counted` with their amounts, the others as signs alone.
std::string WriteRowPrizes(const PrizeAmounts& prizes, int counted, int shown);
bool IsOwnBand(const std::string& board, const PrizeData& band);  // the player stands there now
// Cup, Places and Prizes of a kit/BandRow or kit/PrizeCard. The first three have colours of their own.
void ShowBand(const Object& shown, const PrizeData& band, int order);

}
