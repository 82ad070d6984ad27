// The film of a winning shot: it begins with the flash before the muzzle, rides behind the bullet, and from beside the
// animal it shows the bullet come in and the fall.
#pragma once

#include "engine/core/Curve.h"
#include "game/moments/FilmedBody.h"

namespace engine {
class ClipPlayer;
class Particles;
}

namespace game {

class GunPreview;
class NavPointEnemyController;

class KillCamSequence : public Component {
public:
    Ref<Camera> killCamCamera;

    void Film(const Ref<Object>& bulletTarget, const Ref<NavPointEnemyController>& animal,
              const Ref<GunPreview>& fakeGun, const Ref<Object>& bulletModel, Callback<> onHit);
    void End();
    // By the clip.
    void ShowBullet();
    void ShowMuzzle();
    void StopKillCamParticles();  // of the muzzle; the cut to the animal does it too

    void OnCollissionDetected() { isStopping = true; }  // by a scene: the view beside the animal ends its turn

protected:
    void LateFrame() override;

private:
    Sequence MoveBullet(Callback<> onHit);
    void ShowDinoCamera();
    void FollowAnimal(float share);
    Vec3 Raised(Vec3 from) const;
    bool IsFree(const FilmedBody& body, Vec3 from) const;

    float usualView = 0;               // degrees: that camera's own
    Ref<Object> bullet;                // the bullet's camera rides on it
    Ref<ClipPlayer> killCamAnimation;  // moves that camera around the bullet
    Ref<Particles> wake;               // of the bullet
    Curve flight;                      // the bullet's speed, over seconds
    float maxSpeed = 1;                // metres a second where the curve is 1
    float hitDistance = 5;             // at most: so far before the target the view changes
    float bulletRotateSpeed = -300;    // degrees a second

    Ref<Object> dinoCamera;   // stands beside the animal
    Ref<Camera> dinoView;     // on it
    float rotateSpeed = 5;    // degrees a second, around the animal
    float slowDownSpeed = 5;  // that it loses of it in a second
    float turnSpeed = 0;
    bool isStopping = false;
    FilmedBody::Frame frame;
    Vec3 way, filmedPlace;  // from the animal to the camera, and where it was in the last frame

    Ref<Object> target, modelHolder;
    Ref<NavPointEnemyController> animal;
    Ref<GunPreview> gun;
    float side = 1, turnDirection = 1;  // 1: right
    DESCRIBED(KillCamSequence)
};

}
