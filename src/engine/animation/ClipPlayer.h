// Plays clips by name.
#pragma once

#include "engine/animation/Clip.h"

namespace engine {

class ClipPlayer : public Component {
public:
    std::vector<Resource<Clip>> clips;
    std::string first;  // played when enabled
    bool playsAtStart = true;
    float speed = 1;  // below 0: backwards
    bool runsInRealTime = false;

    void Play(const std::string& clip = "");  // the first one when left out
    void Stop();
    bool IsPlaying(const std::string& clip = "") const;
    float Time() const;  // of the clip that plays, in seconds
    void SetTime(float seconds);
    float Length(const std::string& clip) const;
    void Sample(const std::string& clip, float seconds);  // poses now, runs no calls
    void AddClip(const Resource<Clip>& clip, const std::string& name);
    DESCRIBED(ClipPlayer)
};

}
