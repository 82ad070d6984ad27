// A state machine that moves an object and all below it. Controller.h tells how its file is written. When its object
// has been switched off it begins anew with the first states; its parameters stay, but for triggers.
#pragma once

#include "engine/animation/Controller.h"
#include "engine/core/Event.h"

namespace engine {

class Machine;

class Animator : public Component {
public:
    struct State {
        std::string name;  // "Base.Walk"
        int hash = 0;      // of that name
        std::string clip;  // the one that shows most
        float time = 0;    // 1 is the end of its first round; one that does not loop stays there
        float length = 0;  // of a round, in seconds
        bool isLooping = false;
        bool Is(std::string_view wanted) const { return hash == Hash(wanted); }
    };

    // Parameters and states can be given as texts or as their hashes. A state's layer may stand before it.
    struct Name {
        template<class Text>
            requires std::is_constructible_v<std::string_view, Text>
        Name(const Text& text) : text(text), hash(Hash(text)) {}
        Name(int hash = 0) : hash(hash) {}
        std::string_view text;
        int hash;
    };
    static int Hash(std::string_view name) { return Controller::Hash(name); }

    Resource<Controller> controller;
    float speed = 1;            // at 0 triggers wait
    bool movesInSteps = false;  // with each fixed step, else with each frame
    bool appliesRootMotion = false;
    Event<Vec3> moved;  // the root motion of each step or frame, along the axes of the world
    Event<> posed;      // its pose stands: the place to change it, as by Reach

    bool IsReady() const { return bool(controller); }  // else all calls are without effect
    void Set(Name parameter, float value);             // numbers, also for yes and no
    float Get(Name parameter) const;                   // 1 for a trigger that is set
    bool Has(Name parameter) const;
    void Trigger(Name parameter);  // stays set until a transition uses it
    void Untrigger(Name parameter);

    void Play(Name state, float time = 0, int layer = 0);  // at once, from that time on (1 is the end)
    void Blend(Name state, float seconds, int layer = 0);
    State Current(int layer = 0) const;
    State Next(int layer = 0) const;  // while in transition
    bool IsInTransition(int layer = 0) const;
    void SetLayerWeight(int layer, float weight);

    void Update(float seconds);  // moves on by hand, now
    void Rebind();               // back to the first states and the parameters' first values

    Animator();
    ~Animator() override;

    // For the engine.
    void Move(float seconds);
    void Pose(float ahead);  // as it will be so many seconds from now
    bool isPosed = false;    // since it came, was set to another state or rebound
    unsigned listPlace = 0;

private:
    void Created() override;
    void TreeChanged() override;
    std::shared_ptr<Machine> Find() const;  // made anew when the controller has changed; none without one
    int FindParameter(Name name) const;     // -1, and a fault in the log, when there is none
    int FindState(Name name, int layer) const;
    void Blame(const char* kind, Name name) const;
    void Start(Name state, float blend, float time, int layer);

    mutable std::shared_ptr<Machine> machine;  // held where it runs calls, which may replace it
    DESCRIBED(Animator)
};

void ReadValue(Animator::Name& field, const Value& value, Reader& reader);

}
