// Who takes part in the match, and what is known of each: global<Roster>(). It fills while the match begins and stays
// until the player looks for the next one.
#pragma once

#include "game/pvp/PlayerState.h"

namespace game {

struct Roster {
    using Players = Dictionary<int, std::shared_ptr<PlayerState>>;

    Players players;        // by their numbers in the match
    int ownNumber = 0;      // this player's; kept when the connection is lost after the end
    int seats = 4;          // wanted
    double startsAt = 0;    // the match, on the service's clock
    float avgTrophies = 0;  // of the people with whom the match began to load

    std::shared_ptr<PlayerState> GetPlayer(int actorNo) const;  // none when there is no such
    std::shared_ptr<PlayerState> GetLocalPlayer() const { return GetPlayer(ownNumber); }
    std::vector<RankedPlayer> GetRanking() const;  // the best first
    RankedPlayer GetOwnRank() const;

    bool HasReached(int actor, PlayerState::GameState end) const;
    bool HaveAllReached(PlayerState::GameState end) const;  // who is still there and has played

    // Of the room.
    static int GetBotAmount();                      // seats that nobody has taken
    static bool SpeaksFor(int actor, int multiId);  // himself; the master also for bots and for who has left
};

}
