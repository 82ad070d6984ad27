#include "game/pvp/RoomSearch.h"

#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "game/pvp/MatchSettings.h"
#include "game/pvp/MatchSignals.h"
#include "game/pvp/PvPLeague.h"

namespace game {

namespace {

constexpr int leagueCount = 8;
constexpr std::size_t mostBadRooms = 2;  // then he makes his own

std::string RoomFilter(int league, int reach) {
    return "C0 BETWEEN " + std::to_string(std::max(league - reach, 1)) + " AND " +
           std::to_string(std::min(league + reach, leagueCount));
}

bool IsFull(const online::RoomState& room) { return int(room.players.size()) == room.seats; }

int ReachAfter(int looks) { return looks / std::max(int(std::ceil(global<MatchSettings>().matchmakingExpandTime)), 1); }

}

void RoomSearch::Created() {
    service.onRooms.Add(this, [this](const std::vector<online::RoomState>& rooms) { roomList = rooms; });
    service.onFailed.Add(this, &RoomSearch::EntryFailed);
    service.onPlayerEntered.Add(this, [this](int) {
        if (IsFull(*service.Room())) CloseRoom();
    });
}

void RoomSearch::Begin(int seatCount) {
    isOn = true;
    seats = seatCount;
    failures = 0;
    loadsAtOnce = false;
    badRooms.clear();
    run = Start(Search(0));
}

void RoomSearch::End() {
    isOn = false;
    Stop(run);
}

// Without a room that fits he makes his own at once. Else he waits for the next list, and takes the first that fits then,
// in leagues further and further away. The first list doesn't count among the looks after which more are taken in.
Sequence RoomSearch::Search(float pause) {
    co_await Seconds(pause);
    co_await Until([this] { return service.IsReady(); });
    service.JoinLobby("PvP");
    const MatchSettings& settings = global<MatchSettings>();
    const int league = PvPLeague::GetPlayerLeagueNo();
    roomWaitTime = settings.matchmakingRoomWaitFound;
    for (int looks = 0; ReachAfter(looks) <= RoundToInt(settings.matchmakingExpandLeagueLimit); ++looks) {
        roomList.reset();
        service.AskForRooms(RoomFilter(league, ReachAfter(std::max(looks - 1, 0))));
        co_await Until([this] { return roomList.has_value(); });
        const std::string room = FindRoom();
        if (loadsAtOnce || (looks == 0 && room.empty())) {
            roomWaitTime = settings.matchmakingRoomWaitNotFound;
            break;
        }
        if (looks > 0 && !room.empty()) co_return service.JoinRoom(room);
        co_await Seconds(settings.matchmakingQueryTime);
    }
    service.CreateRoom("Room " + std::to_string(RandomWhole(1, std::numeric_limits<int>::max())), seats,
                       {{"C0", league}}, {"C0"});
}

// The latest one with as many seats as he wants. Those before a bad one have been open for longer still.
std::string RoomSearch::FindRoom() const {
    const auto found = std::ranges::find(*roomList, seats, &online::RoomState::seats);
    const bool isGood = found != roomList->end() && !badRooms.contains(found->name) && badRooms.size() < mostBadRooms;
    return isGood ? found->name : "";
}

// Who comes too late for a seat searches on. When the service has no room left he tries again, later each time, and in
// the end he is told.
void RoomSearch::EntryFailed(online::Failure failure) {
    using enum online::Failure;
    constexpr int most = 5;
    if (failure == RoomIsFull || failure == RoomIsClosed || failure == NoSuchRoom) run = Start(Search(0.5f));
    else if (++failures < most) run = Start(Search(float(failures)));
    else onGivenUp.Raise(failure);
}

void RoomSearch::WaitForPlayers() {
    Stop(run);  // as a guest he has waited already
    run = Start(Wait());
}

// Who waits alone looks further and further, and moves to a later room when he finds one: two who search at the same
// time would each sit in his own. In the end the game's own hunters take the free seats.
Sequence RoomSearch::Wait() {
    const MatchSettings& settings = global<MatchSettings>();
    const std::string own = service.Room()->name;
    const int league = PvPLeague::GetPlayerLeagueNo();
    const float pause = std::max(settings.matchmakingQueryTime, 0.2f);  // the server cuts off who asks without a stop
    const double since = service.Time();
    double askedAt = since;
    int looks = 0;
    while (!loadsAtOnce && !IsFull(*service.Room()) && service.Time() - since < roomWaitTime) {
        co_await NextFrame();
        if (service.Room()->players.size() > 1 || service.Time() - askedAt < pause) continue;
        askedAt = service.Time();
        const int reach = std::min(ReachAfter(++looks), RoundToInt(settings.matchmakingExpandLeagueLimit));
        roomList.reset();
        service.AskForRooms(RoomFilter(league, reach));
        co_await Until([this] { return roomList.has_value(); });
        const std::string later = FindRoom();
        if (later.empty() || later == own || service.Room()->players.size() > 1) continue;
        service.LeaveRoom();
        co_return service.JoinRoom(later);
    }
    CloseRoom();

    // The master, who has waited longer, should have begun.
    co_await Seconds(std::max(settings.matchmakingRoomWaitFound, settings.matchmakingRoomWaitNotFound) + 2);
    if (service.Room()->isOpen && !service.IsMaster()) AvoidRoom();
}

void RoomSearch::CloseRoom() {
    if (!service.IsMaster() || !service.Room()->isOpen) return;
    service.CloseRoom();
    service.Raise(SyncPlayerData);
}

void RoomSearch::Lead() {
    roomWaitTime = global<MatchSettings>().matchmakingRoomWaitNotFound;
    WaitForPlayers();
}

void RoomSearch::AvoidRoom() {
    badRooms.insert(service.Room()->name);
    service.LeaveRoom();
    run = Start(Search(0));
}

DESCRIBE(RoomSearch, Component) {}

}
