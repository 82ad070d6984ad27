// The sounds of the close fight, and what others hear of its course.
#pragma once

#include "engine/core/SharedEvent.h"
#include "game/foundation/SingleInstances.h"

#include <array>

namespace engine {
class SoundSource;
}

namespace game {

class EnemySounds;

class SoundQTEManager : public SceneComponent<SoundQTEManager> {
public:
    struct Events {  // global<SoundQTEManager::Events>()
        SharedEvent<> OnQTEStarted;
        SharedEvent<> OnPart1Started, Part1Ended;  // of the tapping
        SharedEvent<> StartDeathQTEEvent;          // it is lost
        SharedEvent<float, float> onSilence;       // after so many seconds, for so many: only his own head is heard
    };

    void Init(const EnemySounds& attacker);
    void StartEnemyAttack();  // its cry

protected:
    void Enabled() override;
    void Disabled() override;
    void Frame() override;

private:
    void QTEStarted();
    void PartStarted();
    void Part1QTEEnded();
    void StartDeathQTE();
    std::array<Ref<SoundSource>, 5> OfAttack() const;  // all but his end, which is heard in his own head

    float heartRate = 0;  // beats a minute; it races while he taps
    float beat = 0;       // how far the next one has come
    bool isTapping = false;
    Ref<SoundSource> snd_qte_start, snd_breath_heart, snd_qte_pitch, snd_qte_stinger, snd_enemy_attack, snd_qte_lose;
    DESCRIBED(SoundQTEManager)
};

}
