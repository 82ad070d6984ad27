/*
 * Runs the daily survival boards, one for each map. Points and tries lie in the player's prefs,
 * while prizes are looked up by board name. ResetLeaderboard clears points and boards, then calls
 * ResetTries, which also stores the next reset date.
 */
#include "game/player/SurvivalLeaderboard.h"

#include "game/backend/PlayfabPrizeLeaderboard.h"
#include "game/backend/ServerTime.h"
#include "game/foundation/Constants.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

std::string SurvivalLeaderboard::GetLeaderBoardName(int tier) { return "survival_tier" + std::to_string(tier) + "_1d"; }

bool SurvivalLeaderboard::IsRewardToClaim() {
    for (int tier = 1; tier <= Constants::TIERS_COUNT; ++tier)
        if (PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(GetLeaderBoardName(tier))) return true;
    return false;
}

void SurvivalLeaderboard::ResetLeaderboard() {
    for (int tier = 1; tier <= Constants::TIERS_COUNT; ++tier) {
        // Boards count from 1 but points from 0, so map 1 has its points at index 0.
        SetSurvivalPoints(tier - 1, 0);
        PlayfabPrizeLeaderboard::ResetLeaderboard(GetLeaderBoardName(tier));
    }
    ResetTries();
}

void SurvivalLeaderboard::ResetTries() {
    for (TierProgress& tier : PlayerData::Prefs().tierProgress) tier.survivalTimesPlayed = 0;
    PlayerData::Prefs().survivalResetTime = GetResetDate(1);
}

// An index out of range throws here, whereas GetSurvivalPoints answers it with 0.
void SurvivalLeaderboard::SetSurvivalPoints(int index, int amount) {
    PlayerData::Prefs().survivalTierPoints.at(std::size_t(index)) = amount;
}
int SurvivalLeaderboard::GetSurvivalPoints(int index) {
    const auto& points = PlayerData::Prefs().survivalTierPoints;
    return index >= 0 && index < int(points.size()) ? points[std::size_t(index)] : 0;
}

double SurvivalLeaderboard::GetSecondsLeft() { return GetResetDate(1) - ServerTime(); }

// One try played gives "2/3"; more than three played still give "0/3", never a negative number.
std::string SurvivalLeaderboard::GetTriesLeft(const TierProgress& tier) {
    return std::to_string(std::max(0, triesPerDay - tier.survivalTimesPlayed)) + "/" + std::to_string(triesPerDay);
}

}
