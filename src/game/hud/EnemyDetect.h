// Which animal stands under the crosshair. It is outlined, and its name and health are shown.
#pragma once

#include "engine/core/SharedEvent.h"
#include "game/Precompiled.h"

namespace game {

class EnemyGUIInfo;
struct DRCRay;

class EnemyDetect : public Component {
public:
    struct Events {  // global<EnemyDetect::Events>()
        SharedEvent<> onDetected;
        SharedEvent<> onFocusLost;
    };

    void Init() { initialized = true; }  // a step of the level's set-up
    bool IsDetected() const { return detected; }
    float GetHitDistance() const { return hitDistance; }  // 0 when none is, as its size
    float GetBoundsSize() const { return boundsSize; }

protected:
    void Created() override;
    void FixedStep() override;

private:
    void Raycast(const DRCRay& ray);
    void ResetDetection();
    bool SetDetected(bool isDetected);  // tells what was before

    Ref<EnemyGUIInfo> enemyInfo;
    float hitDistance = 0, boundsSize = 0;
    bool detected = false;
    double endDetected = 0;  // when an animal last left the crosshair
    bool initialized = false;
    DESCRIBED(EnemyDetect)
};

}
