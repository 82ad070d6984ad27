// What an animal lets hear: steps, cries, hits, its death. Which sounds it has goes by its size (SoundEnemyManager).
#pragma once

#include "game/audiovisual/SoundEnemyManager.h"

namespace game {

class EnemyAnimatorNew;
class SoundMultiPlayer;
class SoundPlayer;

class EnemySounds : public Component {
public:
    SoundEnemyManager::soundGroup Sound = SoundEnemyManager::soundGroup::medium;
    Ref<SoundPlayer> ShakeDeath;

    void PlayStepSound(bool isWalk);
    void PlayRandomRoarSound();
    void PlayHitSound();
    void PlayDeathSound();
    void PlayQteAttackSound();

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;

private:
    Ref<SoundMultiPlayer> stepSound, deathSound, roarSound, hitSound, qteattackSound;
    Ref<EnemyAnimatorNew> enemyAnimator;
    Vec2 stepPitchRandom{0.9f, 1.1f}, roarPitchRandom{0.9f, 1.1f};          // lowest, highest
    int stepSoundSetupNo = 1, roarSoundSetupNo = 1, deathSoundSetupNo = 1;  // of the sound manager's distances
    DESCRIBED(EnemySounds)
};

}
