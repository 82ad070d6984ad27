// A place to try the rifle without a mission: scene ShootingRange. The player is past all tutorials and has the first
// rifle; `scopeZoom` and `magazine` change it.
#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "game/content/GameDataHolder.h"
#include "game/debug/DebugMenu.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/foundation/Global.h"
#include "game/foundation/Phase.h"
#include "game/foundation/TimeManager.h"
#include "game/hud/GameGUI.h"
#include "game/hud/InfraVisionHelper.h"
#include "game/hud/MissionGUIController.h"
#include "game/level/Level.h"
#include "game/moments/KillCamManager.h"
#include "game/moments/KillCamSequence.h"
#include "game/moments/QTEManager.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/tutorial/TutorialManager.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/GunController.h"
#include "game/weapons/HeroAim.h"

namespace game {

// Does for the level what a mission would do at its start, then leaves the player hunting. The
// fields are read once, while the rifle is made, so a later change doesn't reach it.
class ShootingRange : public Component {
public:
    // `animal` is the name of an object in the scene, which must carry a NavPointEnemyController.
    void FilmShot(std::string animal) {  // the kill cam alone, without a hit
        const Ref<Object> target = NewObject("Target", FindObject(animal));
        // The film looks at a point two units above the animal's own position: with the animal at
        // height 3 it lies at 5.
        target->SetPosition(FindObject(animal)->Position() + Vec3{0, 2, 0});
        const auto hero = Level::Current()->player->body;
        // The game's own cameras go first, and the hero is made visible, before the film takes
        // over the picture.
        Level::Current()->cameras->HideGameCameras();
        Level::Current()->cameras->DisableGUICam();
        hero->ShowHero();
        Find<KillCamSequence>()->Film(target, FindObject(animal)->Get<NavPointEnemyController>(), hero->fakeGunPreview,
                                      Copy(global<Scenes>().FindTemplate("NormalBullet"), FindObject("Bullet")), {});
    }

protected:
    // Open runs as a sequence because it waits for the rifle. The debug command is added right
    // away, without waiting for it.
    void Started() override {
        Start(Open());
        DebugMenu::AddInputFieldCommand("Film a shot at", {this, &ShootingRange::FilmShot});
    }

private:
    Sequence Open() {
        // Data may be there already when the scene is entered from a running game; started
        // directly, the scene has to load it itself.
        if (!global<Global>().dataLoaded) GameDataHolder::Init();
        // Comes before the parts of the level are initialised, so that they find the tutorial
        // finished.
        global<TutorialManager>().step.Set(TutorialStep::TutorialFinished);
        TimeManager::ResetToDefault();  // it goes on after a pause
        Level::Current()->cameras->Init();
        Level::Current()->display->Init();
        Level::Current()->fight->Init();
        Level::Current()->film->Init();

        // Made on the spot, so it doesn't depend on what the player owns.
        OwnedGunData owned(WeaponType::SniperRifle, 2);
        WeaponStats gun = WeaponStats::GetOwnedWeaponStats(owned);
        // The changes must be in the stats before LoadGun gets them below. A `magazine` of 0 keeps
        // the rifle's own size, 3 makes it three shots.
        if (scopeZoom > 0) gun.gunStats.maxZoom = scopeZoom;
        if (magazine > 0) gun.gunStats.magazineSize = float(magazine);
        const auto controller = Level::Current()->hands;
        // Everything after this line runs only when the rifle is loaded.
        co_await controller->Start(controller->LoadGun(gun));
        Level::Current()->heatVision->SetInfravisionTimer(8);
        Level::Current()->aim->RefreshSensitivity();
        Level::Current()->display->LateInit();
        Level::Current()->missionDisplay->EnableGameGUI();
        Level::Current()->cameras->RestoreGameCamera();
        // The phases are entered in their order but with no wait between them, so the hunt begins
        // at once.
        Phase::Enter(LevelPhase::LookOut);
        Phase::Enter(LevelPhase::Hunt);
    }

    float scopeZoom = 0;
    int magazine = 0;
    DESCRIBED(ShootingRange)
};

DESCRIBE(ShootingRange, Component) {
    FIELDS(scopeZoom, magazine);
    OPERATIONS(FilmShot);
}

}
