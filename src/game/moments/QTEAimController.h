// The ring of the close fight: each tap fills it a little, all the time it drains. At the end it must have reached the
// mark.
#pragma once

#include <algorithm>

namespace game {

class NavPointEnemyController;

class QTEAimController {
public:
    void Setup(const NavPointEnemyController& enemy, bool canBeWon);
    void AddProgress();                           // a tap
    void Update(float seconds, float drain = 1);  // 0: it keeps what it has

    float GetProgress() const { return std::clamp(smoothValue, 0.f, 1.f); }
    float GetPassProgress() const { return passProgress; }
    bool GetResult() const { return GetProgress() >= passProgress; }

    // How hard this animal is fought: by the wanted organ, the last fights won and lost, and those in this level.
    static float GetPart1SuccessAngle(const NavPointEnemyController& enemy);
    static float GetDecreaseSpeed(const NavPointEnemyController& enemy);

private:
    float progress = 0.3f, smoothValue = 0.3f, velocity = 0;
    float passProgress = 1, maxProgress = 1, clickForce = 0.05f, damp = 0.1f, descreaseSpeed = 0.3f;
    bool canBeWon = true;  // else it is full and stays so
};

}
