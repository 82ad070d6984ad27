// The player's view of the arena's leagues: where he stands, who else does, what a season brings. Whoever needs a
// league's number, a match's settings or the points of an event asks here. Its weeks are the server's, from Monday on.
#pragma once

#include "game/backend/PlayFabLeagueLeaderboard.h"

namespace game {

struct UILeagueLeaderboardPlayer : PlayerLeagueLeaderboard {  // a line as it is shown
    UILeagueLeaderboardPlayer() = default;
    explicit UILeagueLeaderboardPlayer(const PlayerLeagueLeaderboard& row);
    UILeagueLeaderboardPlayer(const MyLeagueData& own, bool playedInSeason);

    bool isPlayer = false;
    int leagueNo = 0;                   // from 1; 0: of no league
    std::vector<RewardedItem> rewards;  // what his division wins at the season's end
    bool playedInSeason = true;
};

struct MatchResult {  // of the player
    std::string id;   // by which the server knows a repeat
    std::string account;
    int position = 1;  // from 1
    bool isWon = false;
    float avgTrophies = 0;  // of those who took part
    Dictionary<std::string, int> eventPoints;
    DESCRIBED(MatchResult)
};

struct PvPLeague {
    enum class PvPEventPoints { event_kill, event_headshot, event_one_shot, event_revenge, event_streak };
    static constexpr double reloadTimeLimit = 25;  // seconds

    std::optional<LeagueLeaderboardData> leagueData;  // none before they have been loaded
    std::optional<LeagueLeaderboardPlayers> leaguePlayers;
    std::vector<UILeagueLeaderboardPlayer> playersSorted;  // by their places
    std::optional<UILeagueLeaderboardPlayer> playerData;
    Event<bool> onLeaderboardUpdated;  // whether both parts are there
    bool isStale = true;               // the player did something since they were loaded

    static void Init();  // from now on it is loaded with each login
    // Asks the server for both parts, unless they are fresh. Who shows them tells the player of a failure.
    static Answer<Outcome> Load();
    static bool IsReady();
    static bool ShouldReloadData();

    static const UILeagueLeaderboardPlayer* GetLocalPlayer();
    static int GetPlayerLeagueNo();  // 1 until it is known
    static RankData GetPlayerRank();
    static int GetEventPoints(PvPEventPoints type);

    static Date GetStartDate();
    static Date GetEndDateUTC();
    static double GetSecondsLeft();  // of the season

    static bool IsRewardToClaim();
    static std::vector<RewardedItem> GetSeasonLeagueRewards();
    static Answer<Outcome> ClaimRewards();  // the player has them, whatever becomes of who asked

    // Matches (PvPLeagueMatches.cpp). From Keep on a match will be paid, once, whatever becomes of the program and of
    // answers: it is kept until the server has heard of it, and told again whenever the league is loaded. What the disk
    // doesn't take is not told yet.
    SubmitResult lastMatch;  // what the one that was told last has brought
    static void StartGame(float avgTrophies);
    static MatchResult Keep(MatchResult match);
    static Answer<Outcome> SubmitPosition(const MatchResult& kept);  // fills lastMatch
    static Answer<Outcome> SubmitKept();                             // all that wait, the oldest first
};
ENUM_NAMES(PvPLeague::PvPEventPoints, event_kill, event_headshot, event_one_shot, event_revenge, event_streak)

}
