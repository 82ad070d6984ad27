// The film of a winning shot: the hero fires, the view rides on the bullet, and from beside the animal it shows the hit
// and the fall.
#pragma once

#include "engine/core/Curve.h"
#include "game/Precompiled.h"

namespace engine {
class Camera;
class ClipPlayer;
}

namespace game {

class GunPreview;

class KillCamSequence : public Component {
public:
    Ref<Camera> killCamCamera;

    void Film(const Ref<Object>& bulletTarget, float animalLength, const Ref<GunPreview>& fakeGun,
              const Ref<Object>& bulletModel, Callback<> onHit);
    void End();
    void ShowBullet();  // both by the clip
    void ShowMuzzle();

protected:
    void LateFrame() override;

private:
    Sequence MoveBullet(Callback<> onHit);
    void ShowDinoCamera();

    Ref<Object> bullet;                // the bullet's camera rides on it
    Ref<ClipPlayer> killCamAnimation;  // moves that camera around the bullet
    Curve speed;                       // metres a second, over the seconds since the start
    float hitDistance = 4;             // before the target the view changes
    float bulletRotateSpeed = -300;    // degrees a second

    Ref<Object> dinoCamera;  // stands at the animal; its camera on an arm looks back at it
    Ref<Camera> dinoView;
    float part2CamAngle = 40, part2raycastDistance = 8;
    float rotateSpeed = 6;  // degrees a second, around the animal

    Ref<Object> target, modelHolder;
    Ref<GunPreview> gun;
    float turnDirection = 1;
    DESCRIBED(KillCamSequence)
};

}
