/*
 * Each launch goes through StartOnRunner, which hands a sequence to the one CoroutineManager, or
 * gives an empty Run when there is none. Delays, end callbacks and blended values are small
 * sequences of their own that wait and then call.
 */
#include "game/foundation/CoroutineManager.h"

#include "engine/core/Describe.h"

namespace game {

namespace {

Run StartOnRunner(const Sequence& sequence) {
    const Ref<CoroutineManager> runner = CoroutineManager::Instance();
    return runner ? runner->Start(sequence) : Run();
}

// The sequence is taken by value, since a reference could dangle once the coroutine has been
// suspended.
Sequence LaunchLater(Sequence sequence, float delay) {
    co_await Seconds(delay);
    co_await StartOnRunner(sequence);
}

Sequence CallAtEnd(Run run, Ref<Object> coroutineTarget, Callback<> onCoroutineEnd) {
    co_await run;
    if (coroutineTarget) onCoroutineEnd();
}

Sequence Delay(float delay, Callback<> funcToRun) {
    co_await Seconds(delay);
    if (funcToRun) funcToRun();
}

Sequence DelayInGameTime(Timelines timeline, float delay, Callback<> funcToRun) {
    co_await TimeWait(timeline, delay);
    if (funcToRun) funcToRun();
}

Sequence LerpFloat(float start, float end, float animTime, Callback<> onEnd, Callback<float> onUpdate) {
    float t = 0;
    do {
        onUpdate(Blend(start, end, t));
        // With an animTime of 1 and frames of 0.25 s, t is 0, 0.25, 0.5 and 0.75, and then
        // onUpdate gets `end` exactly. A time of 0 or less ends it after one frame.
        t += animTime > 0 ? FrameTime() / animTime : 1;
        co_await NextFrame();
    } while (t < 1);
    onUpdate(end);
    if (onEnd) onEnd();
}

}

Run CoroutineManager::LaunchCoroutine(const Sequence& sequence, float delay) {
    if (delay <= 0) return StartOnRunner(sequence);
    // If the sequence is already running, it stops now rather than running on through the delay.
    StopC(sequence);
    return StartOnRunner(LaunchLater(sequence, delay));
}

Run CoroutineManager::LaunchCoroutine(const Sequence& sequence, const Ref<Object>& coroutineTarget,
                                      Callback<> onCoroutineEnd, float delay) {
    const Run run = LaunchCoroutine(sequence, delay);
    // After a delay, `run` is that of LaunchLater, which itself waits for the sequence, so the
    // callback still comes after the sequence's end.
    if (coroutineTarget && onCoroutineEnd) StartOnRunner(CallAtEnd(run, coroutineTarget, std::move(onCoroutineEnd)));
    return run;
}

void CoroutineManager::StopC(const Run& run) {
    if (const Ref<CoroutineManager> runner = Instance()) runner->Stop(run);
}
void CoroutineManager::StopC(const Sequence& sequence) {
    if (const Ref<CoroutineManager> runner = Instance()) runner->Stop(sequence);
}

Run CoroutineManager::RunDelayed(float delay, Callback<> funcToRun) {
    return StartOnRunner(Delay(delay, std::move(funcToRun)));
}
Run CoroutineManager::RunDelayedTimeWait(Timelines timeline, float delay, Callback<> funcToRun) {
    return StartOnRunner(DelayInGameTime(timeline, delay, std::move(funcToRun)));
}
Run CoroutineManager::LerpFloatTo(float start, float end, float animTime, Callback<> onEnd, Callback<float> onUpdate) {
    return StartOnRunner(LerpFloat(start, end, animTime, std::move(onEnd), std::move(onUpdate)));
}

DESCRIBE(CoroutineManager, Component) {}

}
