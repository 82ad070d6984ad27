/*
 * Leads a change of scene from the covering screen to its removal. Begin resets the state and
 * keeps the callback that InAnimEnded calls once all is covered. In "Blank", LoadNextMap loads the
 * wanted scene, feeds the bar and reports to MapLoaded. A menu is then shown at once, while a
 * level has to report through LevelStands or LevelFailed before WatchSetUp runs out. A failure
 * turns the same loader into a menu load and goes through "Blank" again.
 */
#include "game/hunt/BaseLoader.h"

#include "game/ads/InstantVideo.h"
#include "game/content/Mode.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/foundation/TimeManager.h"
#include "game/hunt/Hint.h"
#include "game/level/GameMissionData.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerPrefsController.h"
#include "game/ui/PopupFactory.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/Widgets.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

#include <cstdlib>

namespace game {

namespace {

struct Registered {
    Ref<BaseLoader> loader;
};

// Stands in "Blank": loads the wanted scene and tells the loading screen.
class LoadNextMap : public Component {
    void Started() override {
        // Without this the object would go with "Blank" while LoadMap is still waiting, so LoadMap
        // destroys it itself at the end.
        Owner().KeepAcrossLoads();
        Start(LoadMap());
    }

    Sequence LoadMap() {
        const SceneLoad load = global<Scenes>().Load(global<Global>().levelToLoad);
        while (load.Progress() < 1) {
            if (const auto loader = BaseLoader::Instance()) loader->ShowProgress(load.Progress());
            co_await NextFrame();
        }
        const bool isFaultless = co_await load;
        if (const auto loader = BaseLoader::Instance()) loader->MapLoaded(isFaultless);
        Owner().Destroy();
    }
    DESCRIBED(LoadNextMap)
};
DESCRIBE(LoadNextMap, Component) {}

}

Ref<BaseLoader> BaseLoader::Instance() { return global<Registered>().loader; }
bool BaseLoader::LeadsToMenu() { return Instance() && Instance()->isMenuLoad; }
bool BaseLoader::LeadsToLevel() { return Instance() && !Instance()->isMenuLoad; }
// Guards both reports of a level. Once it stands or has failed this is false, so a late or second
// report does nothing and the cost can't be returned twice.
bool BaseLoader::AwaitsLevel() { return LeadsToLevel() && !Instance()->isReady; }

void BaseLoader::Created() {
    if (!Instance()) global<Registered>().loader = this;
}

void BaseLoader::Destroyed() { hold.reset(); }

void BaseLoader::Frame() {
    if (!progressGroup || !progressGroup->IsActive()) return;
    // Covers a share of the gap in each frame: at 60 frames a second a tenth, so from 0 towards
    // 0.7 first 0.07. The limit of 1 keeps a frame longer than a sixth of a second from
    // overshooting.
    progress += (wantedProgress - progress) * std::min(1.f, FrameTime() * 6);
    progressBar->SetFill(progress);
}

void BaseLoader::Begin(bool isMenu, Callback<> onFaded) {
    faded = std::move(onFaded);
    isMenuLoad = isMenu;
    isReady = false;
    // Starts from nothing, as a loader that is already there may be used again.
    progress = wantedProgress = 0;
    PlayerPrefsController::ForceSavePrefs();
    auto& events = global<Events>();
    (isMenu ? events.onMenuOrdered : events.onLevelOrdered).Raise();
    if (!isMenu) InstantVideo::CanShowPromo(false);
    hold.emplace();
    if (hint) hint->RandomHint();
    if (huntButton) huntButton->Owner().SetActive(false);
    progressGroup->SetActive(!isMenu);
}

// The clip's end calls what follows. One that is missing must not keep the player here.
void BaseLoader::Play(const std::string& clip, const char* follows) {
    anim->Play(clip);
    if (!anim->IsPlaying(clip)) CallLater(follows, 0);
}

void BaseLoader::InAnimEnded() {
    TimeManager::ResetTimelines();
    TimeManager::UnFreezeTime();
    if (faded) faded();
    // Cleared, so that the change of scene isn't ordered twice.
    faded = {};
}

void BaseLoader::RemoveOld() {
    // A level that is still loading keeps its screen; only one that stands, or a menu load, is
    // removed.
    if (Instance() && (Instance()->isReady || Instance()->isMenuLoad)) Instance()->Owner().Destroy();
}

void BaseLoader::LoadBlank() { global<Scenes>().Load("Blank"); }

void BaseLoader::MapLoaded(bool isFaultless) {
    // For a menu isFaultless isn't asked, as there is nothing further back to return to.
    if (isMenuLoad) ShowMenu();
    else if (!isFaultless) LevelFailed("the map '" + global<Global>().levelToLoad + "' can't be loaded");
    else Start(WatchSetUp());
}

Sequence BaseLoader::WatchSetUp() {
    // ShowProgress ends at 0.7; the set-up fills on to 0.9, and the last step waits for the level.
    wantedProgress = 0.9f;
    co_await Seconds(longestSetUp);
    // The wait isn't cancelled when the level stands; AwaitsLevel makes this call harmless then.
    LevelFailed("the level takes too long to set up");
}

void BaseLoader::LevelStands(const Ref<Object>& target) {
    if (AwaitsLevel()) Instance()->OnLevelInitialized(target);
}

void BaseLoader::LevelFailed(const std::string& reason) {
    if (AwaitsLevel()) Instance()->OnLevelFailed(reason);
}

void BaseLoader::OnLevelInitialized(const Ref<Object>& /*target*/) {
    isReady = true;
    wantedProgress = 1;
    progressGroup->SetActive(false);
}

void BaseLoader::OnLevelFailed(const std::string& reason) {
    if (!reason.empty()) global<Log>().Fault("back to the menu: " + reason);
    global<Global>().levelToLoad = "MenuCanvas";
    // Set before LoadBlank, so that the next MapLoaded shows the menu and AwaitsLevel turns
    // further reports away.
    isMenuLoad = true;
    // An empty reason means that the player left by choice: the cost comes back, but there is no
    // log entry and no popup.
    hasFailed = !reason.empty();
    ReturnCost();
    Lesson::Tell(Happened::HuntFailed);
    LoadBlank();
}

void BaseLoader::OutAnimEnded() {
    // Only now, when the screen has gone and the popup can be seen.
    if (hasFailed) TellOfFailure();
    Owner().Destroy();
}

void BaseLoader::ReturnCost() {
    const auto& mission = GameMissionData::Selected();
    // The sign of energyCost doesn't matter: -5 and 5 both give back 5. Without a selected mission
    // nothing is returned.
    if (mission) PlayerItems::Add(Mode::Of(mission->type).energy, std::abs(mission->energyCost));
}
void BaseLoader::TellOfFailure() { PopupFactory::GenericErrorPopup(Constants::LEVEL_ERROR_CODE); }

DESCRIBE(BaseLoader, Component) {
    FIELDS(anim, hint, progressGroup, progressBar, huntButton);
    UNSAVED(isReady);
    OPERATIONS(InAnimEnded, OutAnimEnded);
}

}
