/*
 * Fetches the league's tables and the player's own standing, keeps them in the global PvPLeague
 * and answers questions about them. Load starts LoadBoth if what is there is no longer fresh;
 * LoadBoth first tells the server of kept matches and open claims, then fetches both parts, stores
 * them together and raises onLeaderboardUpdated. LeagueLoad holds what goes with this: the answers
 * under way and the account, season and time of the last load. IsReady compares that account with
 * the one logged in, so one player's league is not shown as another's. Lines for display look up
 * leagues and rewards in leagueData, which therefore has to be set before they are built.
 */
#include "game/pvp/PvPLeague.h"

#include "engine/core/Clock.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/content/TSVData.h"
#include "game/economy/AskedPrize.h"
#include "game/foundation/CoroutineManager.h"
#include "game/player/ExterminationLeaderboard.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/pvp/MatchSettings.h"
#include "game/services/PlayFabConnection.h"

#include <map>

namespace game {

namespace {

// The claim is noted, looked up and settled under this one name; with different ones LoadBoth
// wouldn't find a claim that was left open.
constexpr const char* seasonsPrize = "PvPLeague";

struct LeagueLoad {
    std::optional<Answer<Outcome>> underWay, claim;
    std::string asker;    // for whom it is under way; empty until the league is asked
    std::string account;  // whose league was loaded last, in which season and when
    Date seasonEnd;
    double at = 0;
};

const std::string& Account() { return global<PlayFabAuthentication>().playFabId; }

// Needs loaded leagueData. The third league in the list gives 3, a name that isn't listed gives 0.
int LeagueNumber(const std::string& name) {
    const auto& leagues = global<PvPLeague>().leagueData->leagues;
    const auto found = std::ranges::find(leagues, name, &LeagueData::name);
    return found == leagues.end() ? 0 : int(found - leagues.begin()) + 1;
}

// What the league says of how matches are found and played. What it leaves out of a search is 0: nobody waits for others.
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
    for (const auto& [key, field] : fields) {
        // Cleared before the text is looked up, so a search value that is missing or empty ends as
        // 0. The other settings keep the value they had: without "duration" a match lasts as long
        // as before.
        if (std::string_view(key).starts_with("matchmaking")) field = 0;
        if (const std::string* text = values.Find(key); text && !text->empty()) ParseCell(*text, field);
    }
}

// By their places. Who is in both lists counts as he stands among those round the player.
std::vector<UILeagueLeaderboardPlayer> SortPlayers(const LeagueLeaderboardPlayers& told) {
    std::map<int, const PlayerLeagueLeaderboard*> places;
    // A place that is taken isn't overwritten by emplace, so the list round the player has to come
    // first. If both lists have a row for place 5, the one from userPlayers stays.
    for (const auto* list : {&told.userPlayers, &told.topPlayers})
        for (const PlayerLeagueLeaderboard& row : *list) places.emplace(row.position, &row);
    std::vector<UILeagueLeaderboardPlayer> players;
    for (const auto& [place, row] : places) players.emplace_back(*row);
    return players;
}

// Who has played in this season has his place; who hasn't has none, though the server may list him.
void MarkPlayer() {
    // Needs both parts loaded. A player listed without a score of this season is taken out of the
    // shown list, but playerData is filled all the same, with his place marked as not played for.
    auto& league = global<PvPLeague>();
    auto& players = league.playersSorted = SortPlayers(*league.leaguePlayers);
    const MyLeagueData& own = league.leagueData->myLeagueData;
    // By the account: places may have changed between the two answers.
    const auto listed = std::ranges::find(players, Account(), &UILeagueLeaderboardPlayer::playfabid);
    const bool hasPlace = listed != players.end() && own.currentScore;
    league.playerData.emplace(own, hasPlace);
    if (hasPlace) listed->isPlayer = true;
    else if (listed != players.end()) players.erase(listed);
    // Kept with the player's data, so that GetPlayerRank has an answer before the league is loaded
    // the next time.
    PlayerData::Prefs().pvpRankData = own.rankData;
}

Sequence LoadBoth(Answer<Outcome> answer) {
    // Before the tables are fetched, so that they can already count these matches. A failure here
    // doesn't stop the loading: the matches stay kept.
    co_await PvPLeague::SubmitKept();
    if (AskedPrize::IsNoted(seasonsPrize)) co_await PvPLeague::ClaimRewards();
    // Taken after the waits above, since SubmitKept may log the player in. Until then asker is
    // empty and Load counts this run as fit for anyone, so the Load that Claim calls joins it
    // instead of starting another.
    const std::string account = global<LeagueLoad>().asker = Account();
    const auto fail = [&](const Outcome& outcome) {  // nobody need read that another account has logged in meanwhile
        answer.Give(account == Account() ? outcome : Outcome());
    };
    const auto players = co_await PlayFabLeagueLeaderboard::GetPlayers();
    if (!players.IsGood()) co_return fail(players);
    auto data = co_await PlayFabLeagueLeaderboard::GetLeagueLeaderboardData();
    if (!data.IsGood()) co_return fail(data);

    auto& league = global<PvPLeague>();
    // Nothing is stored before both answers are good; after a failure the former league stays
    // whole.
    league.leaguePlayers = players.value;
    league.leagueData = std::move(data.value);
    league.isStale = false;
    auto& load = global<LeagueLoad>();
    // The account for which it was asked, not the present one: if another has logged in meanwhile,
    // IsReady stays false for him and his own league gets loaded.
    load.account = account;
    load.seasonEnd = PvPLeague::GetEndDateUTC();
    load.at = global<Clock>().realTime;
    UpdateValues(league.leagueData->leagueData);
    MarkPlayer();
    league.onLeaderboardUpdated.Raise(true);
    answer.Give({});
}

Sequence Claim(Answer<Outcome> answer) {
    // Noted before the server is asked: if the answer never comes, LoadBoth finds the note and
    // claims again. Without an id the server isn't asked at all.
    const std::string id = AskedPrize::Note(seasonsPrize, {});  // the server tells what it is
    if (id.empty()) co_return answer.Give({ErrorType::NotSaved});
    const auto given = co_await PlayFabLeagueLeaderboard::CollectReward(id);
    const Outcome outcome = AskedPrize::Settle(seasonsPrize, given, given.value);
    if (outcome.IsGood()) {
        auto& league = global<PvPLeague>();
        // IsRewardToClaim turns false at once, without waiting for the new load.
        if (league.leagueData) league.leagueData->myLeagueData.rewardToCollect = false;
        league.isStale = true;  // he stands in the new season now
        PvPLeague::Load();
    }
    answer.Give(outcome);
}

}

UILeagueLeaderboardPlayer::UILeagueLeaderboardPlayer(const PlayerLeagueLeaderboard& row)
    : PlayerLeagueLeaderboard(row), leagueNo(LeagueNumber(row.leagueName)),
      rewards(global<PvPLeague>().leagueData->GetRewards(row.leagueName, row.divisionName)) {
    // A player without a name is shown by his id.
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

void PvPLeague::Init() {
    auto& account = global<PlayFabConnection::Events>();
    account.arrived.Add(nullptr, [] { Load(); });
    account.renamed.Add(nullptr, [] { global<PvPLeague>().onLeaderboardUpdated.Raise(IsReady()); });
}

// Whoever asks during a load gets the same answer, as long as it is for the same account. After a
// change of account a new load begins beside the old one. If the league is still fresh, the answer
// is given at once.
Answer<Outcome> PvPLeague::Load() {
    auto& load = global<LeagueLoad>();
    const bool isForHim = load.asker.empty() || load.asker == Account();
    if (load.underWay && !load.underWay->IsGiven() && isForHim) return *load.underWay;  // who asks waits for the same
    load.asker.clear();
    if (ShouldReloadData()) load.underWay = CoroutineManager::Begin(&LoadBoth);
    else load.underWay.emplace().Give({});
    return *load.underWay;
}

bool PvPLeague::IsReady() {
    const auto& league = global<PvPLeague>();
    return league.leagueData && league.leaguePlayers && global<LeagueLoad>().account == Account();
}

// Data loaded at second 100 is still used at 124 and fetched again from 125 on. It is also fetched
// after a change of account, at a new season, or once the player's own doings have made it stale.
bool PvPLeague::ShouldReloadData() {
    const auto& load = global<LeagueLoad>();
    return global<PvPLeague>().isStale || !IsReady() || load.seasonEnd != GetEndDateUTC() ||
           global<Clock>().realTime - load.at >= reloadTimeLimit;
}

// Null until the league is there for this account. The next load builds the line anew, so the
// pointer shouldn't be kept.
const UILeagueLeaderboardPlayer* PvPLeague::GetLocalPlayer() {
    return IsReady() ? &*global<PvPLeague>().playerData : nullptr;
}

int PvPLeague::GetPlayerLeagueNo() {
    const auto* const player = GetLocalPlayer();
    // A league that isn't listed has number 0 and counts as the first.
    return player ? std::max(player->leagueNo, 1) : 1;
}

RankData PvPLeague::GetPlayerRank() { return PlayerData::Prefs().pvpRankData; }

int PvPLeague::GetEventPoints(PvPEventPoints type) {
    // In the order of PvPEventPoints, as the type is the index. Once a league is loaded these
    // numbers no longer serve: an event it doesn't list brings 0.
    constexpr int withoutLeague[] = {10, 5, 5, 5, 10};  // for who has not heard of it yet
    const auto& data = global<PvPLeague>().leagueData;
    if (!data) return withoutLeague[int(type)];
    const int* const points = data->events.Find(NameOf(type));
    return points ? *points : 0;
}

Date PvPLeague::GetStartDate() { return ExterminationLeaderboard::GetStartDate(); }
Date PvPLeague::GetEndDateUTC() { return ExterminationLeaderboard::GetEndDateUTC(); }
double PvPLeague::GetSecondsLeft() { return ExterminationLeaderboard::GetSecondsLeft(); }

bool PvPLeague::IsRewardToClaim() { return IsReady() && global<PvPLeague>().leagueData->myLeagueData.rewardToCollect; }

// Reads leagueData without asking whether it is there, so it is for use after IsRewardToClaim has
// said yes.
std::vector<RewardedItem> PvPLeague::GetSeasonLeagueRewards() {
    return GetRewardsFromDict(global<PvPLeague>().leagueData->myLeagueData.resetRewards);
}

Answer<Outcome> PvPLeague::ClaimRewards() {
    auto& claim = global<LeagueLoad>().claim;
    // One claim at a time: whoever asks meanwhile waits for the same one. After it has been
    // answered, the next call claims anew.
    if (!claim || claim->IsGiven()) claim = CoroutineManager::Begin(&Claim);
    return *claim;
}

}
