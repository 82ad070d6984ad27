// What an animator's state does to the game. Derive from it and name the class in the state, with its fields:
//
//     Death: {clip: Dies, DeathReport: {operation: RemoveBody}}
//
// The animator adds it to its own object, once for each state that names it. Its operations are called in the
// animator's place in the frame.
#pragma once

#include "engine/animation/Animator.h"

namespace engine {

class StateBehaviour : public Component {
public:
    virtual void Entered(const Animator::State& /*state*/) {}
    virtual void Updated(const Animator::State& /*state*/) {}  // each time that the animator moves on
    virtual void Left(const Animator::State& /*state*/) {}     // when the blend to the next state is over
    DESCRIBED(StateBehaviour)
};

}
