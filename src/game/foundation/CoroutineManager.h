// Runs sequences and delayed calls that must outlive the scene or the object that starts them. A callback of an
// owner that has been destroyed still runs.
#pragma once

#include "game/foundation/SingleInstances.h"
#include "game/foundation/TimeManager.h"

namespace game {

class CoroutineManager : public PersistentComponent<CoroutineManager> {
public:
    // Launched again while it runs, a sequence goes on from where it stands. StopC(sequence) ends it and its end
    // callback; during the delay only StopC(run) does.
    static Run LaunchCoroutine(const Sequence& sequence, float delay = 0);
    static Run LaunchCoroutine(const Sequence& sequence, const Ref<Object>& coroutineTarget, Callback<> onCoroutineEnd,
                               float delay = 0);  // the callback only if the target still exists then
    // Starts a function that gives its answer later, whatever becomes of who asked.
    template<class Result, class... Arguments>
    static Answer<Result> Begin(Sequence (*work)(Answer<Result>, Arguments...), const Arguments&... arguments) {
        Answer<Result> answer;
        LaunchCoroutine(work(answer, arguments...));
        return answer;
    }
    static void StopC(const Run& run);
    static void StopC(const Sequence& sequence);

    static Run RunDelayed(float delay, Callback<> funcToRun);
    static Run RunDelayedTimeWait(Timelines timeline, float delay, Callback<> funcToRun);
    static Run LerpFloatTo(float start, float end, float animTime, Callback<> onEnd, Callback<float> onUpdate);

    DESCRIBED(CoroutineManager)
};

}
