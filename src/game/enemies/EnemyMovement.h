// Keeps an animal's model on the ground: it feels the ground below its children Front, Back, Left and Right, and tilts
// its child Tilt with the slope.
#pragma once

#include "engine/core/Object.h"

namespace game {

using namespace engine;

class EnemyAnimatorNew;
class GroundNavPointEnemyController;

class EnemyMovement : public Component {
public:
    void RaycastFast(bool force);  // stands and tilts at once
    void Raycast();
    Vec3 getPointTerrainHeight() const;  // the middle of its left and right foot on the ground

    // How far a step, a plank, a ford's water or another low thing stands out of the ground below.
    static float LowThing(Vec3 from, float ground);

    static float ClampAngle(float angle, float min, float max);

protected:
    void Created() override;
    void Enabled() override;
    void Started() override;
    void FixedStep() override;
    void LateFrame() override;

private:
    bool CanFollow() const;
    Vec3 GroundBelow(const Object& probe) const;
    Quat FindTilt();

    float sideLimit = 180, forwardLimit = 180, backLimit = 180;  // degrees
    float offsetHeight = 0;                                      // that the model hangs below the controller
    float offsetHeightDeath = 0;                                 // where its animated part sinks to
    Ref<Object> Front, Back, Left, Right;
    Ref<Object> Rotation;
    Quat slope;  // towards which that turns
    Ref<GroundNavPointEnemyController> GC;
    Ref<EnemyAnimatorNew> animal;
    DESCRIBED(EnemyMovement)
};

}
