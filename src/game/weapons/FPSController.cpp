/*
 * Turns the player's input into a view: yaw on its own object, pitch through heroAim. Aim,
 * AimMouse and AimGamePad pass through Turn into wantedTurn; Frame adds this and the sway to the
 * targets rotYTemp and rotXTemp, and rotY and rotX follow them. The letters name the axis of
 * rotation, so rotX with minimumX and maximumX is the pitch, rotY with minimumY and maximumY the
 * yaw. While overrideAim is set, Frame does nothing and other code may steer the object directly.
 */
#include "game/weapons/FPSController.h"

#include "engine/core/Describe.h"
#include "engine/core/Settings.h"
#include "engine/program/Device.h"
#include "game/content/GameDataHolder.h"
#include "game/content/ModificatorsManager.h"
#include "game/content/SensitivityData.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/Phase.h"
#include "game/level/Level.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/weapons/CamSway.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/HeroAim.h"
#include "game/weapons/Weapon.h"

#include <cmath>

namespace game {

DESCRIBE(FPSController, Component) {
    FIELDS(swayController, heroAim, clampX, minimumY, maximumY, minimumX, maximumX);
    UNSAVED(rotX, rotY, Noise, aimEnabled, overrideAim);
    OPERATIONS(Stun);
}

namespace {

constexpr const char *scopeKey = "ScopeSensitivity", *padKey = "SensitivityGamePad";
constexpr float strokeTime = 1.0f / 60;  // a stroke turns the view equally far at every frame rate

// Of the screen whose size is nearest to this one's.
SensitivityData SensitivityOfScreen() {
    const Device& device = global<Device>();
    const float diagonal = Length(Vec2{float(device.width), float(device.height)}) / device.dotsPerInch;
    // Stands in for a real row until a nearer one is found, and remains the answer when the table
    // is empty.
    SensitivityData nearest{.diagonal = 1000, .minSensitivity = 10, .maxSensitivity = 120};
    for (const auto& [place, row] : global<GameDataHolder>().sensitivities)
        if (std::abs(row.diagonal - diagonal) < std::abs(nearest.diagonal - diagonal)) nearest = row;
    return nearest;
}

}

void FPSController::Created() {
    Level::Current()->aim = this;
    // The limits as first set are kept, so that ResetAimArea can return to them after SetAimArea.
    baseMinimumX = minimumX;
    baseMaximumX = maximumX;
    baseMinimumY = minimumY;
    baseMaximumY = maximumY;
    originalRotation = Owner().turn;
    ResetHandler::Register(*this);
}

void FPSController::Destroyed() { ResetHandler::Unregister(*this); }

void FPSController::Disabled() {
    StandStill();
    if (swayController) swayController->swaySpeed = 0;
}

// Nothing drifts when he has control again, and what follows his turns settles meanwhile.
void FPSController::StandStill() {
    wantedTurn = turnAtOnce = trail = lastRotChange = {};
    rotYTemp = rotY;
    rotXTemp = rotX;
}

float FPSController::ScopeSensitivity() { return global<Settings>().GetFloat(scopeKey, 0.5f); }
void FPSController::SetScopeSensitivity(float sensitivity) { global<Settings>().SetFloat(scopeKey, sensitivity); }
void FPSController::SetPadSensitivity(float sensitivity) { global<Settings>().SetFloat(padKey, sensitivity); }

void FPSController::RefreshSensitivity() {
    minGunSwaySpeed = ModificatorsManager::GetFloat("minGunSwaySpeed", 0.35f);
    maxGunSwaySpeed = ModificatorsManager::GetFloat("maxGunSwaySpeed", 0.6f);
    const float xToY = ModificatorsManager::GetFloat("XToYMultiplier", 0.9f);

    const SensitivityData screen = SensitivityOfScreen();
    // A preference of 100 gives a share of 0.5: between 10 and 120 that is 65.
    sensitivityX = Blend(float(screen.minSensitivity), float(screen.maxSensitivity),
                         PlayerData::Prefs().sensitivity / 200);  // the slider ends in the middle
    sensitivityY = xToY * sensitivityX;
    padSensitivityX =
        Blend(ModificatorsManager::GetFloat("MinGamepadSensitivity", 50),
              ModificatorsManager::GetFloat("MaxGamepadSensitivity", 100), global<Settings>().GetFloat(padKey, 0.5f));
    padSensitivityY = xToY * padSensitivityX;
}

void FPSController::Turn(Vec2 degrees) {
    if (!aimEnabled) return;
    // Scope sensitivity counts only while Noise is set, from half the turn at 0 to one and a half
    // at 1; the default of 0.5 changes nothing. A fovSensitivityMod of 48 leaves the degrees as
    // they are, and a smaller one slows the turn.
    const float zoomed = Noise ? Blend(0.5f, 1.5f, ScopeSensitivity()) : 1;
    wantedTurn = wantedTurn + degrees * (zoomed * fovSensitivityMod / 48);
}

void FPSController::Aim(Vec2 direction) {
    // The 48 cancels the division in Turn. With a sensitivity of 60, a fovSensitivityMod of 48 and
    // no scope, a direction of 0.1 turns the view by 0.1 * 60 * 48 / 60 = 4.8 degrees.
    Turn(Vec2{direction.x * sensitivityX, -direction.y * sensitivityY} * (48 * strokeTime));
}

void FPSController::AimMouse(Vec2 moved) {
    // The difference is what Turn really added after its factors, or nothing while aiming is
    // disabled. Frame applies this part without smoothing.
    const Vec2 before = wantedTurn;
    Turn(moved * Blend(0.02f, 0.12f, PlayerData::Prefs().sensitivity / 100));
    turnAtOnce = turnAtOnce + (wantedTurn - before);
}

void FPSController::AimGamePad(Vec2 direction) {
    Turn(Vec2{direction.x * padSensitivityX, direction.y * padSensitivityY} * FrameTime());
}

void FPSController::Frame() {
    if (overrideAim) return;
    const auto weapon = Level::Current()->rifle;
    Vec2 swayed;  // by his hands, since the last frame
    if (swayController) {
        swayController->swaySpeed = 0;
        if (Noise) {
            // A gun with a single zoom has a range of 0, which must not become a divisor.
            const float range = weapon->GetMaxZoom() - weapon->GetMinimalZoom();
            const float zoom = range > 0 ? (weapon->GetCurrentZoom() - weapon->GetMinimalZoom()) / range : 0;
            // The closer the zoom, the slower the sway: halfway, the default speeds of 0.6 and
            // 0.35 give 0.475.
            swayController->swaySpeed = FreeBlend(maxGunSwaySpeed, minGunSwaySpeed, zoom);
            // The noise is an offset, so only its change since the last reading is added; adding
            // it whole in each frame would make the view run away.
            swayed = swayController->noise - std::exchange(lastNoiseValue, swayController->noise);
        }
    }

    rotYTemp += wantedTurn.x + swayed.x;
    rotXTemp += wantedTurn.y + 0.4f * swayed.y;
    // At 60 frames per second this is 0.5, at 30 it is 0.75, which equals two halvings in a row,
    // so the view settles equally fast at either rate.
    const float nearer = 1 - std::pow(0.5f, 60 * FrameTime());  // half of the way in each sixtieth of a second
    rotY += turnAtOnce.x;
    rotX += turnAtOnce.y;
    // A mouse turn moves angle and target together and so leaves no gap between them. The trail
    // keeps the gap that a smoothed turn would have left, for lastRotChange: 8 degrees at 60
    // frames per second give 4 either way. The axes are swapped because turnAtOnce holds yaw first
    // and trail holds pitch first.
    trail = (trail + Vec2{turnAtOnce.y, turnAtOnce.x}) * (1 - nearer);
    wantedTurn = turnAtOnce = {};
    rotY += (rotYTemp - rotY) * nearer;
    rotX += (rotXTemp - rotX) * nearer;
    lastRotChange = Vec2{rotX - rotXTemp, rotY - rotYTemp} - trail;
    if (clampX) {
        rotY = Clamp(rotY, minimumY, maximumY);
        rotYTemp = Clamp(rotYTemp, minimumY, maximumY);
    }
    if (std::abs(rotYTemp) >= 360) {  // all the way round: both at once, else he would whirl back
        const float round = std::copysign(360.0f, rotYTemp);
        rotY -= round;
        rotYTemp -= round;
    }
    rotX = GlobalHelper::ClampAngle(rotX, minimumX, maximumX);
    rotXTemp = GlobalHelper::ClampAngle(rotXTemp, minimumX, maximumX);
    // stunY is added only to what heroAim receives, so it neither changes rotX nor is held by the
    // limits.
    if (heroAim) heroAim->Aim(rotX + stunY);

    ApplyRotationY();
}

void FPSController::ApplyRotationY() { Owner().turn = originalRotation * Quat::FromEuler({0, rotY, 0}); }

void FPSController::EnableAimOverride() {
    StandStill();
    overrideAim = true;
}

void FPSController::DisableAimOverride() {
    wantedTurn = turnAtOnce = {};
    // The object may have been turned directly in the meantime, so its yaw is read back relative
    // to originalRotation, which ApplyRotationY multiplies in again. Without this the view would
    // jump to the old angle.
    SetRotationY((originalRotation.Inverse() * Owner().turn).ToEuler().y);
    if (heroAim) rotX = rotXTemp = heroAim->GetAngle();
    overrideAim = false;
}

void FPSController::SetAimArea(float minX, float maxX, float minY, float maxY) {
    SetAimAreaHorizontal(minX, maxX);
    SetAimAreaVertical(minY, maxY);
}
// Horizontal limits go into the Y fields, since yaw turns about that axis; the vertical ones go
// into the X fields.
void FPSController::SetAimAreaHorizontal(float minX, float maxX) {
    minimumY = minX;
    maximumY = maxX;
}
void FPSController::SetAimAreaVertical(float minX, float maxX) {
    // The limits are first cut to what heroAim allows, so that rotX does not run on where the
    // pitch cannot follow.
    minimumX = heroAim ? heroAim->AsFarAsItBends(minX) : minX;
    maximumX = heroAim ? heroAim->AsFarAsItBends(maxX) : maxX;
}
void FPSController::ResetAimArea() { SetAimArea(baseMinimumY, baseMaximumY, baseMinimumX, baseMaximumX); }

// Who looks past an edge, or a hair's breadth past it, is left at that edge, not at the other one.
float FPSController::IntoAimArea(float yaw) const {
    // Measures the yaw from the middle of the area before clamping. With limits of 170 and 250 a
    // yaw of -160 lies 10 below the middle of 210 and becomes 200; clamped directly it would land
    // on 170.
    const float middle = (minimumY + maximumY) / 2;
    const float turned = middle + AngleFromTo(middle, yaw);
    return clampX ? Clamp(turned, minimumY, maximumY) : turned;
}

void FPSController::SetRotationY(float angle) {
    rotY = rotYTemp = IntoAimArea(angle);
    ApplyRotationY();
}

void FPSController::SetRotationX(float angle) {
    rotX = rotXTemp = GlobalHelper::ClampAngle(angle, minimumX, maximumX);
    if (heroAim) heroAim->Aim(rotX);
}

void FPSController::TiltTo(Vec3 target) {
    if (heroAim) SetRotationX(heroAim->CalculateAngle(target));
}

void FPSController::Rotate(Quat startRot, Vec3 target, float t) {
    Vec3 direction = target - (weaponHolder ? weaponHolder->Position() : Owner().Position());
    direction.y = 0;
    // A target straight above or below has no horizontal direction, so the rotation then stays as
    // it is.
    if (Length(direction) > 0) Owner().SetRotation(Blend(startRot, Quat::Looking(direction), t));
}

// Moves the object and heroAim but not rotX or rotY, so a running Frame would overwrite it. Use it
// between EnableAimOverride and DisableAimOverride, which takes over the angles reached.
void FPSController::LookTowards(Vec3 target, float part) {
    Rotate(Owner().Rotation(), target, part);
    if (!heroAim) return;
    heroAim->Aim(Clamp(Blend(heroAim->GetAngle(), heroAim->CalculateAngle(target), part), minimumX, maximumX));
}

void FPSController::SetGunVisible(bool visible) {
    const auto cameras = Level::Current()->cameras;
    if (!cameras->gunViewCamera) return;
    // The gun is drawn only together with the world camera, and not during a close fight, whatever
    // the caller asks.
    const bool isInHand = cameras->GetFPSCam()->IsEnabled() && Phase::Now() != LevelPhase::CloseFight;
    cameras->gunViewCamera->SetEnabled(visible && isInHand);
}

void FPSController::ResetToDefault() {
    Owner().turn = originalRotation;
    Noise = overrideAim = false;
    aimEnabled = true;  // a tutorial may have held it
    // Has to come before StandStill, which copies these angles into their targets; otherwise the
    // view would drift back to the old aim.
    rotX = rotY = 0;
    StandStill();
    if (heroAim) heroAim->Aim(0);
    ResetAimArea();
}

}
