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

    static void Init();              // from now on gold that comes in the menu is told at once
    static void SendLeaderboards();  // of who is signed in; achievements too. What isn't answered goes with the next
};

}
