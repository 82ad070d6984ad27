#include "engine/animation/Players.h"

#include "engine/core/Engine.h"
#include "engine/program/Areas.h"

namespace engine {

namespace {

template<class T, class Work> void ForEach(const ActiveList<T>& players, Work work) {
    players.ForEach([&](T& player) {
        try {
            work(player);
        } catch (...) {
            ReportFault(player.GetKeeper(), "animation");
        }
    });
}

void MoveSteps() {
    ForEach(global<Players>().animators, [](Animator& animator) {
        if (animator.movesInSteps) animator.Move(Clock::stepTime);
    });
}

// Before the frame hooks, so that what is hit in this frame is what it draws.
void PoseSteps() {
    const float ahead = global<Clock>().SinceStep();
    ForEach(global<Players>().animators, [ahead](Animator& animator) {
        if (animator.movesInSteps) animator.Pose(ahead);
    });
}

void MoveFrames() {
    const Clock& clock = global<Clock>();
    Players& players = global<Players>();
    ForEach(players.animators, [&](Animator& animator) {
        if (!animator.movesInSteps) animator.Update(clock.frameTime);
        else if (!animator.isPosed) animator.Pose(0);
    });
    const auto realSeconds = float(clock.realTime - players.realTime);
    players.realTime = clock.realTime;
    ForEach(players.clipPlayers,
            [&](ClipPlayer& player) { player.Move(player.runsInRealTime ? realSeconds : clock.frameTime); });
}

}

void StartAnimation(Engine& engine) {
    engine.At(Engine::Stage::StepAnimation, &MoveSteps);
    engine.At(Engine::Stage::StepPoses, &PoseSteps);
    engine.At(Engine::Stage::Animation, &MoveFrames);
}

}
