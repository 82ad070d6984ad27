// The player's totals on the boards of the platform's service for games.
#pragma once

#include <vector>

namespace game {

struct Leaderboards {
    struct LeaderboardData {
        const char* id;
        int Value;
    };
    static std::vector<LeaderboardData> GetAll();  // as the saved state has them

    static void SendLeaderboards();  // of who is signed in; achievements too. What isn't answered goes with the next
};

}
