/*
 * Covers the screen from the moment a match starts to load until its level is ready, and meanwhile
 * shows what the events are worth and who has a seat. Load puts the screen up, and its opening
 * animation leads to InAnimEnded, which names the level and starts the change of scene;
 * OnLevelInitialized then plays the closing animation. A failure passes through OnLevelFailed,
 * which leaves the room first, and hasDroppedOut decides which message the player gets.
 */
#include "game/pvp/PvPLoader.h"

#include "game/foundation/Global.h"
#include "game/pvp/FighterLook.h"
#include "game/pvp/GameEvents.h"
#include "game/pvp/PvPGameController.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/ui/EscapeButtonHandler.h"
#include "game/ui/PopupManager.h"

namespace game {

void PvPLoader::Load() {
    RemoveOld();
    // Kept for the comparison below: when Make returns this same screen, it is up already and the
    // opening animation is skipped.
    const Ref<PvPLoader> old = Instance() ? Instance()->As<PvPLoader>() : nullptr;
    const auto loader = Make<PvPLoader>("PvPLoader");
    loader->longestSetUp = 120;  // others may be slower
    loader->Begin(false, {});
    loader->ShowPoints();
    loader->ShowSeats();
    if (loader == old) loader->InAnimEnded();  // the match begins anew: it covers all already
    else loader->Play("StartLoader", "InAnimEnded");
}

void PvPLoader::Created() {
    BaseLoader::Created();
    global<GameEvents>().onPlayerLoaded.Add(this, [this](std::shared_ptr<PlayerState>) { ShowSeats(); });
}

void PvPLoader::ShowPoints() {
    for (const EnumName& event : EnumNames(PvPLeague::PvPEventPoints())) {
        const auto type = PvPLeague::PvPEventPoints(event.number);
        points->SetLabel(int(event.number), PvPGameController::GetHitText(type, PvPLeague::GetEventPoints(type)));
    }
}

void PvPLoader::ShowSeats() {
    const Roster& roster = global<Roster>();
    std::vector<const PlayerState*> fighters{roster.GetLocalPlayer().get()};
    for (const auto& [id, player] : roster.players)
        if (player.get() != fighters.front()) fighters.push_back(player.get());
    // Pads with null for seats that nobody has yet: with 4 seats and 2 known players, the last two
    // items get null. This runs again whenever a player is loaded.
    fighters.resize(std::size_t(roster.seats));
    seats->RefreshList(roster.seats);
    for (int i = 0; i < roster.seats; ++i) ShowSeat(seats->Item(i), fighters[std::size_t(i)]);
}

void PvPLoader::Frame() {
    BaseLoader::Frame();
    // Further presses do nothing, as the first one makes the client's status Idle.
    if (AwaitsLevel() && EscapeButtonHandler::WentDown()) PvPMultiplayerClient::Instance()->LeaveLoading();
}

void PvPLoader::InAnimEnded() {
    BaseLoader::InAnimEnded();
    if (const auto popups = PopupManager::Instance()) popups->CloseAllPopups();
    global<Global>().levelToLoad = "Rev2Edid PvP";
    LoadBlank();
}

void PvPLoader::FadeAndDestroy() { Play("EndLoader", "OutAnimEnded"); }
void PvPLoader::ShowMenu() { FadeAndDestroy(); }

void PvPLoader::OnLevelInitialized(const Ref<Object>& target) {
    BaseLoader::OnLevelInitialized(target);
    waiting->SetActive(false);
    FadeAndDestroy();
}

void PvPLoader::TellOfWaiting() {
    if (const auto loader = Instance() ? Instance()->As<PvPLoader>() : nullptr) loader->waiting->SetActive(true);
}

void PvPLoader::DropOut(bool isTold) {
    // Set before LevelFailed, since TellOfFailure reads it to choose the message.
    if (const auto loader = Instance() ? Instance()->As<PvPLoader>() : nullptr) loader->hasDroppedOut = true;
    LevelFailed(isTold ? "the connection was lost" : "");
}

void PvPLoader::OnLevelFailed(const std::string& reason) {
    PvPMultiplayerClient::Instance()->LeaveRoom();
    BaseLoader::OnLevelFailed(reason);
}

void PvPLoader::TellOfFailure() {
    if (hasDroppedOut) PvPMultiplayerClient::TellOfLoss();
    else BaseLoader::TellOfFailure();
}

DESCRIBE(PvPLoader, BaseLoader) {
    FIELDS(points, seats, waiting);
    OPERATIONS(FadeAndDestroy);
}

}
