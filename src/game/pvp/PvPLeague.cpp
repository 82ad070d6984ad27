#include "game/pvp/PvPLeague.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Saved.h"
#include "engine/core/Settings.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/backend/PlayFabConnection.h"
#include "game/content/TSVData.h"
#include "game/economy/AskedPrize.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/Global.h"
#include "game/modes/ExterminationLeaderboard.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/pvp/MatchSettings.h"

namespace game {

namespace {

struct LeagueCalls {
    std::optional<Answer<Outcome>> load, submission, claim;
    std::string paidMatch;  // the id of the last one
    std::string account;    // whose league it is
    Date seasonEnd;
    double loadedAt = 0;
    bool isStale = true;
};

constexpr const char *seasonsPrize = "PvPLeague", *untoldKey = "MatchesToTell";

struct UntoldMatches {
    std::vector<MatchResult> matches;
    DESCRIBED(UntoldMatches)
};

const std::string& Account() { return global<PlayFabAuthentication>().playFabId; }

UntoldMatches ReadUntold() { return RestoredOrNew<UntoldMatches>(global<Settings>().GetText(untoldKey)); }

// In one save with what the player has now.
void KeepUntold(const UntoldMatches& untold) {
    if (untold.matches.empty()) global<Settings>().Remove(untoldKey);
    else global<Settings>().SetText(untoldKey, Save(untold));
    PlayerPrefsController::QuickSavePrefs();
}

// What the league says of how matches are found and played.
void UpdateValues(const Dictionary<std::string, std::string>& values) {
    auto& settings = global<MatchSettings>();
    const std::pair<const char*, float&> fields[] = {
        {"respawnTime", settings.respawnTime},
        {"respawnCost", settings.respawnCost},
        {"duration", settings.duration},
        {"matchmakingQueryTime", settings.matchmakingQueryTime},
        {"matchmakingRoomWaitFound", settings.matchmakingRoomWaitFound},
        {"matchmakingRoomWaitNotFound", settings.matchmakingRoomWaitNotFound},
        {"matchmakingExpandTime", settings.matchmakingExpandTime},
        {"matchmakingExpandLeagueLimit", settings.matchmakingExpandLeagueLimit}};
    for (const auto& [key, field] : fields)
        if (const std::string* text = values.Find(key); text && !text->empty()) ParseCell(*text, field);
}

int LeagueNumber(const std::string& name) {
    const auto& leagues = global<PvPLeague>().leagueData->leagues;
    const auto found = std::ranges::find(leagues, name, &LeagueData::name);
    return found == leagues.end() ? 0 : int(found - leagues.begin()) + 1;
}

// What a rank has opened stays open, also when the progress comes from another service's accounts.
void KeepRank(const RankData& rank) {
    RankData& kept = PlayerData::Prefs().pvpRankData;
    if (rank.rankPosition >= kept.rankPosition) kept = rank;
}

// One of the season's players has his place; who has not played yet has none.
void MarkPlayer() {
    auto& league = global<PvPLeague>();
    const MyLeagueData& own = league.leagueData->myLeagueData;
    league.playersSorted.clear();
    for (const auto* list : {&league.leaguePlayers->userPlayers, &league.leaguePlayers->topPlayers})
        for (const PlayerLeagueLeaderboard& row : *list)
            if (std::ranges::find(league.playersSorted, row.position, &UILeagueLeaderboardPlayer::position) ==
                league.playersSorted.end())
                league.playersSorted.emplace_back(row);
    std::ranges::sort(league.playersSorted, {}, &UILeagueLeaderboardPlayer::position);

    // By the account: places may have changed between the two answers.
    const auto found = std::ranges::find(league.playersSorted, Account(), &UILeagueLeaderboardPlayer::playfabid);
    const bool isListed = found != league.playersSorted.end();
    league.playerData.emplace(own, isListed && own.currentScore);
    if (isListed && own.currentScore) found->isPlayer = true;
    else if (isListed) league.playersSorted.erase(found);
    KeepRank(own.rankData);
}

// The matches that the server has not heard of, the oldest first.
Sequence TellEach(Answer<Outcome> answer) {
    Outcome outcome;
    if (!PlayFabConnection::IsLogged()) outcome = co_await PlayFabConnection::Login();
    if (!outcome.IsGood()) co_return answer.Give(outcome);
    const auto isOwn = [](const MatchResult& match) { return match.account.empty() || match.account == Account(); };
    for (;;) {
        const UntoldMatches untold = ReadUntold();
        const auto next = std::ranges::find_if(untold.matches, isOwn);
        if (next == untold.matches.end()) co_return answer.Give(outcome);
        const std::string id = next->id;
        const auto paid =
            co_await PlayFabLeagueLeaderboard::SubmitScore(id, next->position, next->avgTrophies, next->eventPoints, 0);
        outcome = paid;
        const bool isRefused = outcome.error == ErrorType::ScoreExceededMaximum ||
                               outcome.error == ErrorType::InvalidParams || outcome.error == ErrorType::ServerScript;
        if (!outcome.IsGood() && !isRefused) co_return answer.Give(outcome);
        global<PvPLeague>().lastMatch = paid.value;
        if (outcome.IsGood()) {
            global<LeagueCalls>().isStale = true;
            global<LeagueCalls>().paidMatch = id;
            const bool comesLate = global<Global>().IsInMenu();  // a match's result counts it up itself
            PlayerData::AddPvPCurrency(paid.value.rankScore.total, comesLate);
            KeepRank(paid.value.rankData);
        }
        UntoldMatches left = ReadUntold();  // another one may have come meanwhile
        std::erase_if(left.matches, [&](const MatchResult& match) { return match.id == id; });
        KeepUntold(left);
    }
}

Answer<Outcome> TellMatches() {
    auto& submission = global<LeagueCalls>().submission;
    if (!submission || submission->IsGiven()) submission = CoroutineManager::Begin(&TellEach);
    return *submission;
}

Sequence LoadBoth(Answer<Outcome> answer) {
    co_await TellMatches();
    if (AskedPrize::IsNoted(seasonsPrize)) co_await PvPLeague::ClaimRewards();
    const std::string account = Account();
    const auto players = co_await PlayFabLeagueLeaderboard::GetPlayers();
    if (!players.IsGood()) co_return answer.Give(players);
    auto data = co_await PlayFabLeagueLeaderboard::GetLeagueLeaderboardData();
    if (!data.IsGood()) co_return answer.Give(data);
    UpdateValues(data.value.leagueData);
    auto& league = global<PvPLeague>();
    league.leaguePlayers = players.value;
    league.leagueData = std::move(data.value);
    auto& calls = global<LeagueCalls>();
    calls.account = account;
    calls.seasonEnd = PvPLeague::GetEndDateUTC();
    calls.loadedAt = global<Clock>().realTime;
    calls.isStale = false;
    MarkPlayer();
    league.onLeaderboardUpdated.Raise(true);
    answer.Give({});
}

Sequence Claim(Answer<Outcome> answer) {
    const std::string id = AskedPrize::Note(seasonsPrize, {});  // the server tells what it is
    const auto given = co_await PlayFabLeagueLeaderboard::CollectReward(id);
    const Outcome outcome = AskedPrize::Settle(seasonsPrize, given, given.value);
    if (outcome.IsGood()) {
        if (auto& data = global<PvPLeague>().leagueData) data->myLeagueData.rewardToCollect = false;
        global<LeagueCalls>().isStale = true;  // he stands in the new season now
        PvPLeague::Load();
    }
    answer.Give(outcome);
}

}

UILeagueLeaderboardPlayer::UILeagueLeaderboardPlayer(const PlayerLeagueLeaderboard& row)
    : PlayerLeagueLeaderboard(row), leagueNo(LeagueNumber(row.leagueName)),
      rewards(global<PvPLeague>().leagueData->GetRewards(row.leagueName, row.divisionName)) {
    if (name.empty()) name = playfabid;
}

UILeagueLeaderboardPlayer::UILeagueLeaderboardPlayer(const MyLeagueData& own, bool playedInSeason)
    : isPlayer(true), playedInSeason(playedInSeason) {
    const auto& data = *global<PvPLeague>().leagueData;
    score = own.currentScore ? own.currentScore->score : 0;
    position = own.position;
    winCount = own.winCount;
    rankData = own.rankData;
    region = own.region;
    name = PlayFabConnection::GetPlayerName();
    playfabid = Account();
    if (own.currentScore) {
        leagueName = own.currentScore->leagueName;
        divisionName = own.currentScore->divisionName;
    } else if (!data.leagues.empty()) {
        leagueName = data.leagues.front().name;
        if (!data.leagues.front().divisions.empty()) divisionName = data.leagues.front().divisions.front().name;
    }
    leagueNo = LeagueNumber(leagueName);
    rewards = data.GetRewards(leagueName, divisionName);
}

Answer<Outcome> PvPLeague::Load() {
    auto& load = global<LeagueCalls>().load;
    if (load && !load->IsGiven()) return *load;  // who asks meanwhile waits for the same
    if (ShouldReloadData()) load = CoroutineManager::Begin(&LoadBoth);
    else load.emplace().Give({});
    return *load;
}

bool PvPLeague::IsReady() {
    const auto& league = global<PvPLeague>();
    return league.leagueData && league.leaguePlayers && global<LeagueCalls>().account == Account();
}

bool PvPLeague::ShouldReloadData() {
    const auto& calls = global<LeagueCalls>();
    return calls.isStale || !IsReady() || calls.seasonEnd != GetEndDateUTC() ||
           global<Clock>().realTime - calls.loadedAt >= reloadTimeLimit;
}

const UILeagueLeaderboardPlayer* PvPLeague::GetLocalPlayer() {
    return IsReady() ? &*global<PvPLeague>().playerData : nullptr;
}

int PvPLeague::GetPlayerLeagueNo() {
    const auto* const player = GetLocalPlayer();
    return player ? std::max(player->leagueNo, 1) : 1;
}

RankData PvPLeague::GetPlayerRank() { return PlayerData::Prefs().pvpRankData; }

RankData PvPLeague::GetRankOf(int score) {
    const auto& data = global<PvPLeague>().leagueData;
    if (!data || data->ranking.empty()) return GetPlayerRank();
    const auto above = std::ranges::upper_bound(data->ranking, score);
    return data->GetRank(std::max(int(above - data->ranking.begin()) - 1, 0));
}

int PvPLeague::GetEventPoints(PvPEventPoints type) {
    constexpr int withoutLeague[] = {10, 5, 5, 5, 10};  // for who has not heard of it yet
    const auto& data = global<PvPLeague>().leagueData;
    if (!data) return withoutLeague[int(type)];
    const int* const points = data->events.Find(NameOf(type));
    return points ? *points : 0;
}

Date PvPLeague::GetStartDate() { return ExterminationLeaderboard::GetStartDate(); }
Date PvPLeague::GetEndDateUTC() { return ExterminationLeaderboard::GetEndDateUTC(); }
double PvPLeague::GetSecondsLeft() { return ExterminationLeaderboard::GetSecondsLeft(); }

void PvPLeague::StartGame(float avgTrophies) { PlayFabLeagueLeaderboard::StartGame(avgTrophies); }

MatchResult PvPLeague::Keep(MatchResult match) {
    match.id = AskedPrize::NewId();
    match.account = Account();
    UntoldMatches untold = ReadUntold();
    untold.matches.push_back(match);
    KeepUntold(untold);
    global<Settings>().Finish();  // before the server hears of it
    return match;
}

Answer<Outcome> PvPLeague::SubmitPosition(const MatchResult& kept) {
    if (kept.id != global<LeagueCalls>().paidMatch) return TellMatches();
    Answer<Outcome> answer;
    answer.Give({});
    return answer;
}

bool PvPLeague::IsRewardToClaim() { return IsReady() && global<PvPLeague>().leagueData->myLeagueData.rewardToCollect; }

std::vector<RewardedItem> PvPLeague::GetSeasonLeagueRewards() {
    return GetRewardsFromDict(global<PvPLeague>().leagueData->myLeagueData.resetRewards);
}

Answer<Outcome> PvPLeague::ClaimRewards() {
    auto& claim = global<LeagueCalls>().claim;
    if (!claim || claim->IsGiven()) claim = CoroutineManager::Begin(&Claim);
    return *claim;
}

DESCRIBE(MatchResult) { FIELDS(id, account, position, isWon, avgTrophies, eventPoints); }
DESCRIBE(UntoldMatches) { FIELDS(matches); }

}
