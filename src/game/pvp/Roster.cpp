/*
 * Answers questions about the match from two sources: the player table, which outlasts the room,
 * and the service's current room. Ranking reads the table alone, so it still works without a
 * connection. Where there is no room, each question about it has a fixed answer.
 */
#include "game/pvp/Roster.h"

#include "online/realtime/Realtime.h"

namespace game {

namespace {

const online::RoomState* Room() { return global<online::Realtime>().Room(); }

}

std::shared_ptr<PlayerState> Roster::GetPlayer(int actorNo) const {
    const auto* found = players.Find(actorNo);
    return found ? *found : nullptr;
}

std::vector<RankedPlayer> Roster::GetRanking() const {
    std::vector<RankedPlayer> ranking;
    for (const auto& [id, player] : players) ranking.push_back({player});
    const auto score = [](const RankedPlayer& ranked) { return ranked.player->score; };
    // The negated score puts the highest first; at equal scores, who got there earlier leads.
    std::ranges::stable_sort(ranking, {}, [&](const auto& it) { return std::pair(-score(it), it.player->scoredAt); });
    for (RankedPlayer& ranked : ranking) {
        // Equal scores share the place of the first among them, which needs the sorted order.
        // Scores 5, 3, 3, 1 give places 1, 2, 2, 4, and with 4 seats three of them win.
        const auto first = std::ranges::find(ranking, score(ranked), score);
        ranked.place = int(first - ranking.begin()) + 1;
        ranked.wins = ranked.place <= seats / 2;
    }
    return ranking;
}

RankedPlayer Roster::GetOwnRank() const {
    const auto ranking = GetRanking();
    const auto own = std::ranges::find(ranking, GetLocalPlayer(), &RankedPlayer::player);
    // Who isn't in the table counts as last and as not having won; the player in that answer is
    // null.
    return own == ranking.end() ? RankedPlayer{.place = int(ranking.size()), .wins = false} : *own;
}

bool Roster::HasReached(int actor, PlayerState::GameState end) const {
    const auto player = GetPlayer(actor);
    return player && player->gameState >= end;
}

bool Roster::HaveAllReached(PlayerState::GameState end) const {
    // People without an entry, or not yet at GameReady, hold nobody up.
    return !Room() || std::ranges::none_of(Room()->players, [&](int actor) {
        const auto player = GetPlayer(actor);
        return player && player->gameState >= PlayerState::GameState::GameReady && player->gameState < end;
    });
}

int Roster::GetBotAmount() { return Room() ? Room()->seats - int(Room()->players.size()) : 0; }

bool Roster::SpeaksFor(int actor, int multiId) {
    if (!Room()) return false;
    const bool isThere = std::ranges::find(Room()->players, multiId) != Room()->players.end();
    return actor == (isThere ? multiId : Room()->Master());
}

}
