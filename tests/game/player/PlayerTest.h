// A player with the game's real content, whose state is kept across restarts of the program.
#pragma once

#include "EngineTest.h"
#include "engine/core/Settings.h"
#include "game/content/GameDataHolder.h"
#include "game/foundation/Global.h"
#include "game/player/GameTimers.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/tutorial/TutorialManager.h"

namespace tests {

using namespace game;

class PlayerTest : public EngineTest {
protected:
    PlayerTest() : EngineTest({"assets", "build/assets"}) {
        setup.folder = (folder / "kept").string();
        StartAgain();
    }

    // As the start of the program does it: the saved state before the content, the item timers last.
    void StartAgain() {
        Restart();
        PlayerPrefsController::Init();
        PlayerPrefsController::LoadPrefsLate();
        TutorialManager::Init();
        GameDataHolder::Init();
        PlayerPrefsController::LoadGameData();
        GameTimers::Init();
        global<Global>().dataLoaded = true;
    }
    // Who has not won the first level begins anew with each start.
    static void PassTutorial() { global<TutorialManager>().step.Set(TutorialStep::MainTutorialFinished); }
    static PrefsContainer& Prefs() { return PlayerData::Prefs(); }
    static std::string SavedText() { return global<Settings>().GetText("PlayerState"); }
};

}
