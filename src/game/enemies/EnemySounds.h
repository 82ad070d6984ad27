// What an animal lets hear: steps, calls, hits, its death, its fall. Which sounds these are goes by its size (see
// SoundEnemyManager); they come from its children StepSound, RoarSound, HitSound, DeathSound, QteSound and ShakeDeath.
#pragma once

#include "game/audiovisual/SoundEnemyManager.h"

namespace engine {
class SoundSource;
}

namespace game {

class EnemyAnimatorNew;
class SoundMultiPlayer;

class EnemySounds : public Component {
public:
    SoundEnemyManager::soundGroup Sound = SoundEnemyManager::soundGroup::medium;

    void PlayStepSound(bool isWalk);
    void PlayRandomRoarSound();
    void PlayHitSound();
    void PlayDeathSound();
    void PlayQteAttackSound();
    void PlayShakeDeath();

protected:
    void Created() override;

private:
    Ref<SoundMultiPlayer> stepSound, deathSound, roarSound, hitSound, qteattackSound;
    Ref<SoundSource> ShakeDeath;
    Ref<EnemyAnimatorNew> enemyAnimator;
    Vec2 stepPitchRandom{0.94f, 1.06f}, roarPitchRandom{0.94f, 1.06f};  // lowest, highest
    bool roars = true;
    DESCRIBED(EnemySounds)
};

}
