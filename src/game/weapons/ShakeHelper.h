// Makes the picture tremble under heavy steps.
#pragma once

#include "engine/core/Random.h"
#include "game/foundation/SingleInstances.h"

namespace game {

class ShakeHelper : public SceneComponent<ShakeHelper> {
public:
    static void ShakeCam(Vec3 amount, float time);  // metres to each side at most; a weaker one changes nothing

protected:
    void Frame() override;

private:
    void StartShake(float time, Vec3 amount);
    float Strength() const { return percentage < 0.5f ? 2 * percentage : 2 - 2 * percentage; }

    float shakeTime = 1, percentage = 1;  // 1: it is over
    Vec3 shakeAmount, newPos;
    Random chance;  // of its own: what is seen never changes what happens
    DESCRIBED(ShakeHelper)
};

}
