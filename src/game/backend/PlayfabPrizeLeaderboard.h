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

using PrizeAmounts = Dictionary<std::string, int>;  // by the server's names; PlayFabConnection::ParseReward knows them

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

}
