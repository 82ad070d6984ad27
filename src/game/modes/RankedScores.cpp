/*
 * Keeps track of which boards have a score to send, sends those scores, and claims prizes in a way
 * that can be repeated. Changed sets a mark in the settings, and Submit removes it after a good
 * outcome, so SendWaiting can find what is left. A claim is noted through AskedPrize before the
 * server is asked, and AskAgain repeats the claims that are still noted. A login event loads the
 * boards and rewards first and then calls AskAgain.
 */
#include "game/modes/RankedScores.h"

#include "engine/core/Settings.h"
#include "game/backend/PlayfabPrizeLeaderboard.h"
#include "game/economy/AskedPrize.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/Global.h"
#include "game/player/ExterminationLeaderboard.h"
#include "game/player/PlayerItems.h"
#include "game/player/SurvivalLeaderboard.h"
#include "game/services/PlayFabConnection.h"

namespace game {

namespace {

// Changed, Submit and SendWaiting must all use this key, or a mark would never be found or
// removed.
std::string Key(const std::string& board) { return "ScoreToSend_" + board; }

std::vector<std::string> Boards() {
    std::vector<std::string> boards{ExterminationLeaderboard::EXTERMINATION_LEADERBOARD};
    for (int tier = 1; tier <= Constants::TIERS_COUNT; ++tier)
        boards.push_back(SurvivalLeaderboard::GetLeaderBoardName(tier));
    return boards;
}

// The score of the present day or week. Once that is over, it is 0 and not sent.
int GetScore(const std::string& board) {
    if (board == ExterminationLeaderboard::EXTERMINATION_LEADERBOARD)
        return PlayerItems::Get(Constants::EXTERMINATION_TOKEN_ID);
    // Board names count tiers from 1, but points are stored from 0: the board of tier 1 reads
    // index 0. A board that is not known gives 0.
    for (int tier = 1; tier <= Constants::TIERS_COUNT; ++tier)
        if (board == SurvivalLeaderboard::GetLeaderBoardName(tier))
            return SurvivalLeaderboard::GetSurvivalPoints(tier - 1);
    return 0;
}

Sequence Submit(Answer<Outcome> answer, std::string board) {
    Outcome outcome;
    if (!PlayFabConnection::IsLogged()) outcome = co_await PlayFabConnection::Login();
    // The score is read here and not when Send is called, so a login in between does not make it
    // stale. A failed login skips the sending.
    if (const int score = GetScore(board); outcome.IsGood() && score > 0)
        outcome = co_await PlayfabPrizeLeaderboard::SubmitScore(board, score);
    // After a failure the mark stays, and SendWaiting tries the board again.
    if (outcome.IsGood()) global<Settings>().Remove(Key(board));
    answer.Give(outcome);
}

Sequence Claim(Answer<Outcome> answer, std::string board) {
    RewardTexts rewards;
    if (const PlayerPrize* prize = PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(board))
        for (const auto& [item, amount] : prize->prizes)
            rewards["item_" + std::to_string(PlayfabPrizeLeaderboard::ParseReward(item))] = std::to_string(amount);
    // Empty rewards are an error only when no earlier claim is noted. With a note the claim goes
    // on, since the prize may be gone from the loaded data while its answer is still owed.
    if (rewards.IsEmpty() && !AskedPrize::IsNoted(board)) co_return answer.Give({ErrorType::NoRewardToCollect});
    // The note must come before the request: if the answer is lost, the board is still noted and
    // AskAgain can take it up. Without an id nothing is asked of the server.
    const std::string id = AskedPrize::Note(board, rewards);
    if (id.empty()) co_return answer.Give({ErrorType::NotSaved});
    answer.Give(AskedPrize::Settle(board, co_await PlayfabPrizeLeaderboard::ClaimReward(board, id)));
}

Sequence LoadBoards() {
    if (!(co_await PlayfabPrizeLeaderboard::GetPrizeLeaderboardData()).IsGood()) co_return;
    // Old claims are repeated only once both the boards and the rewards have loaded.
    if ((co_await PlayfabPrizeLeaderboard::LoadRewards()).IsGood()) RankedScores::AskAgain();
}

}

void RankedScores::Init() {
    global<PlayFabConnection::Events>().arrived.Add(nullptr, [] { CoroutineManager::LaunchCoroutine(LoadBoards()); });
    global<PlayFabConnection::Events>().cameBack.Add(&SendWaiting);
}

void RankedScores::Changed(const std::string& board) { global<Settings>().SetInt(Key(board), 1); }

Answer<Outcome> RankedScores::Send(const std::string& board) { return CoroutineManager::Begin(&Submit, board); }

void RankedScores::SendWaiting() {
    const bool knowsDay = global<Global>().dataLoaded;  // before, yesterday's scores stand there as today's
    if (!knowsDay || !PlayFabConnection::IsLogged()) return;
    // Each marked board is sent on its own, so the failure of one leaves the others alone.
    for (const std::string& board : Boards())
        if (global<Settings>().Has(Key(board))) Send(board);
}

Answer<Outcome> RankedScores::ClaimPrize(const std::string& board) { return CoroutineManager::Begin(&Claim, board); }

void RankedScores::AskAgain() {
    for (const std::string& board : Boards())
        if (AskedPrize::IsNoted(board)) ClaimPrize(board);
}

}
