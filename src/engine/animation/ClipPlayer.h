// Plays clips by name: "Opens", or "Walk" for Deer:Walk. One that is missing is a fault in the log and plays nothing.
#pragma once

#include "engine/animation/Clip.h"

namespace engine {

class Rig;

class ClipPlayer : public Component {
public:
    std::vector<Resource<Clip>> clips;
    std::string first;         // the first of the list when left out
    bool playsAtStart = true;  // each time that it is switched on
    float speed = 1;           // below 0: backwards
    bool runsInRealTime = false;

    void Play(const std::string& clip = "");  // from its start, or from its end when backwards
    void Stop();                              // leaves the pose
    bool IsPlaying(const std::string& clip = "") const;
    std::string Playing() const;  // the name of the clip; empty when none plays
    float Time() const;           // of the clip that plays, in seconds
    void SetTime(float seconds);
    float Length(const std::string& clip = "") const;
    void Sample(const std::string& clip, float seconds);  // poses now, runs no calls
    void AddClip(const Resource<Clip>& clip, const std::string& name);
    Resource<Clip> Find(const std::string& clip) const;  // none when it has no such clip

    ClipPlayer();
    ~ClipPlayer() override;

    // For the engine.
    void Move(float seconds);
    unsigned listPlace = 0;

private:
    void TreeChanged() override;
    Resource<Clip> Require(const std::string& clip) const;  // with a fault when there is none
    void Pose(const Resource<Clip>& clip, float seconds);

    std::vector<std::pair<std::string, Resource<Clip>>> added;
    std::vector<std::pair<std::shared_ptr<Clip>, std::shared_ptr<Rig>>> rigs;
    std::string playing;
    Resource<Clip> clip;  // that plays
    float time = 0;
    bool isNew = false;  // the frame that starts it shows its start
    bool isOn = false;
    DESCRIBED(ClipPlayer)
};

}
