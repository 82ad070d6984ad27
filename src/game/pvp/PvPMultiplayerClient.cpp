/*
 * Takes the players of a room from the search to a running match and keeps their states and scores
 * in the Roster. Events of the room come in through Hear: signals of the master move step forward
 * in HearOfStep, reports about players go to HearOfPlayer. The master's GoOnWhenAllAreThere raises
 * the next signal when all are ready or have been waited for long enough, and he too moves on only
 * when he hears it. Clear goes back to before the first step, for a new search or a repeated
 * start. A lost connection or a start that got stuck ends in DropOut.
 */
#include "game/pvp/PvPMultiplayerClient.h"

#include "engine/core/Random.h"
#include "engine/core/Settings.h"
#include "game/character/CharacterStats.h"
#include "game/content/GameDataHolder.h"
#include "game/content/PvpAIData.h"
#include "game/content/RankRangeData.h"
#include "game/content/StringManager.h"
#include "game/foundation/Global.h"
#include "game/foundation/ObjectStream.h"
#include "game/foundation/Phase.h"
#include "game/hud/MissionGUIController.h"
#include "game/player/PlayerData.h"
#include "game/pvp/ArenaVersion.h"
#include "game/pvp/GameEvents.h"
#include "game/pvp/LeagueLook.h"
#include "game/pvp/MatchItems.h"
#include "game/pvp/MatchSignals.h"
#include "game/pvp/PvPGameController.h"
#include "game/pvp/PvPLoader.h"
#include "game/pvp/PvPPlayer.h"
#include "game/pvp/PvPSceneInitializer.h"
#include "game/pvp/RoomSearch.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"

namespace game {

namespace {

using enum PlayerState::GameState;

constexpr const char* roomsKey = "rooms";  // the address, among the settings
constexpr float countdown = 3.5f;          // seconds from the master's signal

constexpr float patience = 40;      // seconds that the master waits for each of the others, in all steps together
// Has to stay above patience: a master may wait 40 seconds for somebody and 1 more before
// StartGame, and the others mustn't take that for silence.
constexpr float longestQuiet = 55;  // seconds in which nobody gets further: then he leaves the master
constexpr double longestLag = 10;   // seconds by which players may begin after each other

// Each begins with its signal from the master.
constexpr std::array steps = {SyncPlayerData, StartLoading, SpawnPlayers, PrepareGame, StartGame};

}

void PvPMultiplayerClient::Init() { Instance(); }

void PvPMultiplayerClient::MeetAt(std::string address) {
    auto& service = global<online::Realtime>();
    std::erase(address, ' ');  // of a text that was copied
    // Compared after the spaces are gone, so that entering the same address again doesn't cut a
    // running connection.
    if (address == service.address) return;
    global<Settings>().SetText(roomsKey, address);
    service.address = std::move(address);
    service.Disconnect();
}

void PvPMultiplayerClient::Created() {
    search = Owner().Add<RoomSearch>();
    search->onGivenUp.Add(this, &PvPMultiplayerClient::SearchFailed);
    service.onJoined.Add(this, [this] {
        roster.ownNumber = service.Actor();
        quietFor = 0;
        multiplayerStatus = MultiplayerStatus::WaitingForPlayersToConnect;
        TellOfWaiting();
        search->WaitForPlayers();
    });
    service.onLeft.Add(this, &PvPMultiplayerClient::Clear);
    service.onDisconnected.Add(this, [this](online::Ending) { DropOut(); });
    service.onPlayerLeft.Add(this, &PvPMultiplayerClient::PlayerLeft);
    service.onNewMaster.Add(this, [this](int) { MasterChanged(); });
    service.onEvent.Add(this, &PvPMultiplayerClient::Hear);
    global<GameEvents>().onPlayerShoot.Add(this, [this](int shooter, bool hit) {
        if (const auto player = roster.GetPlayer(shooter)) ++player->totalShots, player->shotInTarget += hit;
    });
    global<GameEvents>().onKill.Add(this, [this](int killer, int victim, float, DamageType) {
        // PvPPlayer::Die passes -1 as the killer when nobody gets the credit; then only the death
        // is to be counted.
        if (const auto player = roster.GetPlayer(killer)) ++player->kills;
        if (const auto player = roster.GetPlayer(victim)) ++player->deaths;
    });
    // An address that MeetAt has set already goes before the saved one. It must be known before
    // Connect.
    if (service.address.empty()) service.address = global<Settings>().GetText(roomsKey);
    service.Connect(ArenaVersion());
}

void PvPMultiplayerClient::Frame() {
    for (const auto& [id, player] : roster.players)
        if (player->playerInterface) player->playerInterface->ReturnInTime();
    service.Frame();
    GoOnWhenAllAreThere();
    // The time is added only while he waits for a step, since the left side is tested first. Reach
    // and each new step set it back to 0.
    if (IsWaitingForStep() && (quietFor += FrameTime()) > longestQuiet) DropOut();
}

// However often a fighter scores in a frame, the others hear of it once.
void PvPMultiplayerClient::LateFrame() {
    // The set is emptied as it is taken, and the whole score is sent, not the gain: three gains in
    // one frame make one UpdateScore with the final sum.
    for (const int id : std::exchange(sendScorePlayers, {}))
        if (const auto player = roster.GetPlayer(id)) service.Raise(UpdateScore, {id, player->score});
    const auto own = roster.GetLocalPlayer();  // after his points, which the others hear first
    // The exchange stands last, so the flag is set only once all other conditions hold, and the
    // signal goes out once. It must follow the scores above, because HearOfPlayer takes no score
    // from a sender who has reached PointsFinal.
    if (own && own->gameState == MatchOver && roster.HaveAllReached(MatchOver) && !std::exchange(isScoreSettled, true))
        service.Raise(ScoreSettled, {roster.ownNumber});
}

// Finding others.

void PvPMultiplayerClient::SearchForGame(std::optional<int> customPlayerCount) {
    LeaveRoom();
    Clear();  // what was kept of a match that has ended
    // Clear leaves the number of seats alone, so the retry in SearchFailed, which names none,
    // looks for a match of the same size.
    roster.seats = customPlayerCount.value_or(roster.seats);
    CharacterStats::Calculate();
    multiplayerStatus = MultiplayerStatus::Searching;
    service.Connect(ArenaVersion());
    if (!loadingPopup) ShowLoadingPopup();
    search->Begin(roster.seats);
    // Must come after Clear, which cancels pending calls.
    CallLater(&PvPMultiplayerClient::TellOfWaiting, RandomReal(1, 2));
}

void PvPMultiplayerClient::InstantLoad() { search->LoadAtOnce(); }

bool PvPMultiplayerClient::IsSearching() const {
    using enum MultiplayerStatus;
    return multiplayerStatus == Searching || multiplayerStatus == WaitingForPlayersToConnect;
}

void PvPMultiplayerClient::TellOfWaiting() {
    if (loadingPopup) loadingPopup->SetHeader("matching_popup_info2");
}

void PvPMultiplayerClient::ShowLoadingPopup() {
    const auto popups = PopupManager::Instance();
    if (!popups) return;
    popups->CloseAllPopups();
    loadingPopup = PopupFactory::ShowPvPLoadingPopup("matching_popup_info1", {this, [this] {
                                                                                  // LoadMap closes this popup when the status is
                                                                                  // LoadingMap already; the check keeps the player in
                                                                                  // the room then.
                                                                                  if (IsSearching()) LeaveRoom();
                                                                              }});
}

// Also stops a return to the menu that is under way, so callers who want one start it afterwards.
// With the status at Idle, a later loss of the connection passes through DropOut without a
// message.
void PvPMultiplayerClient::LeaveRoom() {
    search->End();
    Stop(goingBack);
    service.LeaveRoom();
    service.LeaveLobby();
    multiplayerStatus = MultiplayerStatus::Idle;
}

void PvPMultiplayerClient::SearchFailed(online::Failure failure) {
    LeaveRoom();
    if (BaseLoader::AwaitsLevel()) {
        goingBack = Start(GoBackToMenu(true));
        return;
    }
    const auto popups = PopupManager::Instance();
    if (!popups) return;
    popups->CloseAllPopups();
    PopupFactory::GenericErrorRetryPopup(int(failure), {}, {this, [this] { SearchForGame(); }}, "OnJoinRoomFailed");
}

// The start. Each step begins with a signal of the master, which everybody hears at the same place of the room's order;
// what belongs to another step was sent before a reload, and is passed over.

void PvPMultiplayerClient::Hear(const online::RoomEvent& event) {
    // Only the present master can move the start on. What is said of a player may come from
    // anybody, but HearOfPlayer checks that the sender speaks for that player.
    if (event.sender == service.Room()->Master()) HearOfStep(event);
    HearOfPlayer(event);
}

void PvPMultiplayerClient::HearOfStep(const online::RoomEvent& event) {
    // Also guards the index below: at step 4 there is no steps[5].
    if (step + 1 == int(steps.size())) return;  // the match is on
    // Clear sets hasSomebodyLeft to false, so a second ReInitialize for the same departure is
    // passed over.
    if (event.code == ReInitialize && hasSomebodyLeft) {
        Clear();
        if (service.IsMaster()) service.Raise(SyncPlayerData);
        return;
    }
    if (event.code != steps[std::size_t(step + 1)]) return;
    const auto level = PvPSceneInitializer::Current();
    // Step is tested first because IsReady uses it as an index. For example, SpawnPlayers heard at
    // step 1 before his own LevelLoaded means that the master has gone on without him.
    if (step >= 0 &&
        !IsReady(roster.ownNumber))  // the others wait no more; a level that nobody has entered serves the next
        return level && level->IsEntered() ? DropOut() : search->AvoidRoom();
    ++step;
    isNextAsked = false;
    quietFor = 0;
    switch (event.code) {
    case SyncPlayerData: return SendOwnData();
    case StartLoading:
        // A repeated start finds LoadingMap or SpawnPlayers here, since Clear keeps the status
        // while there is a room.
        if (std::exchange(multiplayerStatus, MultiplayerStatus::LoadingMap) ==
            MultiplayerStatus::WaitingForPlayersToConnect)
            TellLeague();  // once, also when the start begins anew
        return LoadMap();
    case SpawnPlayers: multiplayerStatus = MultiplayerStatus::SpawnPlayers; return level->SpawnHumanPlayer();
    case PrepareGame: return level->PrepareGame();
    default: break;
    }
    multiplayerStatus = MultiplayerStatus::WaitForStart;
    const auto sent = ReadItems<double>(event.content);
    const double now = service.Time(), earliest = std::max(readyAt, now - longestLag);  // not without him
    // Counted from the sending time, so that all begin together: sent at 100 and heard at 100.2,
    // the match starts at 103.5, in 3.3 seconds. Heard at 115 by somebody ready since 90, it
    // counts as begun at 105, not 103.5. The upper bound keeps a wrong time from delaying him
    // beyond the countdown.
    roster.startsAt = std::clamp((sent ? std::get<0>(*sent) : now) + countdown, earliest, now + countdown);
    level->StartGame(float(std::max(roster.startsAt - now, 0.0)));
}

void PvPMultiplayerClient::HearOfPlayer(const online::RoomEvent& event) {
    // Handled before the lookup below, as this player isn't in the roster yet.
    if (event.code == SendPlayerData) return TakePlayerData(event);
    const int* id = event.content.empty() ? nullptr : std::get_if<int>(&event.content[0]);
    const std::shared_ptr<PlayerState> player =
        id && Roster::SpeaksFor(event.sender, *id) ? roster.GetPlayer(*id) : nullptr;
    if (!player) return;
    switch (event.code) {
    case LevelLoaded:
        // The step is checked so that a report from before a repeated start doesn't count for the
        // new one.
        if (step == 1) Reach(*player, LeveLoaded);
        break;
    case SpawnedGun:
        if (step == 2 && ReadItems<int, int>(event.content)) Reach(*player, GunSpawned);
        break;
    case ReadySignal:
        if (step == 3) Reach(*player, GameReady);
        break;
    case Respawn: {
        const auto wanted = ReadItems<int, float>(event.content);
        // Everybody hears the request, but only the master hands out places.
        if (wanted && service.IsMaster() && player->playerInterface && player->playerInterface->AwaitsPlace())
            player->playerInterface->SpawnAt(PvPGameController::Current()->GetSpawnPoint(*id), std::get<1>(*wanted));
        break;
    }
    case UpdateScore: {
        const auto score = ReadItems<int, int>(event.content);
        if (!score || roster.HasReached(event.sender, PointsFinal)) break;
        player->sharedScore = std::get<1>(*score);
        if (event.sender != service.Actor()) player->TellScore(player->sharedScore);  // he himself may have more by now
        break;
    }
    case MatchEnded:
        // A player goes from GameReady to MatchOver to PointsFinal in this order; an end that is
        // reported earlier is ignored.
        if (player->gameState == GameReady) Reach(*player, MatchOver);
        break;
    case ScoreSettled:
        if (player->gameState == MatchOver) Reach(*player, PointsFinal);
        break;
    default: break;
    }
}

void PvPMultiplayerClient::SendOwnData() {
    // Refilled before any bot draws a name: with 6 seats and 5 names left, the whole list is taken
    // again. Everybody does this, since anybody may become the master.
    if (int(playerNamesCache.size()) < roster.seats) playerNamesCache = global<GameDataHolder>().botNames;
    const auto* const player = PvPLeague::GetLocalPlayer();
    service.Raise(SendPlayerData, {service.Actor(), player ? player->score : 0, PlayFabConnection::GetPlayerName(),
                                   player ? player->region : std::string(), PvPLeague::GetPlayerRank().rankPosition,
                                   false, ObjectStream::Serialize(*CharacterStats::InPlay())});
}

void PvPMultiplayerClient::SendBotDataEvent(int actorId, int botDifficulty, const CharacterStats& characterStats) {
    std::string name;
    if (!playerNamesCache.empty()) {
        // The upper end must be exclusive, as the result is used as an offset into the list.
        // Erasing the name keeps it from being drawn twice.
        const auto drawn = playerNamesCache.begin() + RandomWhole(0, int(playerNamesCache.size()));
        name = *drawn;
        playerNamesCache.erase(drawn);
    }
    const PvpAIData* profile = std::as_const(global<GameDataHolder>().aiData).Find(botDifficulty);
    const auto own = roster.GetLocalPlayer();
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
    // With 4 seats, bots can have the numbers firstBot to firstBot + 3, and the flag must agree
    // with the number. All checks come before the entry is made, so a refused message leaves no
    // trace in the roster.
    if (!Roster::SpeaksFor(event.sender, id) || isBot != (id >= firstBot) || id >= firstBot + seats || !told) return;
    if (step != (isBot ? 2 : 0) || roster.players.Find(id) || int(roster.players.Count()) == seats) return;
    const auto player = roster.players[id] = std::make_shared<PlayerState>();
    player->actorId = id;
    Reach(*player, isBot ? GameReady : PlayerDataSend);
    player->trophies = std::clamp(trophies, 0, FairPlay::mostTrophies);
    player->name = FairPlay::NameOf(name);
    if (player->name.empty()) player->name = "Hunter " + std::to_string(id);
    player->regionCode = FairPlay::RegionOf(region);
    // The highest rank is the last index of the table; an empty table gives 0.
    player->pvpRank = std::clamp(rank, 0, std::max(int(global<GameDataHolder>().rankData.Count()) - 1, 0));
    player->isAI = isBot;
    player->characterStats = FairPlay::EffectsOf(*told);
    // The fighter may stand before his data arrives or after it. This links them in the first
    // case, PvPPlayer::Init in the second.
    if (const auto level = PvPSceneInitializer::Current()) player->playerInterface = level->FindFighter(id);
    if (player->playerInterface) player->playerInterface->SetCharacterStats(player->characterStats);
    // Raised last, because listeners such as the loading screen read the finished entry.
    global<GameEvents>().onPlayerLoaded.Raise(player);
}

void PvPMultiplayerClient::TellLeague() {
    // The loop adds each player's share: 100 and 300 trophies give 50 + 150 = 200. Bots aren't in
    // the roster at this step, so only people count.
    roster.avgTrophies = 0;
    for (const auto& [id, player] : roster.players)
        roster.avgTrophies += float(player->trophies) / float(roster.players.Count());
    PvPLeague::StartGame(roster.avgTrophies);
}

// A level that was made for a start that has been given up, and that nobody has entered, serves the next one too.
void PvPMultiplayerClient::LoadMap() {
    // The load that is running serves the new start too: LevelStands reports it if step 1 has been
    // reached by then.
    if (isMapUnderWay) return;
    const auto level = PvPSceneInitializer::Current();
    if (level && !level->IsEntered()) return service.Raise(LevelLoaded, {service.Actor()});
    if (level) level->StopAll();  // else it would tell the new loader that all is ready
    isMapUnderWay = true;
    PvPLoader::Load();
    if (loadingPopup) loadingPopup->ForceClose();
}

void PvPMultiplayerClient::LevelStands() {
    isMapUnderWay = false;
    PvPLoader::TellOfWaiting();
    // After a start that was given up, step is no longer 1 and nothing is sent; LoadMap reports
    // the standing level when the next start asks for it.
    if (multiplayerStatus == MultiplayerStatus::LoadingMap && step == 1) service.Raise(LevelLoaded, {service.Actor()});
}

void PvPMultiplayerClient::SendWeaponSpawned(int object) { service.Raise(SpawnedGun, {service.Actor(), object}); }

void PvPMultiplayerClient::SendReadySignal() {
    // HearOfStep uses this as the earliest moment at which the match may begin for him.
    readyAt = service.Time();
    service.Raise(ReadySignal, {service.Actor()});
}

void PvPMultiplayerClient::Reach(PlayerState& player, PlayerState::GameState state) {
    // States only rise, so a repeated or late report changes nothing and doesn't pass for progress
    // in quietFor.
    if (player.gameState >= state) return;
    player.gameState = state;
    quietFor = 0;
}

bool PvPMultiplayerClient::IsWaitingForStep() const {
    if (!service.Room() || step + 1 == int(steps.size())) return false;
    // An open room may wait for players as long as it likes; once closed, the first signal is due.
    // Later his own slowness doesn't count, only the time after he is ready.
    return step < 0 ? !service.Room()->isOpen : IsReady(roster.ownNumber);
}

bool PvPMultiplayerClient::IsReady(int actor) const {
    // One entry for each step from 0 to 3: at step 2, for instance, GunSpawned is needed for
    // PrepareGame. Callers must rule out -1 and the last step.
    static constexpr std::array needed = {PlayerDataSend, LeveLoaded, GunSpawned, GameReady};
    return roster.HasReached(actor, needed[std::size_t(step)]);
}

// For the master.
void PvPMultiplayerClient::GoOnWhenAllAreThere() {
    if (!service.IsMaster() || isNextAsked || step < 0 || step + 1 >= int(steps.size())) return;
    if (!IsReady(roster.ownNumber)) return;
    bool waits = false;
    for (const int actor : service.Room()->players)
        if (!IsReady(actor)) waits |= (waitedFor[actor] += FrameTime()) < patience;
    if (waits) return;
    // Set before the delayed call too, else each frame of that second would ask for another start.
    isNextAsked = true;
    const MatchSignal signal = steps[std::size_t(step + 1)];
    if (signal == StartGame) CallLater(&PvPMultiplayerClient::RaiseStart, 1);
    else service.Raise(signal);
}

// Comings and goings.

void PvPMultiplayerClient::PlayerLeft(int actor) {
    hasSomebodyLeft = true;
    const auto player = roster.GetPlayer(actor);
    if (step <= 0) {
        roster.players.Remove(actor);  // a bot will have the seat
    } else if (player) {
        player->isAI = true;
        // Set directly, as this may be a step back, which Reach refuses.
        player->gameState = GameReady;  // nobody waits for him any more
        // A fighter who stands is taken over by the AI. Without one there is nothing to take over,
        // so the start is repeated and a bot can get the seat.
        if (service.IsMaster() && player->playerInterface) player->playerInterface->ReInitAI();
        else if (service.IsMaster() && multiplayerStatus != MultiplayerStatus::WaitForStart) AskForReload();
    }
}

void PvPMultiplayerClient::MasterChanged() {
    if (!service.IsMaster()) return;
    switch (multiplayerStatus) {
    case MultiplayerStatus::WaitingForPlayersToConnect:
        // GoOnWhenAllAreThere does nothing before step 0, so the first signal must be raised here.
        // At step 0 it goes on by itself for the new master.
        if (!service.Room()->isOpen && step < 0) service.Raise(SyncPlayerData);  // the old master went between the two
        else if (service.Room()->isOpen) search->Lead();
        break;
    case MultiplayerStatus::LoadingMap:
    case MultiplayerStatus::SpawnPlayers: AskForReload(); break;
    default:
        for (const auto& [id, player] : roster.players)
            if (player->isAI && player->playerInterface) player->playerInterface->ReInitAI();
    }
}

void PvPMultiplayerClient::AskForReload() {
    isNextAsked = true;  // no other step meanwhile
    service.Raise(ReInitialize);
}

// The connection is lost, the others were faster, or their master doesn't go on. A match that has ended stays won; of
// its bots' points those count that the others have heard of, too.
void PvPMultiplayerClient::DropOut() {
    search->End();
    // Read before Clear below can change it.
    const MultiplayerStatus was = multiplayerStatus;
    const bool hasEnded = was == MultiplayerStatus::WaitForStart && Phase::IsEndPending();
    if (hasEnded)
        for (const auto& [id, player] : roster.players)
            if (player->isAI) player->score = std::clamp(player->sharedScore, 0, player->score);
    if (was == MultiplayerStatus::Idle || hasEnded) return;
    service.LeaveRoom();
    Clear();
    // Started after Clear, which would stop it.
    if (BaseLoader::AwaitsLevel()) goingBack = Start(GoBackToMenu(true));
    else TellOfLoss();
}

void PvPMultiplayerClient::LeaveLoading() {
    // Makes a second call harmless while the return still waits for the map.
    if (multiplayerStatus == MultiplayerStatus::Idle) return;
    LeaveRoom();
    goingBack = Start(GoBackToMenu(false));
}

// As soon as the map stands: two loads would get into each other's way.
Sequence PvPMultiplayerClient::GoBackToMenu(bool isTold) {
    // Only LevelStands ends this wait; Clear leaves isMapUnderWay as it is, because the load goes
    // on.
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
                         if (const auto level = PvPGameController::Current()) level->ExitGame();
                     }})
        .Finish();
}

void PvPMultiplayerClient::Clear() {
    search->Pause();
    Stop(goingBack);
    // Drops a start that RaiseStart was about to signal, among others.
    CancelCalls();
    roster.players = {};
    sendScorePlayers.clear();
    waitedFor.clear();
    step = -1;
    isNextAsked = hasSomebodyLeft = isScoreSettled = false;
    quietFor = 0;
    // While there is a room the start is being repeated, and the status must still tell how far
    // the first one got.
    if (!service.Room()) multiplayerStatus = search->IsOn() ? MultiplayerStatus::Searching : MultiplayerStatus::Idle;
}

// The match.

void PvPMultiplayerClient::RespawnPlayer(int multiId, float respawnTime) {
    // The master answers with PvPPlayer::SpawnAt; if no answer comes, ReturnInTime takes a place
    // without him.
    service.Raise(Respawn, {multiId, respawnTime});
}

void PvPMultiplayerClient::SendScore(int multId, PvPLeague::PvPEventPoints type, int score) {
    const auto player = roster.GetPlayer(multId);
    if (!player) return;
    // Counts here at once; the others hear the new sum from LateFrame.
    player->AddScore(type, score);
    sendScorePlayers.insert(multId);
}

// His own state becomes MatchOver only when this signal comes back through HearOfPlayer.
void PvPMultiplayerClient::SendMatchEnded() { service.Raise(MatchEnded, {roster.ownNumber}); }

void PvPMultiplayerClient::RaiseStart() { service.Raise(StartGame, {service.Time()}); }

DESCRIBE(PvPMultiplayerClient, Component) { UNSAVED(multiplayerStatus); }

}
