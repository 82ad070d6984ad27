// Which animal stands under the crosshair. It is outlined, and its name and health are shown.
#pragma once

#include "engine/core/SharedEvent.h"
#include "game/foundation/SingleInstances.h"

namespace game {

class EnemyGUIInfo;
class NavPointEnemyController;

class EnemyDetect : public SceneComponent<EnemyDetect> {
public:
    struct Events {  // global<EnemyDetect::Events>()
        SharedEvent<> onDetected;
        SharedEvent<> onFocusLost;
    };
    struct Seen {  // 0 when nothing is
        float hitDistance = 0;
        float boundsSize = 0;
    };

    void Init();
    const Seen& GetSeen() const { return seen; }
    const Seen& GetLastKilled() const { return lastKilled; }  // as it was seen when it died
    void KeepForDeath() { lastKilled = seen; }
    bool IsDetected() const { return detected; }
    void ResetDetection();

protected:
    void Enabled() override;
    void Disabled() override;
    void FixedStep() override;

private:
    void Raycast();
    void Shoot();

    Ref<EnemyGUIInfo> enemyInfo;
    int minimalShots = 1;  // that a target takes
    Seen seen, lastKilled;
    bool detected = false;
    float endDetected = 0;  // when it went out of the crosshair
    bool initialized = false;
    DESCRIBED(EnemyDetect)
};

}
