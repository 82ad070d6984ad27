#include "game/pvp/PvPLoader.h"

#include "game/foundation/Global.h"
#include "game/level/GameStatusHolder.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/ui/PopupManager.h"

namespace game {

void PvPLoader::Load() {
    global<GameStatusHolder>().gameplayType = GameplayType::Multiplayer;
    const Ref<PvPLoader> old = Instance() ? Instance()->As<PvPLoader>() : nullptr;
    if (old && old->isReady) old->Owner().Destroy();  // it is on its way out
    const auto loader = Make<PvPLoader>("PvPLoader");
    loader->longestSetUp = 90;  // others may be slower
    loader->Begin(false, {});
    loader->Play("StartLoader", "InAnimEnded");
}

void PvPLoader::InAnimEnded() {
    BaseLoader::InAnimEnded();
    if (const auto popups = PopupManager::Instance()) popups->CloseAllPopups();
    global<Global>().levelToLoad = "Rev2Edid PvP";
    LoadBlank();
}

void PvPLoader::ShowMenu() { Play("EndLoader", "OutAnimEnded"); }

void PvPLoader::OnLevelInitialized(Ref<Object> target, int enemyID) {
    BaseLoader::OnLevelInitialized(target, enemyID);
    Play("EndLoader", "OutAnimEnded");
}

void PvPLoader::OnLevelFailed(std::string reason) {
    hasLostConnection = !global<online::Realtime>().IsReady();
    PvPMultiplayerClient::Instance()->LeaveRoom();
    BaseLoader::OnLevelFailed(std::move(reason));
}

void PvPLoader::TellOfFailure() {
    if (hasLostConnection) PvPMultiplayerClient::TellOfLoss();
    else BaseLoader::TellOfFailure();
}

DESCRIBE(PvPLoader, BaseLoader) {}

}
