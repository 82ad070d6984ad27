// Boards on the server whose best players win prizes: survival's of each day, extermination's of each week.
#pragma once

#include "game/backend/ErrorType.h"

namespace game {

using namespace engine;

struct PlayerPrizeLeaderboard {   // a player's line
    int score = 0, position = 0;  // from 0
    std::string name, playfabid = {};
    DESCRIBED(PlayerPrizeLeaderboard)
};

using PrizeAmounts = Dictionary<std::string, int>;  // by the server's names; ParseReward knows them

struct PrizeData {               // what some places win
    int minPos = 0, maxPos = 0;  // -1: no end
    PrizeAmounts prizes;
    bool IsRewaredPosition(int position) const { return position >= minPos && (maxPos == -1 || position <= maxPos); }
    DESCRIBED(PrizeData)
};

struct PlayerPrize {  // won, and waiting to be claimed
    int pos = 0, score = 0;
    PrizeAmounts prizes;
    DESCRIBED(PlayerPrize)
};

struct PrizeLeaderboardData {
    std::string name;
    std::vector<PrizeData> prizes;
    std::optional<PlayerPrize> playerPrize;
    int updateScoreCount = 0, maxUpdateScoreCount = 0;
    DESCRIBED(PrizeLeaderboardData)
};

struct PlayersOutcome : Outcome {
    std::vector<PlayerPrizeLeaderboard> players = {};
    std::optional<PlayerPrizeLeaderboard> player = {};  // the player's own line
    DESCRIBED(PlayersOutcome)
};

// As they were last loaded: after each login, and when it is asked for.
struct PlayfabPrizeLeaderboard {
    struct Events {
        Event<> scoreArrived;  // at a board, which may list others now
    };

    static Answer<Outcome> GetPrizeLeaderboardData();
    static Answer<Outcome> LoadRewards();  // what the player has won and not claimed
    static bool HasRewardsOfToday();
    static Answer<PlayersOutcome> LoadPlayers(const std::string& name);
    static std::optional<PlayerPrizeLeaderboard> GetPlayer(const std::string& name);  // the own line, as last listed
    static Answer<Outcome> SubmitScore(const std::string& name, int totalCollected);
    static Answer<Outcome> ClaimReward(const std::string& name, const std::string& id);  // the same id: a repeat
    static bool IsLeaderboardValid(const std::string& name);                             // it has been loaded
    static void ResetLeaderboard(const std::string& name);  // a new day: forgets what an older one has loaded
    static const std::vector<PrizeData>* GetPrizes(const std::string& name);
    static const PrizeData* GetPrizes(const std::string& name, int position);
    static const PlayerPrize* GetPlayerReward(const std::string& name);
    static const PlayerPrize* GetLeaderboardPlayerPrize(const std::string& name);
    static int ParseReward(std::string_view key);  // the item's id; 0 for an unknown one
};

}
