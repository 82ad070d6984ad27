/*
 * Passes input on to the current weapon and replaces that weapon. LoadGun drops the old gun,
 * copies the template named after the gun's ID, sets it up and then waits for the player's body to
 * take up its own matching gun. While no gun is loaded, shooting, zooming and reloading do
 * nothing.
 */
#include "game/weapons/GunController.h"

#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Camera.h"
#include "engine/program/Device.h"
#include "game/content/ModificatorsManager.h"
#include "game/foundation/Phase.h"
#include "game/level/Level.h"
#include "game/services/ModeAnalytics.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/Crosshair.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/HeroAim.h"
#include "game/weapons/WeaponShootHelper.h"

namespace game {

DESCRIBE(GunController, Component) {
    FIELDS(zoomFovCurve, weaponsHolder, fpsCamHolder, fpsController);
    OPERATIONS(Shoot, Zoom, ZoomGesture, Reload, ZoomAdjust);
}

void GunController::Created() {
    Level::Current()->hands = this;
    ResetHandler::Register(*this);
}
void GunController::Destroyed() { ResetHandler::Unregister(*this); }

Sequence GunController::LoadGun(WeaponStats equippedGun) {
    if (CurrentGun && CurrentGun->EquippedGun().gunID == equippedGun.gunID) co_return;
    if (CurrentGun) CurrentGun->Owner().Destroy();
    // Cleared before the template is looked up: if there is none, the controller is left without a
    // gun instead of pointing to a destroyed one.
    CurrentGun = nullptr;
    fpsController->ResetToDefault();

    const Ref<Object> original = global<Scenes>().FindTemplate("Weapon" + std::to_string(equippedGun.gunID) + "Prefab");
    if (!original) co_return;
    const Ref<Object> gun = Copy(original, weaponsHolder);
    gun->name = "WeaponPrefab";
    gun->SetLayerOfAll(gun->layer);
    CurrentGun = gun->Get<Weapon>();
    gun->turn = Quat::FromEuler({0, 90, 270});
    gun->scale = Vec3{1, 1, 1} * CurrentGun->GetWeaponScale();
    CurrentGun->ShootHelper()->SetScope(equippedGun.scopeSlot, equippedGun.scopeID);
    CurrentGun->Init(equippedGun, this, fpsController);

    const auto hero = Level::Current()->player->body;
    // SpawnGun hangs weaponsHolder on the body's gun and poses it, which moves whatever hangs
    // there. The camera's position is therefore read after the wait.
    co_await hero->Start(hero->SpawnGun(weaponsHolder, equippedGun));
    if (const auto cameras = Level::Current()->cameras; cameras->gunViewCamera)
        fpsCamHolder->SetPosition(cameras->gunViewCamera->Owner().Position());
}

void GunController::Shoot() {
    if (!CurrentGun || Phase::Now() == LevelPhase::CloseFight) return;
    // Counts the attempt, whatever TryShoot makes of it; shots in a close fight are left out.
    ModeAnalytics::ShootEvent();
    CurrentGun->TryShoot();
}

void GunController::Zoom() {
    if (CurrentGun && ZoomEnabled) CurrentGun->PressZoom();
}

void GunController::ZoomGesture() {
    const double now = global<Clock>().time;
    if (now - lastTapTime < ModificatorsManager::GetFloat("zoomGestureTime", 0.3f)) Zoom();
    lastTapTime = now;
}

void GunController::Reload() {
    if (!CurrentGun || CurrentGun->GetAmmoLeft() >= CurrentGun->GetClipSize() || CurrentGun->IsLocked()) return;
    CurrentGun->Reload();
}

void GunController::ZoomAdjust(float value) { ZoomWithJoystick(value); }

// Having no gun is answered like being at a limit.
bool GunController::ZoomWithJoystick(float delta) { return !CurrentGun || CurrentGun->ZoomWithJoystick(delta); }

// Without a crosshair it is the middle of the screen: 960 by 540 on 1920 by 1080.
Vec2 GunController::GetShootPosition(ZoomStatus zoomStatus) const {
    if (crosshair) return crosshair->GetShootPosition(zoomStatus);
    const Device& device = global<Device>();
    return Vec2{float(device.width), float(device.height)} * 0.5f;
}

}
