// How prizes of a board are written: the places that win them, and what they are.
#pragma once

#include "game/backend/PlayfabPrizeLeaderboard.h"

namespace game {

std::string WritePlaces(const PrizeData& band);       // "1", "2–10", "11+"
std::string WritePrizes(const PrizeAmounts& prizes);  // each with its sign; of a single crate the sign alone
bool IsOwnBand(const std::string& board, const PrizeData& band);  // the player stands there now
// Cup, Places and Prizes of a kit/BandRow or kit/PrizeCard. The first three have colours of their own.
void ShowBand(const Object& shown, const PrizeData& band, int order);

}
