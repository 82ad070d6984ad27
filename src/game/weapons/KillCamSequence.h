// The film of a winning shot: it begins with the flash before the muzzle, rides behind the bullet, and from beside the
// animal it shows the bullet come in and the fall.
#pragma once

#include "engine/core/Curve.h"
#include "game/Precompiled.h"

namespace engine {
class Camera;
class ClipPlayer;
class Particles;
}

namespace game {

class GunPreview;

class KillCamSequence : public Component {
public:
    Ref<Camera> killCamCamera;

    void Film(const Ref<Object>& bulletTarget, const Ref<Object>& animal, float animalLength,
              const Ref<GunPreview>& fakeGun, const Ref<Object>& bulletModel, Callback<> onHit);
    void End();
    void ShowBullet();  // both by the clip
    void ShowMuzzle();

protected:
    void Frame() override;
    void LateFrame() override;

private:
    Sequence MoveBullet(Callback<> onHit);
    void ShowDinoCamera();

    Ref<Object> bullet;                                 // the bullet's camera rides on it
    Ref<ClipPlayer> killCamAnimation;                   // moves that camera around the bullet
    Ref<Particles> wake;                                // of the bullet
    Curve flight;                                       // part of the way that lies behind it, over that of the time
    float shortestFlight = 0.8f, longestFlight = 1.4f;  // seconds
    float hitDistance = 5;                              // before the target the view changes
    float hitTime = 0.25f;                              // seconds for these last metres
    float bulletRotateSpeed = -300;                     // degrees a second

    Ref<Object> dinoCamera;  // stands at the hit and turns; an arm on it holds the camera and looks back
    Ref<Object> arm;
    Ref<Camera> dinoView;
    float rotateSpeed = 5;  // degrees a second, around the animal

    Ref<Object> target, animal, modelHolder;
    Ref<GunPreview> gun;
    float animalLength = 0;
    double shotTime = 0;
    bool isHurried = false;             // the bullet
    float side = 1, turnDirection = 1;  // 1: right
    DESCRIBED(KillCamSequence)
};

}
