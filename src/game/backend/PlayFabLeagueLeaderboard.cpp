/*
 * Asks the server's league scripts and turns what they return into typed league data. The public
 * calls gather their parameters and, but for StartGame, go through Begin to the coroutine Ask,
 * which awaits PlayFabHelper and has ReadDocument fill the value. The lookups work on data already
 * received and ask nothing. The descriptions at the end list the fields of the structs.
 */
#include "game/backend/PlayFabLeagueLeaderboard.h"

#include "engine/core/Describe.h"
#include "game/backend/ScriptDocument.h"
#include "game/content/StringManager.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"

namespace game {

namespace {

// Script and parameters are held by value, because the coroutine outlasts the call that began it.
template<class T> Sequence Ask(Answer<LeagueOutcome<T>> answer, std::string script, Value parameters) {
    LeagueOutcome<T> outcome;
    // Only the Outcome part is assigned, so the value that ReadDocument was given to fill is not
    // overwritten.
    static_cast<Outcome&>(outcome) = ReadDocument(
        co_await PlayFabHelper::ExecuteCloudScript(script, parameters, ScriptType::PlayFabLeagueLeaderboard),
        outcome.value);
    answer.Give(outcome);
}

template<class T>
Answer<LeagueOutcome<T>> Begin(const char* script, const Value& parameters = Value::OfKind(Value::Named)) {
    return CoroutineManager::Begin(&Ask<T>, std::string(script), parameters);
}

}

// An unknown division gives an empty list, the same as one without rewards.
std::vector<RewardedItem> LeagueData::GetRewards(const std::string& division) const {
    const auto found = std::ranges::find(divisions, division, &DivisionData::name);
    return found == divisions.end() ? std::vector<RewardedItem>() : GetRewardsFromDict(found->resetRewards);
}

std::string MyLeagueData::GetLeagueBonus() const {
    // The small addition makes up for float error before the cut: 14.9999 becomes 15.0009 and
    // shows as 15, not 14. Real fractions are still dropped, so a bonus of 0.155 shows as 15 too.
    return "+" + std::to_string(int(bonus * 100 + 0.001f)) + "%" +
           StringManager::GetSpriteFormat(Constants::PVP_CURRENCY);
}

// Null for an unknown league. The pointer leads into leagues and holds only as long as that vector
// is unchanged.
const LeagueData* LeagueLeaderboardData::Find(const std::string& league) const {
    const auto found = std::ranges::find(leagues, league, &LeagueData::name);
    return found == leagues.end() ? nullptr : &*found;
}

// The division is looked for within the one league, so two leagues may use the same division
// names.
std::vector<RewardedItem> LeagueLeaderboardData::GetRewards(const std::string& league,
                                                            const std::string& division) const {
    const LeagueData* const found = Find(league);
    return found ? found->GetRewards(division) : std::vector<RewardedItem>();
}

Answer<LeagueOutcome<LeagueLeaderboardData>> PlayFabLeagueLeaderboard::GetLeagueLeaderboardData() {
    return Begin<LeagueLeaderboardData>("GetLeagueLeaderboardData");
}

Answer<LeagueOutcome<LeagueLeaderboardPlayers>> PlayFabLeagueLeaderboard::GetPlayers() {
    return Begin<LeagueLeaderboardPlayers>("GetLeagueLeaderboardPlayers");
}

Answer<LeagueOutcome<RewardTexts>> PlayFabLeagueLeaderboard::CollectReward(const std::string& id) {
    Value parameters = Value::OfKind(Value::Named);
    // The Id also separates the calls in PlayFabHelper's limit, so collecting several rewards in a
    // row is not held up.
    parameters.Add("Id", id);
    return Begin<RewardTexts>("CollectLeagueLeaderboardReward", parameters);
}

Answer<LeagueOutcome<SubmitResult>> PlayFabLeagueLeaderboard::SubmitScore(const std::string& id, int position,
                                                                          float averageScore,
                                                                          const Dictionary<std::string, int>& events,
                                                                          float perkBonus) {
    // parameters is copied while points is still empty, so the events end up only under "Events"
    // and not beside "Id".
    Value points = Value::OfKind(Value::Named), parameters = points;
    for (const auto& [event, sum] : events) points.Add(event, sum);
    parameters.Add("Id", id);
    parameters.Add("Position", position);
    parameters.Add("AverageScore", averageScore);
    parameters.Add("Events", std::move(points));
    parameters.Add("PerkBonus", perkBonus);
    return Begin<SubmitResult>("SubmitLeagueLeaderboardScore", parameters);
}

void PlayFabLeagueLeaderboard::StartGame(float averageScore) {
    Value parameters = Value::OfKind(Value::Named);
    parameters.Add("AverageScore", averageScore);
    // The answer is dropped and the call runs on by itself; a failure shows at most in the log.
    // Without an Id all starts count under one key, so quick restarts use up its three exceptions.
    PlayFabHelper::ExecuteCloudScript("StartGame", std::move(parameters), ScriptType::PlayFabLeagueLeaderboard);
}

// Each list from here on names every field of its struct. A field added to a struct has to be
// added here too, or the description leaves it out.
DESCRIBE(DivisionData) { FIELDS(minScore, maxScore, positionWin, positionLose, name, resetRewards); }
DESCRIBE(LeagueData) { FIELDS(name, bonus, divisions); }
DESCRIBE(PlayerScore) { FIELDS(score, leagueName, divisionName); }
DESCRIBE(MyLeagueData) {
    FIELDS(position, winCount, currentScore, bestScore, rewardToCollect, resetRewards, rankData, region, bonus);
}
DESCRIBE(LeagueLeaderboardData) { FIELDS(leagues, ranking, events, myLeagueData, leagueData); }
DESCRIBE(PlayerLeagueLeaderboard) {
    FIELDS(score, position, winCount, rankData, region, name, playfabid, leagueName, divisionName);
}
DESCRIBE(LeagueLeaderboardPlayers) { FIELDS(topPlayers, userPlayers); }
DESCRIBE(RankScore) { FIELDS(total, position, score, league, perk); }
DESCRIBE(SubmitResult) { FIELDS(rankScore, rankData, leaderboardScore); }

}
