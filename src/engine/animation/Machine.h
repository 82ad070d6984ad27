// A running state machine: which states play, how far they are, and the pose that follows. For Animator.
#pragma once

#include "engine/animation/Animator.h"
#include "engine/animation/Rig.h"
#include "engine/animation/StateBehaviour.h"

#include <array>
#include <functional>

namespace engine {

class Machine {
public:
    Machine(Animator& animator, std::shared_ptr<const Controller> controller);

    int FindParameter(int hash) const;  // -1 when there is none
    int FindState(int hash, int layer) const;
    void Start(int layer, int state, float blend, float time, float before);  // both in rounds: see Playing
    void Restart(bool parametersToo);
    void End();  // with its behaviours, and the objects back at rest

    Vec3 Move(float seconds);  // the root motion, in the object's axes
    void Tell();               // runs the calls that the last move has passed
    void Pose(float ahead);    // as it will be so many seconds from now

    struct Playing {
        int state = 0;
        float time = 0;     // in rounds of its clip
        float before = 0;   // up to which its calls and its way are done
        bool isNew = true;  // nobody has been told of it
    };
    struct Layer {
        Playing now, next;
        bool isBlending = false;
        float blended = 0, blend = 0;  // seconds
        float weight = 1;
        Rig::Mix frozen;  // what an interrupted blend had reached, in place of `now`
        bool isFrozen = false;
    };
    Animator::State Describe(int layer, const Playing& playing) const;

    const std::shared_ptr<const Controller> controller;
    std::vector<float> parameters;
    std::vector<Layer> layers;

private:
    struct Known {               // of a state
        std::vector<int> clips;  // in the rig
        std::vector<Ref<StateBehaviour>> behaviours;
    };
    struct Share {
        int clip;  // of the state; -1 for none
        float share;
    };
    using Shares = std::array<Share, 2>;

    const Controller::State& StateOf(int layer, const Playing& playing) const;
    Shares SharesOf(const Controller::State& state) const;
    int ShownOf(const Controller::State& state) const;  // the clip with the greater share
    float LengthOf(const Controller::State& state) const;
    float PaceOf(const Controller::State& state) const;  // what its parameter makes of time
    float RateOf(const Controller::State& state) const;  // rounds a second
    float PartOf(int layer, float ahead) const;          // of the next state, so many seconds from now
    void Begin(int layer, Playing& playing);
    void NoteCalls(int layer, const Playing& playing, bool isBeginning);
    void MoveOn(int layer, Playing& playing, float seconds, float share, Vec3& motion);
    void Follow(int layer);
    bool Holds(const Controller::Transition& transition, const Playing& playing) const;
    void Sample(int layer, float ahead, Rig::Mix& mix) const;
    void SamplePlaying(int layer, const Playing& playing, float ahead, float share, Rig::Mix& mix) const;

    enum What { Entered, Updated, Left };
    void Note(int layer, Playing& playing, What what);

    Animator& animator;
    Rig rig;
    std::vector<std::vector<Known>> known;  // by layer and state
    std::vector<std::function<void()>> told;
    Rig::Mix mix;
};

}
