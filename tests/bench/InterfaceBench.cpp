/*
 * Measures how long frames of the menu take, first while nothing happens, then while popups and
 * the armory pane open. The player's preferences, the game data and a finished tutorial with an
 * equipped rifle are set up before the scene is loaded, so the menu starts from that state. The
 * idle menu settles for 120 frames before it is timed, while an opening is judged by its slowest
 * frame.
 */
#include "Bench.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/program/Areas.h"
#include "game/content/GameDataHolder.h"
#include "game/foundation/Global.h"
#include "game/menu/MenuControl.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerWeapons.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/PopupManager.h"

namespace bench {

using namespace game;

// Layout, texts and objects, without the graphics card. The first opening reads the files too.
BENCH(Menu) {
    Engine engine(Engine::Setup{.assets = {"assets", "build/assets"}});
    StartAreas(engine);
    PlayerPrefsController::Init();
    PlayerPrefsController::LoadPrefsLate();
    GameDataHolder::Init();
    PlayerPrefsController::LoadGameData();
    TutorialManager::ChangeStep(TutorialStep::TutorialFinished);
    PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, 2);
    PlayerWeapons::EquipWeapon(WeaponType::SniperRifle, 2);
    global<Scenes>().Load("MenuCanvas");
    const auto play = [&](int frames) {
        for (int i = 0; i < frames; ++i) engine.Frame(1 / 60.0);
    };
    play(120);
    Report("menu: nothing happens", MillisecondsOf([&] { engine.Frame(1 / 60.0); }), "ms a frame", 0.3);

    // The opening runs inside the timed part of frame 0, so its own cost counts, and the 19 frames
    // after it catch work that is put off. Repeating the timed body would open again in frame 0,
    // hence the 1.
    const auto worstAfter = [&](auto open) {
        double worst = 0;
        for (int frame = 0; frame < 20; ++frame)
            worst = std::max(worst, MillisecondsOf(
                                        [&] {
                                            if (frame == 0) open();
                                            engine.Frame(1 / 60.0);
                                        },
                                        1));
        return worst;
    };
    for (const auto& [name, type] :
         {std::pair("daily rewards", PopupType::DailyRewards), std::pair("achievements", PopupType::Achievements),
          std::pair("options", PopupType::MenuOptions)}) {
        for (const char* time : {"first", "second"}) {
            const double worst = worstAfter([popup = type] { PopupManager::Instance()->NewPopup(popup)->Finish(); });
            Report("menu: " + std::string(name) + ", " + time + " opening", worst, "ms a frame", 16);
            // Closing and ten untimed frames keep this popup out of the next measurement, so that
            // the second opening differs from the first by what is already loaded.
            PopupManager::Instance()->CloseAllPopups();
            play(10);
        }
    }
    Report("menu: armory, first opening",
           worstAfter([] { MenuControl::Instance()->ShowPane(PaneType::WeaponUpgrades); }), "ms a frame", 16);
}

}
