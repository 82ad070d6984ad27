/*
 * Loads prize boards, won prizes and player lists through server scripts and keeps the results for
 * each account, so that the plain getters can answer without waiting. Boards and prizes are loaded
 * through LoadOnce, which shares one answer among callers for a while; lists have an age of their
 * own. The boards must be loaded before the prizes, because LoadPrizes asks for the boards known
 * by then. Submitting a score or claiming a prize also corrects what is kept, so that later reads
 * and loads fit the server's reply.
 */
#include "game/backend/PlayfabPrizeLeaderboard.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/backend/ScriptDocument.h"
#include "game/backend/ServerTime.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "online/config/RemoteConfig.h"

#include <map>

namespace game {

namespace {

// One request as LoadOnce remembers it: its answer, pending or given, when it was begun, and the
// midnight that ends its day.
struct Load {
    std::optional<Answer<Outcome>> answer;
    double begin = 0;
    Date dayEnd;  // the next day may bring others
    // GetResetDate(1) is the coming midnight of the server's day. A load at 23:50 on the 5th keeps
    // 00:00 of the 6th; at 00:10 on the 6th the call gives 00:00 of the 7th, so the load counts as
    // old.
    bool IsOfToday() const { return dayEnd == GetResetDate(1); }
};

struct PrizeBoards {
    Dictionary<std::string, PrizeLeaderboardData> leaderboards = {};
    Dictionary<std::string, std::optional<PlayerPrize>> rewards = {};
    Date rewardsEnd = {};  // the next day may bring others
    Load lastBoards = {}, lastRewards = {};

    struct List {
        PlayersOutcome players;
        double loadedAt = 0;
    };
    Dictionary<std::string, List> lists = {};  // looked at lately
};

struct AllBoards {
    std::map<std::string, PrizeBoards> byAccount;  // who comes back to one soon isn't refused for asking anew
};

// The first use for an account makes an empty entry. Adding further accounts to the map leaves
// references to this one valid.
PrizeBoards& Boards() { return global<AllBoards>().byAccount[global<PlayFabAuthentication>().playFabId]; }

PrizeLeaderboardData* Find(const std::string& name) { return Boards().leaderboards.Find(name); }

Answer<ScriptOutcome> Ask(const char* script, Value parameters = Value::OfKind(Value::Named)) {
    const std::string group = global<online::RemoteConfig>().Get("ExterminationSurvivalLeaderboardsRewards");
    // The group is sent only when the remote configuration names one; otherwise the script gets
    // the parameters as they are.
    if (!group.empty()) parameters.Add("GroupId", group);
    return PlayFabHelper::ExecuteCloudScript(script, std::move(parameters), ScriptType::PlayfabPrizeLeaderboard);
}

Value Named(const char* name, const Value& value) {
    Value parameters = Value::OfKind(Value::Named);
    parameters.Add(name, value);
    return parameters;
}

// Who asks too often is refused, and would miss what he has won. So whoever asks again soon hears the last answer.
Answer<Outcome> LoadOnce(Load& last, Sequence (*load)(Answer<Outcome>)) {
    const double now = global<Clock>().realTime;
    // An answer that is still pending doesn't count as failed, so a second caller joins the
    // running request. A failed one may be repeated at once, without waiting out the interval.
    const bool hasFailed = last.answer && last.answer->IsGiven() && !last.answer->Get().IsGood();
    if (!last.answer || hasFailed || now - last.begin >= PlayFabHelper::minInterval || !last.IsOfToday()) {
        // The interval runs from the moment of asking, not from the reply.
        last = {{}, now, GetResetDate(1)};
        last.answer = CoroutineManager::Begin(load);
    }
    return *last.answer;
}

Sequence LoadBoards(Answer<Outcome> answer) {
    std::vector<PrizeLeaderboardData> all;
    const Outcome outcome = ReadDocument(co_await Ask("GetPrizeLeaderboardData"), all);
    if (outcome.IsGood()) {
        // The table is replaced only after a good reply, so a failed load leaves the older boards
        // in use. Pointers from GetPrizes and GetPlayerReward lead into this table and must not be
        // kept across a load.
        auto& boards = Boards().leaderboards;
        boards = {};
        for (const PrizeLeaderboardData& board : all) boards[board.name] = board;
    }
    answer.Give(outcome);
}

Sequence LoadPrizes(Answer<Outcome> answer) {
    Value names = Value::OfKind(Value::List);
    // Only boards that are already loaded are asked about; before the first load of boards this
    // list is empty.
    for (const auto& [name, board] : Boards().leaderboards) names.items.emplace_back(name);
    Dictionary<std::string, std::optional<PlayerPrize>> rewards;
    const Outcome outcome = ReadDocument(co_await Ask("GetPrizes", Named("LeaderboardNames", names)), rewards);
    if (outcome.IsGood()) {
        Boards().rewards = std::move(rewards);
        // HasRewardsOfToday holds from here to the server's next midnight. A failed load doesn't
        // move this date.
        Boards().rewardsEnd = GetResetDate(1);
    }
    answer.Give(outcome);
}

Sequence ListPlayers(Answer<PlayersOutcome> answer, std::string name) {
    PlayersOutcome outcome;
    // The document's players go straight into the outcome, while the status that ReadDocument
    // returns is assigned to the base part alone. Without the cast it would not leave the players
    // just read in place.
    static_cast<Outcome&>(outcome) = ReadDocument(co_await Ask("GetPlayers", Named("LeaderboardName", name)), outcome);
    if (outcome.IsGood()) Boards().lists[name] = {outcome, global<Clock>().realTime};
    answer.Give(outcome);
}

Sequence Submit(Answer<Outcome> answer, std::string name, int score) {
    Value parameters = Named("LeaderboardName", name);
    parameters.Add("Score", score);
    const Outcome outcome = co_await Ask("SubmitScore", std::move(parameters));
    auto& boards = Boards();
    // With this value the age is at least minInterval at any clock time from 0 on: at 5 seconds it
    // is 5 + minInterval. LoadPlayers therefore asks anew, while GetPlayer can still show the old
    // line until then.
    if (auto* const list = boards.lists.Find(name)) list->loadedAt = -PlayFabHelper::minInterval;  // it is out of date
    // The server reports a prize that isn't known here. Clearing both loads removes their answers,
    // so the next calls through LoadOnce ask the server instead of repeating what was heard before
    // the prize.
    if (outcome.error == ErrorType::RewardToCollect && !PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(name)) {
        boards.lastBoards = boards.lastRewards = {};  // they came before the prize
        boards.rewardsEnd = {};
    }
    answer.Give(outcome);
    // Raised after the answer is given, and only for a score that was accepted.
    if (outcome.IsGood()) global<PlayfabPrizeLeaderboard::Events>().scoreArrived.Raise();
}

Sequence Claim(Answer<Outcome> answer, std::string name, std::string id) {
    Value parameters = Named("LeaderboardName", name);
    parameters.Add("Id", id);
    const Outcome outcome = co_await Ask("ClaimReward", std::move(parameters));
    // A reply that there is nothing to collect also means that the prize kept here is outdated. It
    // is held in two places, with the board and among the rewards, and both must be emptied or one
    // getter would go on offering it. The caller still receives the error.
    if (outcome.IsGood() || outcome.error == ErrorType::NoRewardToCollect) {
        if (PrizeLeaderboardData* const board = Find(name)) board->playerPrize.reset();
        if (auto* const reward = Boards().rewards.Find(name)) reward->reset();
    }
    answer.Give(outcome);
}

}

Answer<Outcome> PlayfabPrizeLeaderboard::GetPrizeLeaderboardData() {
    return LoadOnce(Boards().lastBoards, &LoadBoards);
}

Answer<Outcome> PlayfabPrizeLeaderboard::LoadRewards() { return LoadOnce(Boards().lastRewards, &LoadPrizes); }

Answer<PlayersOutcome> PlayfabPrizeLeaderboard::LoadPlayers(const std::string& name) {
    const auto* const known = Boards().lists.Find(name);
    // A list younger than minInterval is handed back in an answer that is already given; an older
    // or unknown one is asked for.
    if (!known || global<Clock>().realTime - known->loadedAt >= PlayFabHelper::minInterval)
        return CoroutineManager::Begin(&ListPlayers, name);
    Answer<PlayersOutcome> answer;
    answer.Give(known->players);
    return answer;
}

std::optional<PlayerPrizeLeaderboard> PlayfabPrizeLeaderboard::GetPlayer(const std::string& name) {
    const auto* const known = Boards().lists.Find(name);
    // Empty both when the board was never listed and when the list came without a line for the
    // player.
    return known ? known->players.player : std::nullopt;
}

Answer<Outcome> PlayfabPrizeLeaderboard::SubmitScore(const std::string& name, int totalCollected) {
    return CoroutineManager::Begin(&Submit, name, totalCollected);
}

Answer<Outcome> PlayfabPrizeLeaderboard::ClaimReward(const std::string& name, const std::string& id) {
    return CoroutineManager::Begin(&Claim, name, id);
}

bool PlayfabPrizeLeaderboard::HasRewardsOfToday() { return ServerTime() < Boards().rewardsEnd; }

bool PlayfabPrizeLeaderboard::IsLeaderboardValid(const std::string& name) { return Find(name) != nullptr; }

void PlayfabPrizeLeaderboard::ResetLeaderboard(const std::string& name) {
    auto& boards = Boards();
    // A board loaded today stays, so calling this again after the new day's load does no harm to
    // it.
    if (!boards.lastBoards.IsOfToday()) boards.leaderboards.Remove(name);
}

const std::vector<PrizeData>* PlayfabPrizeLeaderboard::GetPrizes(const std::string& name) {
    const PrizeLeaderboardData* const board = Find(name);
    return board ? &board->prizes : nullptr;
}

const PrizeData* PlayfabPrizeLeaderboard::GetPrizes(const std::string& name, int position) {
    // The first band that holds the position wins, so the order of the bands matters if they
    // overlap. A band from 0 to 0 takes position 0 alone; one from 3 to -1 takes 3 and all places
    // after it.
    if (const auto* const bands = GetPrizes(name))
        for (const PrizeData& band : *bands)
            if (band.IsRewaredPosition(position)) return &band;
    return nullptr;
}

const PlayerPrize* PlayfabPrizeLeaderboard::GetPlayerReward(const std::string& name) {
    const PrizeLeaderboardData* const board = Find(name);
    return board && board->playerPrize ? &*board->playerPrize : nullptr;
}

const PlayerPrize* PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(const std::string& name) {
    const auto* const reward = Boards().rewards.Find(name);
    // There are two ways to have no prize: the board isn't among the rewards, or its entry is
    // empty, as it is after a claim. The pointer lasts only until the rewards are loaded again or
    // the prize is claimed.
    return reward && *reward ? &**reward : nullptr;
}

int PlayfabPrizeLeaderboard::ParseReward(std::string_view key) {
    static constexpr std::pair<std::string_view, int> items[] = {
        {"hard", Constants::DIAMOND_ID},
        {"soft", Constants::GOLD_ID},
        {"sniper_blueprint", Constants::SNIPER_RIFLE_BLUEPRINT},
        {"rare_chest", Constants::RARE_LOOT_BOX},
        {"epic_chest", Constants::EPIC_LOOT_BOX},
        {"legendary_chest", Constants::LEGENDARY_LOOT_BOX},
        {"uncommon_chest", Constants::UNCOMMON_BOX}};
    // Names must match exactly, including case.
    for (const auto& [name, item] : items)
        if (key == name) return item;
    return 0;
}

DESCRIBE(PlayerPrizeLeaderboard) { FIELDS(score, position, name, playfabid); }
DESCRIBE(PrizeData) { FIELDS(minPos, maxPos, prizes); }
DESCRIBE(PlayerPrize) { FIELDS(pos, score, prizes); }
DESCRIBE(PrizeLeaderboardData) { FIELDS(name, prizes, playerPrize, updateScoreCount, maxUpdateScoreCount); }
DESCRIBE(PlayersOutcome) { FIELDS(players, player); }

}
