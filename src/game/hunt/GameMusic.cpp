// The music follows what is played, and the scope's breath the eye. Stands beside the SoundManager.
#include "engine/audio/SoundSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "game/audiovisual/SoundManager.h"
#include "game/foundation/Global.h"
#include "game/foundation/Phase.h"
#include "game/foundation/TimeManager.h"
#include "game/hunt/BaseLoader.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/moments/KillCamManager.h"
#include "game/moments/QTEManager.h"
#include "game/weapons/Weapon.h"

namespace game {

// The music is chosen anew in each frame from the phase and the game's status, so no event has to
// switch it. Events drive only the scope's breath and the kill cam flag.
class GameMusic : public Component {
protected:
    void Created() override {
        auto& weapon = global<Weapon::Events>();
        weapon.onScopeEnabled.Add(this, [this] {
            scope->group = SoundManager::GroupHere("Effects");
            scope->Play();
        });
        // Whichever of the three comes first ends the breath. The later ones then stop a source
        // that is already silent.
        for (SharedEvent<>* const end : {&weapon.onScopeDisabledStart, &weapon.onScopeDisabled, &weapon.PostShoot})
            end->Add(this, [this] { scope->Stop(); });
        // A new scene ends it too, without waiting for the scope to be lowered.
        global<Scenes>().loaded.Add(this, [this](const std::string&) { scope->Stop(); });
        auto& killCam = global<KillCamManager::Events>();
        for (SharedEvent<>* const begin : {&killCam.StartKillCamEvent, &global<QTEManager::Events>().onQTEStarted})
            begin->Add(this, [this] {
                scope->Stop();
                inLevel->Stop();  // what still rings
                Owner().Get<SoundSource>()->Stop();
            });
        // Added besides the handler above, which a close fight shares: only a kill cam sets the
        // flag.
        killCam.StartKillCamEvent.Add(this, [this] { isKillCam = true; });
        killCam.EndKillCamEvent.Add(this, [this] { isKillCam = false; });
    }

    void Frame() override {
        if (!global<Global>().prefsLoaded) return;
        ChooseMusic(*Owner().Get<SoundManager>());
        // The breath halts with global time, so it doesn't go on through a pause.
        TimeManager::IsGlobalTimeActive() ? scope->Resume() : scope->Pause();
    }

private:
    void ChooseMusic(SoundManager& music) {
        const GameStatusHolder& game = global<GameStatusHolder>();
        // A loader on its way to the menu counts as the menu, so the menu's music starts during
        // the loading screen.
        const bool isMenu = Phase::IsInMenu() || BaseLoader::LeadsToMenu();
        const bool isHunt = Phase::IsPlaying() && !isMenu;
        const bool isWon = game.levelCompleted || Level::IsMatch();  // after a match all hear it
        // Leaving the hunt clears the flag even when no end of the kill cam was announced.
        // Otherwise the next hunt could begin hushed.
        isKillCam &= isHunt;
        // Has to precede the choice below, whose last branch asks IsHushed and keeps the current
        // music while it is true.
        music.Hush(isKillCam || (isHunt && QTEManager::IsActive()));
        if (isMenu) {
            scope->Stop();
            music.PlayMusic("MenuMusic");
        } else if (Phase::Now() == LevelPhase::Result) {
            music.PlayMusic(isWon ? "WinMusic" : "LoseMusic");
        } else if (!isHunt) {
            music.PlayMusic("");
        } else if (!music.IsHushed()) {
            if (game.ingameCombatEnabled) music.PlayMusic("AlertMusic");
            else music.PlayMusic("IdleMusic", 1.5f);
        }
    }

    Ref<SoundSource> scope;    // breath and cloth, while the player looks through it
    Ref<SoundSource> inLevel;  // the SoundManager's, too
    bool isKillCam = false;
    DESCRIBED(GameMusic)
};
DESCRIBE(GameMusic, Component) { FIELDS(scope, inLevel); }

}
