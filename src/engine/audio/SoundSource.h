// A place that sounds come from, and who hears them.
#pragma once

#include "engine/audio/Sound.h"
#include "engine/core/Component.h"
#include "engine/core/Curve.h"

namespace engine {

class SoundSource final : public Component {
public:
    Resource<Sound> sound;
    std::string group;  // of the mixer
    float volume = 1, pitch = 1;
    bool isMuted = false, isLooping = false, playsAtStart = false;
    float inSpace = 0;                          // 0: the same everywhere, 1: from its place
    float nearDistance = 1, farDistance = 500;  // as loud as it is up to the first; no quieter beyond the second
    Curve volumeByDistance;                     // 0 to 1 of the far distance; halves with each doubling when left out

    void Play(float delay = 0, float from = 0);  // in place of what it plays; from so many seconds of the sound
    // Over what it plays.
    void PlayOnce(const Resource<Sound>& other, float itsVolume = 1, float delay = 0, float itsPitch = 1);
    void Pause();
    void Resume();
    void Stop();  // also what it plays once; so does switching it off
    bool IsPlaying() const;
    float Time() const;
    void SetTime(float seconds);

private:
    void Enabled() override;
    void Disabled() override;
    DESCRIBED(SoundSource)
};

class Listener final : public Component {  // the last one switched on hears; the main camera when there is none
    void Enabled() override;
    void Disabled() override;
    DESCRIBED(Listener)
};

// Simulated runs have no sound card: what was heard since the last call, 48,000 a second, left and right in turn. The
// first call begins to listen.
std::vector<float> TakeHeardSamples();

}
