// The arena's leagues as the server keeps them. Hunters win trophies by their places in matches, climb from division to
// division, and are paid for where they stand when the week ends.
#pragma once

#include "game/backend/ErrorType.h"
#include "game/backend/RankData.h"
#include "game/content/RewardedItem.h"

namespace game {

using namespace engine;

struct DivisionData {
    int minScore = 0, maxScore = 0;
    int positionWin = 0, positionLose = 0;  // the last place that wins trophies, the first that loses some
    std::string name;
    RewardTexts resetRewards;  // at the season's end
    DESCRIBED(DivisionData)
};

struct LeagueData {
    std::string name;
    float bonus = 0;                      // on the pay: 0.15
    std::vector<DivisionData> divisions;  // the lowest first

    int MinScore() const { return divisions.empty() ? 0 : divisions.front().minScore; }
    int MaxScore() const { return divisions.empty() ? 0 : divisions.back().maxScore; }
    std::vector<RewardedItem> GetRewards(const std::string& division) const;
    DESCRIBED(LeagueData)
};

struct PlayerScore {
    int score = 0;
    std::string leagueName, divisionName;
    DESCRIBED(PlayerScore)
};

struct MyLeagueData {   // where the player stands
    int position = -1;  // from 0
    int winCount = 0;
    std::optional<PlayerScore> currentScore, bestScore;  // none before the season's first match
    bool rewardToCollect = false;
    RewardTexts resetRewards;
    RankData rankData;
    std::string region;
    float bonus = 0;

    std::string GetLeagueBonus() const;  // "+15%" of arena tags
    DESCRIBED(MyLeagueData)
};

struct LeagueLeaderboardData {
    std::vector<LeagueData> leagues;      // the lowest first
    std::vector<int> ranking;             // what each rank asks for
    Dictionary<std::string, int> events;  // points of a match
    MyLeagueData myLeagueData;
    Dictionary<std::string, std::string> leagueData;  // settings of matches

    const LeagueData* Find(const std::string& league) const;
    std::vector<RewardedItem> GetRewards(const std::string& league, const std::string& division) const;
    RankData GetRank(int level) const { return RankData::CreateFromLevel(level, ranking); }
    DESCRIBED(LeagueLeaderboardData)
};

struct PlayerLeagueLeaderboard {  // a hunter's line
    int score = -1, position = -1, winCount = 0;
    RankData rankData{.rankPosition = -1};
    std::string region, name, playfabid, leagueName, divisionName;
    DESCRIBED(PlayerLeagueLeaderboard)
};

struct LeagueLeaderboardPlayers {
    std::vector<PlayerLeagueLeaderboard> topPlayers, userPlayers;  // the best, and those around the player
    DESCRIBED(LeagueLeaderboardPlayers)
};

struct RankScore {  // tags for a match, and what for
    int total = 0, position = 0, score = 0, league = 0, perk = 0;
    DESCRIBED(RankScore)
};

struct SubmitResult {
    RankScore rankScore;
    RankData rankData;         // after the match
    int leaderboardScore = 0;  // trophies won or lost
    DESCRIBED(SubmitResult)
};

template<class T> struct LeagueOutcome : Outcome {
    T value = {};
};

// What is asked for twice with the same id is given once, and answered twice.
struct PlayFabLeagueLeaderboard {
    static Answer<LeagueOutcome<LeagueLeaderboardData>> GetLeagueLeaderboardData();
    static Answer<LeagueOutcome<LeagueLeaderboardPlayers>> GetPlayers();
    static Answer<LeagueOutcome<RewardTexts>> CollectReward(const std::string& id);
    static Answer<LeagueOutcome<SubmitResult>> SubmitScore(const std::string& id, int position, float averageScore,
                                                           const Dictionary<std::string, int>& events, float perkBonus);
    static void StartGame(float averageScore);
};

}
