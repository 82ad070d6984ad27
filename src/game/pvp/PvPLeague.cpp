#include "game/pvp/PvPLeague.h"

#include "engine/core/Clock.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/backend/PlayFabConnection.h"
#include "game/economy/AskedPrize.h"
#include "game/foundation/CoroutineManager.h"
#include "game/modes/ExterminationLeaderboard.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

struct LeagueCalls {
    std::optional<Answer<Outcome>> load, submission, claim;
    std::string account;  // whose league it is
    Date seasonEnd;
    double loadedAt = 0;
    bool isStale = true;
};

constexpr const char* seasonsPrize = "PvPLeague";

const std::string& Account() { return global<PlayFabAuthentication>().playFabId; }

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

Sequence LoadBoth(Answer<Outcome> answer) {
    const std::string account = Account();
    const auto players = co_await PlayFabLeagueLeaderboard::GetPlayers();
    if (!players.IsGood()) co_return answer.Give(players);
    auto data = co_await PlayFabLeagueLeaderboard::GetLeagueLeaderboardData();
    if (!data.IsGood()) co_return answer.Give(data);
    data.value.UpdateValues(global<MatchSettings>());
    auto& league = global<PvPLeague>();
    league.leaguePlayers = players.value;
    league.leagueData = std::move(data.value);
    auto& calls = global<LeagueCalls>();
    calls.account = account;
    calls.seasonEnd = PvPLeague::GetEndDateUTC();
    calls.loadedAt = global<Clock>().realTime;
    calls.isStale = false;
    MarkPlayer();
    const bool isClaiming = calls.claim && !calls.claim->IsGiven();
    if (!league.leagueData->myLeagueData.rewardToCollect && !isClaiming) AskedPrize::Credit(seasonsPrize);
    league.onLeaderboardUpdated.Raise(true);
    answer.Give({});
}

Sequence Submit(Answer<Outcome> answer, int position, float avgTrophies, Dictionary<std::string, int> eventPoints) {
    if (!PlayFabConnection::IsLogged())
        if (const Outcome login = co_await PlayFabConnection::Login(); !login.IsGood()) co_return answer.Give(login);
    const auto outcome = co_await PlayFabLeagueLeaderboard::SubmitScore(position, avgTrophies, eventPoints, 0);
    if (outcome.IsGood()) {
        global<LeagueCalls>().isStale = true;
        global<PvPLeague>().lastMatch = outcome.value;
        PlayerData::AddPvPCurrency(outcome.value.rankScore.total, false);
        KeepRank(outcome.value.rankData);
        PlayerPrefsController::ForceSavePrefs();
    }
    answer.Give(outcome);
}

Sequence Claim(Answer<Outcome> answer) {
    if (PvPLeague::IsRewardToClaim())
        AskedPrize::Note(seasonsPrize, global<PvPLeague>().leagueData->myLeagueData.resetRewards);
    const auto given = co_await PlayFabLeagueLeaderboard::CollectReward();
    if (given.IsGood()) AskedPrize::Note(seasonsPrize, given.value);  // the server's word counts
    const Outcome outcome = AskedPrize::Settle(seasonsPrize, given);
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

Answer<Outcome> PvPLeague::SubmitPosition(int position, float avgTrophies,
                                          const Dictionary<std::string, int>& eventPoints) {
    auto& submission = global<LeagueCalls>().submission;
    if (!submission || submission->IsGiven())
        submission = CoroutineManager::Begin(&Submit, position, avgTrophies, eventPoints);
    return *submission;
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

}
