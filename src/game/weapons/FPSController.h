// The player's aim: what fingers, mouse and stick ask for, smoothed, kept within the place's limits, and slower the
// nearer the scope brings things. It turns its own object sideways; up and down goes through the hero's body. Whoever
// gives it input switches it off while the player has no control; in the scope his hands still tremble.
#pragma once

#include "game/foundation/ResetHandler.h"

namespace game {

class CamSway;
class HeroAim;

class FPSController : public Component, public IReset {
public:
    bool Noise = false;        // the gun sways
    Ref<Object> weaponHolder;  // the hero's; directions are measured from it
    Ref<CamSway> swayController;
    bool isOnAnimal = false;  // told by EnemyDetect

    // Of the options, 0 to 1. They belong to this computer.
    static float ScopeSensitivity();
    static void SetScopeSensitivity(float sensitivity);
    static void SetPadSensitivity(float sensitivity);
    void RefreshSensitivity();
    void Aim(Vec2 direction);         // a finger's way in this frame, in tenths of an inch; down is positive
    void AimMouse(Vec2 moved);        // pixels; up is positive
    void AimGamePad(Vec2 direction);  // the stick; up is positive

    void EnableAim() { aimEnabled = true; }
    void DisableAim() { aimEnabled = false; }
    void EnableAimOverride();   // somebody else turns the player
    void DisableAimOverride();  // he goes on from where he looks now

    void StandStill();  // of what he has asked for, nothing is left

    void SetAimArea(float minX, float maxX, float minY, float maxY);  // sideways, then up and down
    void SetAimAreaHorizontal(float minX, float maxX);
    void SetAimAreaVertical(float minX, float maxX);
    void ResetAimArea();

    void SetRotationX(float angle);  // up is positive
    void TiltTo(Vec3 target);        // up or down
    void SetRotationY(float angle);
    float GetRotationX() const { return rotX; }
    float GetRotationY() const { return rotY; }
    Vec2 GetLastRot() const { return lastRotChange; }
    void Rotate(Quat startRot, Vec3 target, float t);  // the body, towards the target
    void LookTowards(Vec3 target, float part);         // of the way that is left; while aim is overridden

    void SetSensitivityFOV(float desiredFOV) { fovSensitivityMod = desiredFOV; }
    void SetGunVisible(bool visible);
    void Stun(float value) { stunY = value; }  // by a scene: he looks so much higher than he aims, in degrees

    void ResetToDefault() override;

protected:
    void Created() override;
    void Disabled() override;
    void Destroyed() override;
    void Frame() override;

private:
    void Turn(Vec2 degrees);  // right and up, as it would be without the scope
    void ApplyRotationY();
    float IntoAimArea(float yaw) const;

    Ref<HeroAim> heroAim;
    bool clampX = true;
    float minimumY = -360, maximumY = 360, minimumX = -28.5f, maximumX = 24.5f;
    float baseMinimumY = 0, baseMaximumY = 0, baseMinimumX = 0, baseMaximumX = 0;

    Vec2 wantedTurn;  // by all input of this frame
    Vec2 turnAtOnce;  // the mouse's part of it: a hand on a desk feels when the rifle trails
    Vec2 trail;       // of that part: the glass and the crosshair still do
    float fovSensitivityMod = 48;
    float sensitivityX = 50, sensitivityY = 50, padSensitivityX = 5, padSensitivityY = 5;
    float minGunSwaySpeed = 0, maxGunSwaySpeed = 0;
    Vec2 lastNoiseValue;
    float rotX = 0, rotY = 0, rotXTemp = 0, rotYTemp = 0;
    Vec2 lastRotChange;
    Quat originalRotation;
    float stunY = 0;
    bool aimEnabled = true, overrideAim = false;
    DESCRIBED(FPSController)
};

}
