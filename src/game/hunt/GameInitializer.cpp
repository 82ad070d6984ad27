#include "game/hunt/GameInitializer.h"

#include "game/enemies/HitBoxes.h"
#include "game/hud/EnemyDetect.h"
#include "game/hud/GameGUI.h"
#include "game/hunt/GameController.h"
#include "game/level/Level.h"
#include "game/moments/QTEManager.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/GunController.h"
#include "game/weapons/HeroAim.h"
#include "game/weapons/PlayerMoveController.h"

namespace game {

Sequence GameInitializer::InitScene() {
    PlayerMoveController::Instance()->Init();
    co_await NextFrame();
    if (const auto fight = QTEManager::Instance()) fight->Init();
    GameGUI::Instance()->Init();
    co_await NextFrame();
    Level::Current()->cameras->Init();
    co_await NextFrame();
    HitBoxes::Init();
    if (const auto detection = EnemyDetect::Instance()) detection->Init();
    co_await NextFrame();
    GameController::Instance()->Init();
    FPSController::Instance()->RefreshSensitivity();
    co_await NextFrame();
}

Sequence GameInitializer::InitGun(const WeaponStats& gun) {
    const int id = gun.gunID;
    co_await GunController::Instance()->LoadGun(gun);
    const auto hero = HeroAim::Instance();
    if (!GunController::Instance()->CurrentGun || !hero || !hero->fakeGunPreview)
        throw std::runtime_error("nobody can hold the rifle " + std::to_string(id));
    Level::Current()->cameras->HideGameCameras();
}

}
