#include "game/pvp/PvPLoader.h"

#include "game/foundation/Global.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/ui/EscapeButtonHandler.h"
#include "game/ui/PopupManager.h"

namespace game {

void PvPLoader::Load() {
    RemoveOld();
    const Ref<PvPLoader> old = Instance() ? Instance()->As<PvPLoader>() : nullptr;
    const auto loader = Make<PvPLoader>("PvPLoader");
    loader->longestSetUp = 120;  // others may be slower
    loader->Begin(false, {});
    if (loader == old) loader->InAnimEnded();  // the match begins anew: it covers all already
    else loader->Play("StartLoader", "InAnimEnded");
}

void PvPLoader::Frame() {
    BaseLoader::Frame();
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
    FIELDS(waiting);
    OPERATIONS(FadeAndDestroy);
}

}
