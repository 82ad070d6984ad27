// A state machine that moves an object and all below it. Its states, transitions and parameters stand in
// controllers/<name>.yaml.
#pragma once

#include "engine/animation/Clip.h"

namespace engine {

class Animator : public Component {
public:
    struct State {
        std::string name, clip;
        float time = 0;    // 1 is the end of its first round
        float length = 0;  // of the clip, in seconds
        bool isLooping = false;
    };
    struct RootMotion {
        Vec3 moved;
        Quat turned;
    };  // in the object's own axes

    std::string controller;
    float speed = 1;
    bool movesInSteps = false;  // with each fixed step, else with each frame
    bool appliesRootMotion = false;
    bool runsUnseen = true;

    void Set(std::string_view parameter, float value);  // numbers, also for yes and no
    float Get(std::string_view parameter) const;
    bool Has(std::string_view parameter) const;
    void Trigger(std::string_view parameter);  // stays set until a transition uses it
    void Untrigger(std::string_view parameter);

    void Play(std::string_view state, float time = 0, int layer = 0);
    void Blend(std::string_view state, float seconds, int layer = 0);
    State Current(int layer = 0) const;
    State Next(int layer = 0) const;  // while in transition
    bool IsInTransition(int layer = 0) const;
    float LayerWeight(int layer) const;
    void SetLayerWeight(int layer, float weight);

    void Update(float seconds);  // moves on by hand, now
    void Rebind();               // back to the first states and default values
    void SetController(const std::string& name);

    // Instead of applying it: each step's or frame's motion.
    Event<RootMotion> moved;
    DESCRIBED(Animator)
};

// Called by the states that name it: `behaviours: [{type: IdleReport, operation: EnterIdle}]`.
class StateBehaviour {
public:
    virtual ~StateBehaviour() = default;
    virtual void Entered(Animator& /*animator*/, const Animator::State& /*state*/) {}
    virtual void Updated(Animator& /*animator*/, const Animator::State& /*state*/) {}
    virtual void Left(Animator& /*animator*/, const Animator::State& /*state*/) {}
};

}
