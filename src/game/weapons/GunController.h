// The owner of the player's gun in a level: loads it, and stands between all input and the weapon.
#pragma once

#include "engine/core/Curve.h"
#include "game/foundation/ResetHandler.h"
#include "game/weapons/Weapon.h"

namespace game {

class Crosshair;

class GunController : public Component, public IReset {
public:
    Ref<Weapon> CurrentGun;
    bool ZoomEnabled = true;
    bool isZoomOffered = true;  // told by its button: a lesson may grey it
    Ref<Crosshair> crosshair;
    Curve zoomFovCurve;  // the view's angle by the zoom

    Sequence LoadGun(WeaponStats equippedGun);

    void Shoot();
    void Zoom();
    void ZoomGesture();  // a tap; the second of two quick ones zooms
    void Reload();
    void ZoomAdjust(float value);
    bool ZoomWithJoystick(float delta);                  // true: suppressed, or at a limit
    Vec2 GetShootPosition(ZoomStatus zoomStatus) const;  // on the screen
    void ResetToDefault() override { ZoomEnabled = true; }

protected:
    void Created() override;
    void Destroyed() override;

private:
    Ref<Object> weaponsHolder, fpsCamHolder;
    Ref<FPSController> fpsController;
    double lastTapTime = -1000;
    DESCRIBED(GunController)
};

}
