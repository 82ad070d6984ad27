// What an animal lets hear: steps, calls, alarms, hits, its death, its fall. Which sounds these are goes by its size or
// its own voice (see SoundEnemyManager); they come from its children StepSound, RoarSound, AlarmSound, HitSound,
// DeathSound, QteSound and ShakeDeath.
#pragma once

#include "game/enemies/SoundEnemyManager.h"

namespace game {

class EnemyAnimatorNew;
class SoundMultiPlayer;

struct MinMaxSlider {
    float rangeStart = 0, rangeEnd = 0;
    DESCRIBED(MinMaxSlider)
};

class EnemySounds : public Component {
public:
    SoundEnemyManager::soundGroup Sound = SoundEnemyManager::soundGroup::medium;
    std::string voice;  // of its kind; none: as all of its size

    void PlayStepSound();
    void PlayRandomRoarSound();
    void PlayAlarmSound();
    void PlayHitSound();
    void PlayDeathSound();
    void PlayQteAttackSound();
    void PlayShakeDeath();

protected:
    void Created() override;

private:
    Ref<SoundMultiPlayer> stepSound, deathSound, roarSound, alarmSound, hitSound, qteattackSound, ShakeDeath;
    Ref<EnemyAnimatorNew> enemyAnimator;
    MinMaxSlider stepPitchRandom{0.94f, 1.06f}, roarPitchRandom{0.94f, 1.06f};
    bool roars = true;
    DESCRIBED(EnemySounds)
};

}
