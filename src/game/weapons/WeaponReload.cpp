// The weapon's magazine, and how it is changed.
#include "engine/animation/Animator.h"
#include "game/level/Level.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/Weapon.h"
#include "game/weapons/WeaponEffects.h"

namespace game {

void Weapon::SetAmmo() {
    // A fractional magazine size would be cut, not rounded: 5.9 gives 5 rounds.
    clipSize = int(equippedGun.gunStats.magazineSize);
    SetAmmoLeft(clipSize);
}

void Weapon::SetAmmoLeft(int rounds) {
    ammoLeftInMagazine = rounds;
    weaponAnimator->Set("AmmoLeft", float(rounds));
    // A negative count still reaches the field and the animator, but listeners hear only of zero
    // and more.
    if (rounds >= 0) global<Events>().onRoundsChanged.Raise(rounds);
}

bool Weapon::CanReload() const {
    const bool isReady = weaponState == WeaponState::Idle || weaponState == WeaponState::Zoomed;
    return isReady && !IsAboutToMove();
}

void Weapon::Reload() {
    if (!CanReload()) return;
    // An open scope is let go and queued to open again. OpenSoon holds it back until the weapon is
    // Idle, so it returns after the reload, not during it.
    SuspendScope();
    weaponAnimator->Trigger("Reload");
    SetState(WeaponState::Reload);
    global<Events>().onHandsBusy.Raise(false);
}

void Weapon::ReloadState() {
    const float speed = GetReloadSpeed();
    weaponAnimator->Set("ReloadSpeedZoomed", speed);
    SetState(WeaponState::Reload);
    global<Events>().onHandsFree.Raise();
    weaponEffects->PlayReloadSound(speed);
}

float Weapon::GetReloadSpeed() const {
    // Every state but Shot and Idle, Reload included, takes the zoomed speed.
    const bool isUnzoomed = weaponState == WeaponState::Shot || weaponState == WeaponState::Idle;
    return reloadFactor * (isUnzoomed ? equippedGun.reloadUnzoomedSpeed : equippedGun.reloadZoomedSpeed);
}

void Weapon::ReloadStateExit() { Level::Current()->cameras->SetStartFOV(); }

}
