#include "game/pvp/PvPMultiplayerClient.h"

#include "engine/core/Random.h"
#include "engine/core/Settings.h"
#include "game/backend/PlayFabConnection.h"
#include "game/content/GameDataHolder.h"
#include "game/content/PvPLeagueAI.h"
#include "game/content/PvpAIData.h"
#include "game/content/RankRangeData.h"
#include "game/content/StringManager.h"
#include "game/foundation/Global.h"
#include "game/foundation/ObjectStream.h"
#include "game/foundation/Phase.h"
#include "game/hud/MissionGUIController.h"
#include "game/pages/MenuActions.h"
#include "game/player/PlayerData.h"
#include "game/pvp/ArenaVersion.h"
#include "game/pvp/GameEvents.h"
#include "game/pvp/LeagueLook.h"
#include "game/pvp/MatchItems.h"
#include "game/pvp/MatchSettings.h"
#include "game/pvp/PvPGameController.h"
#include "game/pvp/PvPLoader.h"
#include "game/pvp/PvPPlayer.h"
#include "game/pvp/PvPSceneInitializer.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"

namespace game {

namespace {

using enum PlayerState::GameState;

constexpr const char* roomsKey = "rooms";  // the address, among the settings
constexpr int leagueCount = 8;
constexpr float countdown = 3.5f;  // seconds from the master's signal

constexpr float patience = 40;           // seconds that the master waits for each of the others, in all steps together
constexpr double longestQuiet = 55;      // seconds in which nobody gets further: then he leaves the master
constexpr double longestLag = 10;        // seconds by which players may begin after each other
constexpr std::size_t mostBadRooms = 2;  // then he makes his own

std::string RoomFilter(int league, int reach) {
    return "C0 BETWEEN " + std::to_string(std::max(league - reach, 1)) + " AND " +
           std::to_string(std::min(league + reach, leagueCount));
}

int ReachAfter(int looks) { return int(float(looks) / std::max(global<MatchSettings>().matchmakingExpandTime, 1.0f)); }

}

void PvPMultiplayerClient::Init() { Instance(); }

void PvPMultiplayerClient::MeetAt(std::string address) {
    auto& service = global<online::Realtime>();
    if (address == service.address) return;
    global<Settings>().SetText(roomsKey, address);
    service.address = std::move(address);
    service.Disconnect();
}

void PvPMultiplayerClient::Created() {
    service.onRooms.Add(this, [this](const std::vector<online::RoomState>& rooms) { roomList = rooms; });
    service.onFailed.Add(this, &PvPMultiplayerClient::EntryFailed);
    service.onJoined.Add(this, [this] {
        ownNumber = service.Actor();
        movedAt = service.Time();
        search = Start(WaitForPlayers());
    });
    service.onLeft.Add(this, &PvPMultiplayerClient::Clear);
    service.onDisconnected.Add(this, [this](online::Ending) { DropOut(); });
    service.onPlayerEntered.Add(this, [this](int) {
        if (int(service.Room()->players.size()) == service.Room()->seats) LoadGame();
    });
    service.onPlayerLeft.Add(this, &PvPMultiplayerClient::PlayerLeft);
    service.onNewMaster.Add(this, [this](int) { MasterChanged(); });
    service.onEvent.Add(this, &PvPMultiplayerClient::Hear);
    global<GameEvents>().onPlayerShoot.Add(this, [this](int shooter, bool hit) {
        if (const auto player = GetPlayer(shooter)) ++player->totalShots, player->shotInTarget += hit;
    });
    global<GameEvents>().onKill.Add(this, [this](int killer, int victim, float, DamageType) {
        if (const auto player = GetPlayer(killer)) ++player->kills;
        if (const auto player = GetPlayer(victim)) ++player->deaths;
    });
    if (service.address.empty()) service.address = global<Settings>().GetText(roomsKey);
    service.Connect(ArenaVersion());
}

void PvPMultiplayerClient::Frame() {
    for (const auto& [id, player] : players)
        if (player->playerInterface) player->playerInterface->ReturnInTime();
    service.Frame();
    GoOnWhenAllAreThere();
    if (IsWaitingForStep() && service.Time() > movedAt + longestQuiet) DropOut();
}

// However often a fighter scores in a frame, the others hear of it once.
void PvPMultiplayerClient::LateFrame() {
    for (const int id : std::exchange(sendScorePlayers, {}))
        if (const auto player = GetPlayer(id)) service.Raise(UpdateScore, {id, player->score});
    const auto own = GetLocalPlayer();  // after his points, which the others hear first
    if (own && own->gameState == MatchOver && HaveAllReached(MatchOver) && !std::exchange(isScoreSettled, true))
        service.Raise(ScoreSettled, {ownNumber});
}

// Finding others.

void PvPMultiplayerClient::SearchForGame(int customPlayerCount) {
    maxPlayers = customPlayerCount;
    failures = 0;
    loadsAtOnce = false;
    badRooms.clear();
    LeaveRoom();
    Clear();  // what was kept of a match that has ended
    PlayerData::CalculateCharacterStats();
    multiplayerStatus = MultiplayerStatus::Searching;
    service.Connect(ArenaVersion());
    if (!loadingPopup) ShowLoadingPopup();
    search = Start(Search(0));
    CallLater("TellOfWaiting", RandomReal(1, 2));
}

void PvPMultiplayerClient::InstantLoad() {
    if (!IsSearching()) SearchForGame();
    loadsAtOnce = true;
}

bool PvPMultiplayerClient::IsSearching() const {
    using enum MultiplayerStatus;
    return multiplayerStatus == Searching || multiplayerStatus == WaitingForPlayersToConnect;
}

void PvPMultiplayerClient::TellOfWaiting() {
    if (loadingPopup) loadingPopup->SetHeader("matching_popup_info2");
}

void PvPMultiplayerClient::ShowLoadingPopup() {
    if (!PopupManager::Instance()) return;
    MenuActions::DropPopups();
    loadingPopup = PopupFactory::ShowPvPLoadingPopup("matching_popup_info1", {this, [this] {
                                                                                  if (IsSearching()) LeaveRoom();
                                                                              }});
}

void PvPMultiplayerClient::LeaveRoom() {
    Stop(search);
    service.LeaveRoom();
    service.LeaveLobby();
    multiplayerStatus = MultiplayerStatus::Idle;
}

// Without a room that fits he makes his own at once. Else he waits for the next list, and takes the first that fits then,
// in leagues further and further away.
Sequence PvPMultiplayerClient::Search(float pause) {
    co_await Seconds(pause);
    co_await Until([this] { return service.IsReady(); });
    service.JoinLobby("PvP");
    const MatchSettings& settings = global<MatchSettings>();
    const int league = PvPLeague::GetPlayerLeagueNo();
    roomWaitTime = settings.matchmakingRoomWaitFound;
    for (int looks = 0; ReachAfter(looks) <= int(settings.matchmakingExpandLeagueLimit); ++looks) {
        roomList.reset();
        service.AskForRooms(RoomFilter(league, ReachAfter(looks)));
        co_await Until([this] { return roomList.has_value(); });
        const std::string room = FindRoom();
        if (looks == 0 && room.empty()) {
            roomWaitTime = settings.matchmakingRoomWaitNotFound;
            break;
        }
        if (looks > 0 && !room.empty()) co_return service.JoinRoom(room);
        co_await Seconds(settings.matchmakingQueryTime);
    }
    service.CreateRoom("Room " + std::to_string(RandomWhole(1, std::numeric_limits<int>::max())), maxPlayers,
                       {{"C0", league}}, {"C0"});
}

// The latest one with as many seats as he wants. Those before a bad one have been open for longer still.
std::string PvPMultiplayerClient::FindRoom() const {
    const auto found = std::ranges::find(*roomList, maxPlayers, &online::RoomState::seats);
    const bool isGood = found != roomList->end() && !badRooms.contains(found->name) && badRooms.size() < mostBadRooms;
    return isGood ? found->name : "";
}

// Who comes too late for a seat searches on. When the service has no room left he tries again, later each time, and in
// the end he is told.
void PvPMultiplayerClient::EntryFailed(online::Failure failure) {
    using enum online::Failure;
    if (failure == RoomIsFull || failure == RoomIsClosed || failure == NoSuchRoom) {
        search = Start(Search(0.5f));
        return;
    }
    constexpr int most = 5;
    if (++failures < most) {
        search = Start(Search(float(failures)));
        return;
    }
    LeaveRoom();
    if (BaseLoader::Instance()) {
        search = Start(GoBackToMenu(true));
        return;
    }
    const auto popups = PopupManager::Instance();
    if (!popups) return;
    popups->CloseAllPopups();
    PopupFactory::GenericErrorRetryPopup(int(failure), {}, {this, [this] { SearchForGame(maxPlayers); }},
                                         "OnJoinRoomFailed");
}

// Who waits alone looks further and further, and moves to a later room when he finds one: two who search at the same
// time would each sit in his own. In the end the game's own hunters take the free seats.
Sequence PvPMultiplayerClient::WaitForPlayers() {
    const MatchSettings& settings = global<MatchSettings>();
    multiplayerStatus = MultiplayerStatus::WaitingForPlayersToConnect;
    TellOfWaiting();
    const std::string own = service.Room()->name;
    const int league = PvPLeague::GetPlayerLeagueNo();
    const double since = service.Time();
    double askedAt = since;
    int looks = 0;
    while (!loadsAtOnce && service.Time() - since < roomWaitTime) {
        co_await NextFrame();
        if (service.Room()->players.size() > 1 || service.Time() - askedAt < settings.matchmakingQueryTime) continue;
        askedAt = service.Time();
        const int reach = std::min(ReachAfter(++looks), int(settings.matchmakingExpandLeagueLimit));
        roomList.reset();
        service.AskForRooms(RoomFilter(league, reach));
        co_await Until([this] { return roomList.has_value(); });
        const std::string later = FindRoom();
        if (later.empty() || later == own || service.Room()->players.size() > 1) continue;
        service.LeaveRoom();
        multiplayerStatus = MultiplayerStatus::Searching;
        co_return service.JoinRoom(later);
    }
    LoadGame();

    // The master, who has waited longer, should have begun.
    co_await Seconds(settings.matchmakingRoomWaitFound + 2);
    if (service.Room()->isOpen && !service.IsMaster()) AvoidRoom();
}

// Its master doesn't begin, or doesn't wait: he searches on.
void PvPMultiplayerClient::AvoidRoom() {
    badRooms.insert(service.Room()->name);
    service.LeaveRoom();
    multiplayerStatus = MultiplayerStatus::Searching;
    search = Start(Search(0));
}

void PvPMultiplayerClient::LoadGame() {
    if (multiplayerStatus != MultiplayerStatus::WaitingForPlayersToConnect || !service.IsMaster() ||
        !service.Room()->isOpen)
        return;
    service.CloseRoom();
    service.Raise(SyncPlayerData);
}

// The start. Each step begins with a signal of the master, which everybody hears at the same place of the room's order;
// what belongs to another step was sent before a reload, and is passed over.

void PvPMultiplayerClient::Hear(const online::RoomEvent& event) {
    if (event.sender == service.Room()->Master()) HearOfStep(event);
    HearOfPlayer(event);
}

void PvPMultiplayerClient::HearOfStep(const online::RoomEvent& event) {
    if (step + 1 == int(steps.size())) return;  // the match is on
    if (event.code == ReInitialize && hasSomebodyLeft) {
        Clear();
        if (service.IsMaster()) service.Raise(SyncPlayerData);
        return;
    }
    if (event.code != steps[std::size_t(step + 1)]) return;
    const auto level = PvPSceneInitializer::Instance();
    if (step >= 0 && !IsReady(ownNumber))  // the others wait no more; a level that nobody has entered serves the next
        return level && level->IsEntered() ? DropOut() : AvoidRoom();
    ++step;
    isNextAsked = false;
    movedAt = service.Time();
    switch (event.code) {
    case SyncPlayerData: return SendOwnData();
    case StartLoading: multiplayerStatus = MultiplayerStatus::LoadingMap; return LoadMap();
    case SpawnPlayers:
        multiplayerStatus = MultiplayerStatus::SpawnPlayers;
        if (level) level->SpawnHumanPlayer();
        return;
    case PrepareGame:
        if (level) level->PrepareGame();
        return;
    default: break;
    }
    multiplayerStatus = MultiplayerStatus::WaitForStart;
    const auto sent = ReadItems<double>(event.content);
    const double now = service.Time(), earliest = std::max(readyAt, now - longestLag);  // not without him
    startsAt = std::clamp((sent ? std::get<0>(*sent) : now) + countdown, earliest, now + countdown);
    if (level) level->StartGame(float(std::max(startsAt - now, 0.0)));
}

void PvPMultiplayerClient::HearOfPlayer(const online::RoomEvent& event) {
    if (event.code == SendPlayerData) return TakePlayerData(event);
    const int* id = event.content.empty() ? nullptr : std::get_if<int>(&event.content[0]);
    const std::shared_ptr<PlayerState> player = id && SpeaksFor(event.sender, *id) ? GetPlayer(*id) : nullptr;
    if (!player) return;
    switch (event.code) {
    case LevelLoaded:
        if (step == 1) Reach(*player, LeveLoaded);
        break;
    case SpawnedGun:
        if (step == 2 && ReadItems<int, int>(event.content)) Reach(*player, GunSpawned);
        break;
    case ReadySignal:
        if (step == 3) Reach(*player, GameReady);
        break;
    case Respawn: {
        const auto level = PvPGameController::Instance();
        const auto wanted = ReadItems<int, float>(event.content);
        if (wanted && service.IsMaster() && level && player->playerInterface && player->playerInterface->AwaitsPlace())
            player->playerInterface->SpawnAt(level->GetSpawnPoint(*id), std::get<1>(*wanted));
        break;
    }
    case UpdateScore:
        if (event.sender == service.Actor()) break;  // he may have more by now
        if (HasReached(event.sender, PointsFinal)) break;
        if (const auto score = ReadItems<int, int>(event.content)) player->TellScore(std::get<1>(*score));
        break;
    case MatchEnded:
        if (player->gameState == GameReady) Reach(*player, MatchOver);
        break;
    case ScoreSettled:
        if (player->gameState == MatchOver) Reach(*player, PointsFinal);
        break;
    default: break;
    }
}

void PvPMultiplayerClient::SendOwnData() {
    if (int(playerNamesCache.size()) < maxPlayers) playerNamesCache = global<GameDataHolder>().botNames;
    const auto* const player = PvPLeague::GetLocalPlayer();
    service.Raise(SendPlayerData, {service.Actor(), player ? player->score : 0, PlayFabConnection::GetPlayerName(),
                                   player ? player->region : std::string(), PvPLeague::GetPlayerRank().rankPosition,
                                   false, ObjectStream::Serialize(PlayerData::CalculateCharacterStats())});
}

void PvPMultiplayerClient::SendBotDataEvent(int actorId, int botDifficulty, const CharacterStats& characterStats) {
    std::string name;
    if (!playerNamesCache.empty()) {
        const auto drawn = playerNamesCache.begin() + RandomWhole(0, int(playerNamesCache.size()));
        name = *drawn;
        playerNamesCache.erase(drawn);
    }
    const PvpAIData* profile = std::as_const(global<GameDataHolder>().aiData).Find(botDifficulty);
    const auto own = GetLocalPlayer();
    service.Raise(SendPlayerData, {actorId, own ? own->trophies : 0, name, RandomCountry(),
                                   profile ? profile->RandomPvPRank() : PvPLeague::GetPlayerRank().rankPosition, true,
                                   ObjectStream::Serialize(characterStats)});
}

// People tell of themselves before the map loads, the master of his bots when they enter it; each once.
void PvPMultiplayerClient::TakePlayerData(const online::RoomEvent& event) {
    const auto data = ReadItems<int, int, std::string, std::string, int, bool, std::string>(event.content);
    if (!data) return;
    const auto& [id, trophies, name, region, rank, isBot, effects] = *data;
    const auto told = ObjectStream::Deserialize<CharacterStats>(effects);
    const int seats = service.Room()->seats;
    if (!SpeaksFor(event.sender, id) || isBot != (id >= firstBot) || id >= firstBot + seats || !told) return;
    if (step != (isBot ? 2 : 0) || players.Find(id) || int(players.Count()) == seats) return;
    const auto player = players[id] = std::make_shared<PlayerState>();
    player->actorId = id;
    Reach(*player, isBot ? GameReady : PlayerDataSend);
    player->trophies = std::clamp(trophies, 0, FairPlay::mostTrophies);
    player->name = FairPlay::NameOf(name);
    if (player->name.empty()) player->name = "Hunter " + std::to_string(id);
    player->regionCode = FairPlay::RegionOf(region);
    player->pvpRank = std::clamp(rank, 0, std::max(int(global<GameDataHolder>().rankData.Count()) - 1, 0));
    player->isAI = isBot;
    player->characterStats = FairPlay::EffectsOf(*told);
    if (const auto level = PvPSceneInitializer::Instance()) player->playerInterface = level->FindFighter(id);
    if (player->playerInterface) player->playerInterface->SetCharacterStats(player->characterStats);
    global<GameEvents>().onPlayerLoaded.Raise(player);
}

// A level that was made for a start that has been given up, and that nobody has entered, serves the next one too.
void PvPMultiplayerClient::LoadMap() {
    avgTrophies = 0;
    for (const auto& [id, player] : players) avgTrophies += float(player->trophies) / float(players.Count());
    if (isMapUnderWay) return;
    const auto level = PvPSceneInitializer::Instance();
    if (level && !level->IsEntered()) return service.Raise(LevelLoaded, {service.Actor()});
    if (level) level->StopAll();  // else it would tell the new loader that all is ready
    isMapUnderWay = true;
    PvPLeague::StartGame(avgTrophies);
    PvPLoader::Load();
}

void PvPMultiplayerClient::LevelStands() {
    isMapUnderWay = false;
    PvPLoader::TellOfWaiting();
    if (multiplayerStatus == MultiplayerStatus::LoadingMap && step == 1) service.Raise(LevelLoaded, {service.Actor()});
}

void PvPMultiplayerClient::SendWeaponSpawned(int object) { service.Raise(SpawnedGun, {service.Actor(), object}); }

void PvPMultiplayerClient::SendReadySignal() {
    readyAt = service.Time();
    service.Raise(ReadySignal, {service.Actor()});
}

void PvPMultiplayerClient::Reach(PlayerState& player, PlayerState::GameState state) {
    if (player.gameState >= state) return;
    player.gameState = state;
    movedAt = service.Time();
}

bool PvPMultiplayerClient::IsWaitingForStep() const {
    if (!service.Room() || step + 1 == int(steps.size())) return false;
    return step < 0 ? !service.Room()->isOpen : IsReady(ownNumber);
}

bool PvPMultiplayerClient::IsReady(int actor) const {
    static constexpr std::array needed = {PlayerDataSend, LeveLoaded, GunSpawned, GameReady};
    return HasReached(actor, needed[std::size_t(step)]);
}

// For the master.
void PvPMultiplayerClient::GoOnWhenAllAreThere() {
    if (!service.IsMaster() || isNextAsked || step < 0 || step + 1 >= int(steps.size())) return;
    if (!IsReady(ownNumber)) return;
    bool waits = false;
    for (const int actor : service.Room()->players)
        if (!IsReady(actor)) waits |= (waitedFor[actor] += FrameTime()) < patience;
    if (waits) return;
    isNextAsked = true;
    const Signal signal = steps[std::size_t(step + 1)];
    if (signal == StartGame) CallLater("RaiseStart", 1);
    else service.Raise(signal);
}

// Comings and goings.

void PvPMultiplayerClient::PlayerLeft(int actor) {
    hasSomebodyLeft = true;
    const auto player = GetPlayer(actor);
    if (step <= 0) {
        players.Remove(actor);  // a bot will have the seat
    } else if (player) {
        player->isAI = true;
        player->gameState = GameReady;  // nobody waits for him any more
        if (service.IsMaster() && player->playerInterface) player->playerInterface->ReInitAI();
        else if (service.IsMaster() && multiplayerStatus != MultiplayerStatus::WaitForStart) AskForReload();
    }
}

void PvPMultiplayerClient::MasterChanged() {
    if (!service.IsMaster()) return;
    roomWaitTime = global<MatchSettings>().matchmakingRoomWaitNotFound;
    switch (multiplayerStatus) {
    case MultiplayerStatus::WaitingForPlayersToConnect:
        if (!service.Room()->isOpen && step < 0) service.Raise(SyncPlayerData);  // the old master went between the two
        else if (service.Room()->isOpen) search = Start(WaitForPlayers());
        break;
    case MultiplayerStatus::LoadingMap:
    case MultiplayerStatus::SpawnPlayers: AskForReload(); break;
    default:
        for (const auto& [id, player] : players)
            if (player->isAI && player->playerInterface) player->playerInterface->ReInitAI();
    }
}

void PvPMultiplayerClient::AskForReload() {
    isNextAsked = true;  // no other step meanwhile
    service.Raise(ReInitialize);
}

// The connection is lost, the others were faster, or their master doesn't go on. A match that has ended stays won.
void PvPMultiplayerClient::DropOut() {
    const MultiplayerStatus was = multiplayerStatus;
    const bool hasEnded = was == MultiplayerStatus::WaitForStart && Phase::IsEndPending();
    if (was == MultiplayerStatus::Idle || hasEnded) return;
    service.LeaveRoom();
    Clear();
    if (BaseLoader::Instance()) search = Start(GoBackToMenu(true));
    else TellOfLoss();
}

void PvPMultiplayerClient::LeaveLoading() {
    if (multiplayerStatus == MultiplayerStatus::Idle) return;
    LeaveRoom();
    search = Start(GoBackToMenu(false));
}

// As soon as the map stands: two loads would get into each other's way.
Sequence PvPMultiplayerClient::GoBackToMenu(bool isTold) {
    co_await Until([this] { return !isMapUnderWay; });
    PvPLoader::DropOut(isTold);
}

void PvPMultiplayerClient::TellOfLoss() {
    const auto popups = PopupManager::Instance();
    popups->CloseAllPopups();
    if (Phase::Now() == LevelPhase::Match) MissionGUIController::OnInGamePopupShow();
    const bool isAmongFriends = !global<online::Realtime>().address.empty();
    popups->NewPopup(PopupType::Normal)
        ->SetHeader("pvp_disconnect_title")
        .SetBodyTemplate("Warning")
        .SetBodyLabel("Text",
                      StringManager::GetData(isAmongFriends ? "pvp_friends_silent" : "pvp_disconnect_description"))
        .SetButtons({{.labelId = "button_ok"}})
        .SetOnClose({nullptr,
                     [] {
                         if (const auto level = PvPGameController::Instance()) level->ExitGame();
                     }})
        .Finish();
}

void PvPMultiplayerClient::Clear() {
    Stop(search);
    CancelCalls();
    players = {};
    sendScorePlayers.clear();
    waitedFor.clear();
    step = -1;
    isNextAsked = hasSomebodyLeft = isScoreSettled = false;
    movedAt = service.Time();
    if (!service.Room()) multiplayerStatus = MultiplayerStatus::Idle;
}

// The match.

std::shared_ptr<PlayerState> PvPMultiplayerClient::GetPlayer(int actorNo) const {
    const auto* found = players.Find(actorNo);
    return found ? *found : nullptr;
}

std::shared_ptr<PlayerState> PvPMultiplayerClient::GetLocalPlayer() const { return GetPlayer(ownNumber); }

std::vector<RankedPlayer> PvPMultiplayerClient::GetRanking() const {
    std::vector<RankedPlayer> ranking;
    for (const auto& [id, player] : players) ranking.push_back({player});
    const auto score = [](const RankedPlayer& ranked) { return ranked.player->score; };
    std::ranges::stable_sort(ranking, {}, [&](const auto& it) { return std::pair(-score(it), it.player->scoredAt); });
    for (RankedPlayer& ranked : ranking) {
        const auto first = std::ranges::find(ranking, score(ranked), score);
        ranked.place = int(first - ranking.begin()) + 1;
        ranked.wins = ranked.place <= maxPlayers / 2;
    }
    return ranking;
}

RankedPlayer PvPMultiplayerClient::GetOwnRank() const {
    const auto ranking = GetRanking();
    const auto own = std::ranges::find(ranking, GetLocalPlayer(), &RankedPlayer::player);
    return own == ranking.end() ? RankedPlayer{.place = int(ranking.size()), .wins = false} : *own;
}

int PvPMultiplayerClient::GetBotAmount() const {
    return service.Room() ? service.Room()->seats - int(service.Room()->players.size()) : 0;
}

int PvPMultiplayerClient::GetBotDifficulty() const {
    const PvPLeagueAI* league = std::as_const(global<GameDataHolder>().leagueAI).Find(PvPLeague::GetPlayerLeagueNo());
    return league ? league->RandomDifficulty() : 1;
}

bool PvPMultiplayerClient::SpeaksFor(int actor, int multiId) const {
    const online::RoomState* room = service.Room();
    if (!room) return false;
    const bool isThere = std::ranges::find(room->players, multiId) != room->players.end();
    return actor == (isThere ? multiId : room->Master());
}

void PvPMultiplayerClient::RespawnPlayer(int multiId, float respawnTime) {
    service.Raise(Respawn, {multiId, respawnTime});
}

void PvPMultiplayerClient::SendScore(int multId, PvPLeague::PvPEventPoints type, int score) {
    const auto player = GetPlayer(multId);
    if (!player) return;
    player->AddScore(type, score);
    sendScorePlayers.insert(multId);
}

void PvPMultiplayerClient::SendMatchEnded() { service.Raise(MatchEnded, {ownNumber}); }

bool PvPMultiplayerClient::HasReached(int actor, PlayerState::GameState end) const {
    const auto player = GetPlayer(actor);
    return player && player->gameState >= end;
}

bool PvPMultiplayerClient::HaveAllReached(PlayerState::GameState end) const {
    return !service.Room() || std::ranges::none_of(service.Room()->players, [&](int actor) {
        const auto player = GetPlayer(actor);
        return player && player->gameState >= GameReady && player->gameState < end;
    });
}

void PvPMultiplayerClient::RaiseStart() { service.Raise(StartGame, {service.Time()}); }

DESCRIBE(PvPMultiplayerClient, Component) {
    UNSAVED(multiplayerStatus);
    OPERATIONS(RaiseStart, TellOfWaiting);
}

}
