#include "game/modes/RankedScores.h"

#include "engine/core/Saved.h"
#include "engine/core/Settings.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/backend/PlayFabConnection.h"
#include "game/economy/RewardedItem.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/modes/ExterminationLeaderboard.h"
#include "game/modes/SurvivalLeaderboard.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"

namespace game {

namespace {

std::string Key(const std::string& board) { return "ScoreToSend_" + board; }
std::string PrizeKey(const std::string& board) {  // of this account
    return "PrizeAsked_" + board + "_" + global<PlayFabAuthentication>().playFabId;
}

std::vector<std::string> Boards() {
    std::vector<std::string> boards{ExterminationLeaderboard::EXTERMINATION_LEADERBOARD};
    for (int tier = 1; tier <= Constants::TIERS_COUNT; ++tier)
        boards.push_back(SurvivalLeaderboard::GetLeaderBoardName(tier));
    return boards;
}

// Of the present day or week: after its end there is nothing left to tell.
int GetScore(const std::string& board) {
    if (board == ExterminationLeaderboard::EXTERMINATION_LEADERBOARD)
        return PlayerData::GetItem(Constants::EXTERMINATION_TOKEN_ID);
    for (int tier = 1; tier <= Constants::TIERS_COUNT; ++tier)
        if (board == SurvivalLeaderboard::GetLeaderBoardName(tier)) return PlayerData::GetSurvivalPoints(tier - 1);
    return 0;
}

Sequence Submit(Answer<Outcome> answer, std::string board) {
    Outcome outcome;
    if (!PlayFabConnection::IsLogged()) outcome = co_await PlayFabConnection::Login();
    if (const int score = GetScore(board); outcome.IsGood() && score > 0)
        outcome = co_await PlayFabConnection::SubmitScore(board, score);
    if (outcome.IsGood()) global<Settings>().Remove(Key(board));
    answer.Give(outcome);
}

// What was asked for, and the note of it, change in one save.
void Credit(const std::string& board) {
    auto& settings = global<Settings>();
    const std::string key = PrizeKey(board);
    if (!settings.Has(key)) return;
    PlayerPrize prize;
    Restore(prize, settings.GetText(key));
    settings.Remove(key);
    for (const auto& [item, amount] : prize.prizes)
        RewardedItem{RewardType::Item, PlayFabConnection::ParseReward(item), amount}.ClaimReward();
    PlayerPrefsController::QuickSavePrefs();
}

Sequence Claim(Answer<Outcome> answer, std::string board) {
    if (const PlayerPrize* prize = PlayFabConnection::GetLeaderboardPlayerPrize(board)) {
        global<Settings>().SetText(PrizeKey(board), Save(*prize));
        global<Settings>().Finish();  // before the server marks it as given out
    }
    Outcome outcome = co_await PlayFabConnection::ClaimReward(board);
    const bool wasAsked = global<Settings>().Has(PrizeKey(board));
    if (outcome.error == ErrorType::NoRewardToCollect && wasAsked) outcome = {};  // given out before
    if (outcome.IsGood()) Credit(board);
    answer.Give(outcome);
}

}

void RankedScores::Changed(const std::string& board) { global<Settings>().SetInt(Key(board), 1); }

Answer<Outcome> RankedScores::Send(const std::string& board) { return CoroutineManager::Begin(&Submit, board); }

void RankedScores::SendWaiting() {
    if (!PlayFabConnection::IsLogged()) return;
    for (const std::string& board : Boards())
        if (global<Settings>().Has(Key(board))) Send(board);
}

Answer<Outcome> RankedScores::ClaimPrize(const std::string& board) { return CoroutineManager::Begin(&Claim, board); }

void RankedScores::TakeUnheardPrizes() {
    for (const std::string& board : Boards())
        if (!PlayFabConnection::GetLeaderboardPlayerPrize(board)) Credit(board);
}

}
