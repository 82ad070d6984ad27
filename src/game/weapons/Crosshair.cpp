/*
 * Sizes the crosshair and picks where an unzoomed shot goes. Each frame UpdateSize moves accuracy
 * between 0 and 1 and derives currentSize from it, which both places the pieces and bounds the
 * random spread. Init needs the level's rifle and hands to be there; from then on the weapon's
 * state changes lock the size, and Idle frees it again.
 */
#include "game/weapons/Crosshair.h"

#include "game/content/ModificatorsManager.h"
#include "game/foundation/TimeManager.h"
#include "game/level/Level.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/GunController.h"

#include "engine/canvas/Rectangle.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "engine/program/Device.h"

#include <cmath>
#include <numbers>

namespace game {

void Crosshair::Init() {
    const auto weapon = Level::Current()->rifle;
    Level::Current()->hands->crosshair = this;
    // Removed first, so that a repeated Init does not leave two subscriptions.
    weapon->onWeaponStateChanged.Remove(this, &Crosshair::WeaponStateChanged);
    weapon->onWeaponStateChanged.Add(this, &Crosshair::WeaponStateChanged);
    SetModificators(weapon->GetStability());
}

void Crosshair::SetModificators(float gunStability) {
    const auto value = [](std::string_view key) { return ModificatorsManager::GetFloat(key); };
    shrinkSpeed = value("CrosshairShrinkSpeed");
    enlargeSpeed = value("CrosshairEnlargeSpeed");
    const float most = value("StabilityRangeMax"), least = value("StabilityRangeMin");
    // 0 for the steadiest gun, 1 for the least steady: in a range from 20 to 100 a stability of 80
    // gives 0.25. The lower bound of 0.001 avoids a division by zero when both ends are equal.
    const float unsteady = std::clamp((most - gunStability) / std::max(most - least, 0.001f), 0.f, 1.f);
    minSize = std::lerp(value("CrosshairMaxStabilityMinSize"), value("CrosshairMinStabilityMinSize"), unsteady);
    maxSize = std::lerp(value("CrosshairMaxStabilityMaxSize"), value("CrosshairMinStabilityMaxSize"), unsteady);
}

Vec2 Crosshair::GetShootPosition(ZoomStatus zoomStatus) {
    const Vec2 centre{float(global<Device>().width) / 2, float(global<Device>().height) / 2};
    if (zoomStatus == ZoomStatus::Zoomed) return centre;
    // This shot spreads by the size now on the screen. SetSizeToMax raises only accuracy, so the
    // wider spread begins with the next UpdateSize.
    const Vec2 spread = RandomPosition();
    SetSizeToMax();
    return (Owner().IsActiveInScene() ? Owner().Get<Rectangle>()->ToScreen({}) : centre) + spread;
}

Vec2 Crosshair::RandomPosition() const {
    const float angle = RandomReal(0, 2 * std::numbers::pi_v<float>);
    // The curve maps an even random number to a share of the radius, and so decides how shots
    // gather around the centre.
    const float far = probabilityCurve.At(RandomReal(0, 1)) * currentSize * unitsOfSize;
    const auto* canvas = Owner().GetAbove<Canvas>() ? &*Owner().GetAbove<Canvas>() : nullptr;
    const float pixels = far * (canvas ? canvas->Scale() : 1);
    return {std::cos(angle) * pixels, std::sin(angle) * pixels};
}

void Crosshair::EnableCrosshair() {
    canShowCrosshair = true;
    ShowCrosshair();
}
void Crosshair::DisableCrosshair() {
    canShowCrosshair = false;
    HideCrosshair();
}
// HideCrosshair leaves canShowCrosshair as it is, so this can undo it; after DisableCrosshair it
// does nothing until EnableCrosshair.
void Crosshair::ShowCrosshair() {
    if (canShowCrosshair) Owner().SetActive(true);
}
void Crosshair::HideCrosshair() { Owner().SetActive(false); }

void Crosshair::Reset() {
    accuracy = 0;
    sizeLocked = false;
}

void Crosshair::Frame() { UpdateSize(); }

void Crosshair::UpdateSize() {
    const auto view = Level::Current()->aim;
    if (!TimeManager::IsGlobalTimeActive() || sizeLocked) return;
    const Vec2 turned = view->GetLastRot();
    // Turning adds and time takes away: with both speeds at 1, a steady turn of 3 gains 2 per
    // second and fills the mark in half a second.
    accuracy += std::hypot(turned.x, turned.y) * FrameTime() * enlargeSpeed;
    accuracy = std::clamp(accuracy - shrinkSpeed * FrameTime(), 0.f, 1.f);
    const float size = std::lerp(minSize, maxSize, accuracy);
    // An unchanged size spares the pieces a needless update.
    if (size == currentSize) return;
    currentSize = size;
    for (const Ref<Rectangle>& piece : sr) {
        piece->at.y = currentSize * unitsOfSize;
        piece->Changed();
    }
}

void Crosshair::WeaponStateChanged(Weapon::WeaponState state) {
    if (state == Weapon::WeaponState::Idle) return UnlockSize();
    SetSizeToMax();
    // Has to come before LockSize, because UpdateSize returns at once while the size is locked.
    UpdateSize();
    LockSize();
}

DESCRIBE(Crosshair, Component) {
    FIELDS(sr, unitsOfSize, probabilityCurve);
    OPERATIONS(EnableCrosshair, DisableCrosshair, LockSize, UnlockSize, SetSizeToMax);
}

}
