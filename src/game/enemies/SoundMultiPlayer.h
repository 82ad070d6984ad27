// A place on an animal that one kind of its sounds comes from; it plays another one each time. Calls and steps are
// heard only of the nearest animals.
#pragma once

#include "game/enemies/SoundEnemyManager.h"

namespace engine {
class SoundSource;
}

namespace game {

class SoundMultiPlayer : public Component {
public:
    void Play(float pitch = 1);  // against its source's own
    void PlayOnce(float pitch);  // over what it plays
    void Stop();
    bool IsPlaying() const;

protected:
    void Created() override;
    void Enabled() override;

private:
    void FollowPhase();
    bool PlayEnable() const;
    const Resource<Sound>& AnyClip() const;

    SoundEnemyManager::typeSource typ = SoundEnemyManager::typeSource::General;
    bool playOnAwake = false;  // in place of its source's playsAtStart
    Ref<SoundSource> source;
    float ownPitch = 1;
    SoundEnemyManager::Sounds clipList;
    bool isInterrupted = false;  // by a close fight
    DESCRIBED(SoundMultiPlayer)
};

}
