// The sounds of the close fight, and what others hear of its course.
#pragma once

#include "engine/core/SharedEvent.h"
#include "game/foundation/SingleInstances.h"

namespace engine {
class SoundSource;
}

namespace game {

class SoundQTEManager : public SceneComponent<SoundQTEManager> {
public:
    struct Events {  // global<SoundQTEManager::Events>()
        SharedEvent<> OnQTEStarted;
        SharedEvent<> OnPart1Started, Part1Ended;  // of the tapping
        SharedEvent<> StartDeathQTEEvent;          // it is lost
    };

protected:
    void Enabled() override;
    void Disabled() override;

private:
    void QTEStarted();
    void PartStarted();
    void Part1QTEEnded();
    void StartDeathQTE();

    Ref<SoundSource> snd_qte_start, snd_breath_heart, snd_qte_pitch, snd_qte_stinger, snd_qte_lose;
    DESCRIBED(SoundQTEManager)
};

}
