// How matches are found and played, until the league tells it.
#pragma once

namespace game {

struct MatchSettings {                                                    // global<MatchSettings>()
    float duration = 180;                                                 // seconds
    float respawnTime = 6, respawnCost = 25;                              // seconds, diamonds
    float matchmakingQueryTime = 1;                                       // between two looks at the rooms
    float matchmakingExpandTime = 3;                                      // looks until the next leagues are taken in
    float matchmakingExpandLeagueLimit = 3;                               // leagues to each side
    float matchmakingRoomWaitFound = 4, matchmakingRoomWaitNotFound = 4;  // seconds for others to come
};

}
