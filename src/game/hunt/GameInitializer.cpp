/*
 * Sets up the parts of Level::Current() in a fixed order, as sequences that the caller awaits.
 * InitScene goes from the player's movement to the controller and the aim, and InitGun loads a
 * rifle and then hides the game cameras again. In a hunt MissionInitializer runs InitScene first.
 */
#include "game/hunt/GameInitializer.h"

#include "game/enemies/HitBoxes.h"
#include "game/hud/EnemyDetect.h"
#include "game/hud/GameGUI.h"
#include "game/hunt/GameController.h"
#include "game/level/Level.h"
#include "game/moments/QTEManager.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/GunController.h"
#include "game/weapons/HeroAim.h"
#include "game/weapons/PlayerMoveController.h"

namespace game {

Sequence GameInitializer::InitScene() {
    Level::Current()->steps->Init();
    co_await NextFrame();
    Level::Current()->fight->Init();
    Level::Current()->display->Init();
    co_await NextFrame();
    Level::Current()->cameras->Init();
    co_await NextFrame();
    HitBoxes::Init();
    Level::Current()->sight->Init();
    co_await NextFrame();
    Level::Current()->play->Init();
    Level::Current()->aim->RefreshSensitivity();
    co_await NextFrame();
}

Sequence GameInitializer::InitGun(const WeaponStats& gun) {
    const int id = gun.gunID;
    co_await Level::Current()->hands->LoadGun(gun);
    // Can be judged only after LoadGun has finished. In a hunt, MissionInitializer catches the
    // throw and reports the level as failed.
    if (!Level::Current()->rifle || !Level::Current()->player->body->fakeGunPreview)
        throw std::runtime_error("nobody can hold the rifle " + std::to_string(id));
    Level::Current()->cameras->HideGameCameras();
}

}
