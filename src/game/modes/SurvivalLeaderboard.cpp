/*
 * Names the daily survival board of each tier, looks for prizes on those boards, and resets them
 * together with the player's points. The text of tries left comes from the tier's progress alone.
 */
#include "game/modes/SurvivalLeaderboard.h"

#include "game/backend/PlayFabConnection.h"
#include "game/foundation/Constants.h"
#include "game/player/PlayerData.h"
#include "game/player/TierProgress.h"

namespace game {

std::string SurvivalLeaderboard::GetLeaderBoardName(int tier) { return "survival_tier" + std::to_string(tier) + "_1d"; }

bool SurvivalLeaderboard::IsRewardToClaim() {
    for (int tier = 1; tier <= Constants::TIERS_COUNT; ++tier)
        if (PlayFabConnection::GetLeaderboardPlayerPrize(GetLeaderBoardName(tier))) return true;
    return false;
}

void SurvivalLeaderboard::ResetLeaderboard() {
    for (int tier = 1; tier <= Constants::TIERS_COUNT; ++tier) {
        // Points are stored from index 0 while tiers count from 1, so tier 1 clears index 0.
        PlayerData::SetSurvivalPoints(tier - 1, 0);
        PlayFabConnection::ResetLeaderboard(GetLeaderBoardName(tier));
    }
    PlayerData::ResetSurvival();
}

double SurvivalLeaderboard::GetSecondsLeft() {
    return PlayFabConnection::GetResetDate(1) - PlayFabConnection::ServerTime();
}

std::string SurvivalLeaderboard::GetTriesLeft(const TierProgress& tier) {
    // Held at 0 when more was played than the limit: with 3 a day and 4 played it reads "0/3".
    return std::to_string(std::max(0, triesPerDay - tier.survivalTimesPlayed)) + "/" + std::to_string(triesPerDay);
}

}
