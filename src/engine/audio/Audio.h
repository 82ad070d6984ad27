// Sounds and the groups that they are mixed in.
#pragma once

#include "engine/core/Curve.h"
#include "engine/core/Resource.h"

namespace engine {

struct Sound {
    static std::shared_ptr<Sound> Load(const std::string& name);  // sounds/<name>.ogg or .wav
    float length = 0;                                             // seconds
    int channels = 1, rate = 48000;
    std::vector<short> samples;
    struct Buffer;
    mutable std::shared_ptr<Buffer> buffer;
};

// The tree of groups stands in mixer.yaml. Values in decibels, by name.
struct Mixer {
    void Set(std::string_view value, float decibels);
    std::optional<float> Get(std::string_view value) const;
    void Reset(std::string_view value);
    struct Parts;
    std::shared_ptr<Parts> parts;
};

class SoundSource : public Component {
public:
    Resource<Sound> sound;
    std::string group;  // of the mixer
    float volume = 1, pitch = 1;
    bool isMuted = false, isLooping = false, playsAtStart = false;
    float inSpace = 0;  // 0: the same everywhere, 1: from its place
    float nearDistance = 1, farDistance = 500;
    Curve volumeByDistance;  // 0 to 1 of the far distance; by the near distance when left out
    bool ignoresPause = false;

    void Play(float delay = 0);
    void PlayOnce(const Resource<Sound>& other, float itsVolume = 1);  // over what plays
    void Pause();
    void Resume();
    void Stop();
    bool IsPlaying() const;
    float Time() const;
    void SetTime(float seconds);
    DESCRIBED(SoundSource)
};

class Listener : public Component {  // hears; the main camera does when there is none
    DESCRIBED(Listener)
};

// Simulated runs have no sound card: what was heard since the last call, 48,000 a second, left and right in turn.
std::vector<float> TakeHeardSamples();

}
