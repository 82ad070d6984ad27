// The player's body in a level and the gun in its hands. The first-person gun hangs on that gun, so that looking up and
// down is a pose of the body. The body itself shows only in kill cams and close fights.
#pragma once

#include "engine/core/Curve.h"
#include "game/player/WeaponStats.h"

namespace game {

class FPSController;
class GunPreview;

class HeroAim : public Component {
public:
    Ref<GunPreview> fakeGunPreview;

    Sequence SpawnGun(Ref<Object> gameplayGunHolder, WeaponStats equippedGun);
    void Aim(float angle);  // up is positive
    float GetAngle() const { return xAngle; }
    float AsFarAsItBends(float angle) const { return Clamp(angle, minAngle, maxAngle); }
    float CalculateAngle(Vec3 target) const;  // from the gun
    bool PoseFall(float seconds);             // since he was hit; false once he lies
    void ShowHero();                          // upright
    void HideHero();

private:
    void InitBody();
    void Pose();
    void SetVisible(bool isVisible);

    Ref<Object> normalBody, diverBody;  // templates; no match is under water
    Ref<FPSController> fpsController;
    float maxAngle = 24.5f, minAngle = -28.5f;
    Curve aimCurve;  // of the clip's time, from the highest to the lowest; even when left out

    Ref<Object> heroBody;
    int fakeGunID = 0;
    float xAngle = 0;
    bool canAim = false;
    bool isShown = false;
    DESCRIBED(HeroAim)
};

}
