/*
 * Brings a match's level up step by step and ties the room's shared objects to the fighters on
 * this machine. Setting up starts by itself; entering the player, preparing and starting the match
 * are separate steps that wait to be called. The map of fighters, keyed by shared object number,
 * links it all: MakeFighter fills it, and calls and poses from the network find their fighter
 * through it. Longer steps run as sequences, so their callers go on before they are done.
 */
#include "game/pvp/PvPSceneInitializer.h"

#include "game/hud/GameGUI.h"
#include "game/hunt/BaseLoader.h"
#include "game/hunt/GameController.h"
#include "game/hunt/GameInitializer.h"
#include "game/level/Level.h"
#include "game/level/SpawnHolder.h"
#include "game/level/TemporaryData.h"
#include "game/player/EquippedGun.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/WeaponStats.h"
#include "game/pvp/PregamesPlayersWindow.h"
#include "game/pvp/PvPGameController.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/pvp/PvPPlayer.h"

#include <numeric>

namespace game {

// Found on the object that carries the level, so there is none while no level is current.
Ref<PvPSceneInitializer> PvPSceneInitializer::Current() {
    const auto level = Level::Current();
    return level ? level->Owner().Get<PvPSceneInitializer>() : nullptr;
}

void PvPSceneInitializer::Created() {
    service.onObject.Add(this, &PvPSceneInitializer::MakeFighter);
    service.onCall.Add(this, [this](const online::RemoteCall& call) {
        // Calls and poses for an object without a fighter are dropped; an entry can also outlast
        // its fighter, hence the second check.
        if (const auto fighter = fighters.find(call.object); fighter != fighters.end() && fighter->second)
            fighter->second->Hear(call);
    });
    service.onStreamed.Add(this, [this](int object, online::Pose pose) {
        if (const auto fighter = fighters.find(object); fighter != fighters.end() && fighter->second)
            fighter->second->TakePose(pose);
    });
}

void PvPSceneInitializer::Started() {
    global<TemporaryData>().lastPlayedMission = MissionModes::PvP;
    Start(SetUp());
}

Sequence PvPSceneInitializer::SetUp() {
    try {
        co_await GameInitializer::InitScene();
        ShowHour();
        Lesson::Tell(Happened::MatchBegan);
        ResetHandler::ResetAll();
        co_await NextFrame();
        // Told only once the scene is ready, everything is reset and a frame has passed.
        PvPMultiplayerClient::Instance()->LevelStands();
    } catch (const std::exception&) {
        // A failure in any step above ends here. The room is left first, and the client gets its
        // LevelStands on this path too, before the loader hears of the failure.
        ReportFault(GetKeeper(), "setting up the level");
        PvPMultiplayerClient::Instance()->LeaveRoom();
        PvPMultiplayerClient::Instance()->LevelStands();
        BaseLoader::LevelFailed("the level can't be set up");
    }
}

// Everybody in a room knows its name, so all have the same light.
void PvPSceneInitializer::ShowHour() {
    const auto map = SpawnHolder::Instance();
    // An empty list of hours must stop here, since the remainder below would divide by zero.
    if (!map || map->hours.empty() || !service.Room()) return;
    const std::string& name = service.Room()->name;
    // Adds up the name's characters: "ab" gives 97 + 98 = 195, which with four hours picks number
    // 3. Adding unsigned keeps the index from falling below zero.
    map->ShowHour(int(std::accumulate(name.begin(), name.end(), 0u) % map->hours.size()));
}

// The player's own fighter stands in the level already; of all others it gets a copy. Each player has one, and the room
// one for each free seat, whatever else is announced.
void PvPSceneInitializer::MakeFighter(const online::SharedObject& object) {
    const auto client = PvPMultiplayerClient::Instance();
    if (client->GetStatus() != PvPMultiplayerClient::MultiplayerStatus::SpawnPlayers || fighters.contains(object.id))
        return;
    const bool isOfRoom = online::IsOfRoom(object.id);
    // An object of the room is counted against all the room's objects, a player's only against
    // those of the same maker.
    const auto same = std::ranges::count_if(fighters, [&](const auto& entry) {
        return isOfRoom ? online::IsOfRoom(entry.first) : online::MakerOf(entry.first) == online::MakerOf(object.id);
    });
    // With three bots a fourth object of the room is ignored, as is a second one from the same
    // player.
    if (same >= (isOfRoom ? Roster::GetBotAmount() : 1)) return;
    // Bots belong to the room, so they get a copy even on the machine that runs them.
    const bool isOwn = !isOfRoom && service.IsMine(object.id);
    const Ref<Object> original = isOwn ? nullptr : global<Scenes>().FindTemplate("PvPPlayerHolder");
    const Ref<PvPPlayer> fighter = isOwn ? PvPPlayer::Local() : Copy(original)->Get<PvPPlayer>();
    fighter->Share(object.id);
    fighters[object.id] = fighter;
}

Ref<PvPPlayer> PvPSceneInitializer::FindFighter(int multiId) const {
    // The map is keyed by object, so a player's number has to be searched for. A fighter not yet
    // announced still has -1 and isn't found by his player's number.
    for (const auto& [object, fighter] : fighters)
        if (fighter && fighter->GetMultiPlayerID() == multiId) return fighter;
    return nullptr;
}

void PvPSceneInitializer::SpawnHumanPlayer() {
    isEntered = true;
    const int actor = service.Actor();
    // The actor's number sets each player's object apart: actor 3 creates his at x = -3.
    const int object = service.CreateObject("PvPPlayerHolder", {float(-actor), 0, 0});
    PvPPlayer::Local()->Announce(actor, false);
    // Only the master does this, or every machine would add its own bots.
    if (service.IsMaster()) PvPGameController::Current()->SpawnBots();
    Start(SpawnPvPPlayerGun(object));
}

Sequence PvPSceneInitializer::SpawnPvPPlayerGun(int object) {
    const auto gun = EquippedGun::Get();
    try {
        // Thrown inside the try, so a missing rifle ends the same way as one that fails to load.
        if (!gun) throw std::runtime_error("the player has no rifle");
        co_await GameInitializer::InitGun(*gun);
        PvPMultiplayerClient::Instance()->SendWeaponSpawned(object);
    } catch (const std::exception&) {
        ReportFault(GetKeeper(), "handing out the rifle");
        BaseLoader::LevelFailed("the level can't be set up");
    }
}

void PvPSceneInitializer::PrepareGame() { Start(FinishPreparing()); }

Sequence PvPSceneInitializer::FinishPreparing() {
    Level::Current()->display->LateInit();
    Level::Current()->play->PreGamePage();
    // Places are handed out only after this has finished.
    co_await Level::Current()->display->PreRender();
    const auto level = PvPGameController::Current();
    const auto client = PvPMultiplayerClient::Instance();
    level->SpawnPlayerMultiplayer(service.Actor(), 0);
    if (service.IsMaster()) level->RespawnBots();
    client->SendReadySignal();
    co_await Seconds(0.5f);  // meanwhile all come to their places
    BaseLoader::LevelStands();
}

void PvPSceneInitializer::StartGame(float delta) {
    PvPGameController::Current()->lineUp->SetTimer(delta);
    Start(BeginMatch(delta));
}

Sequence PvPSceneInitializer::BeginMatch(float delta) {
    // The end is fixed once, on the service's clock: called at 100 with a delta of 5, it waits for
    // 105. Slow frames therefore don't add up to a later start.
    co_await Until([this, at = service.Time() + double(delta)] { return service.Time() >= at; });
    PvPGameController::Current()->StartGame();
}

DESCRIBE(PvPSceneInitializer, Component) {}

}
