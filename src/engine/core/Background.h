// Work outside the game's time: loads, writes and calculations on other threads, answers of services. Results reach
// the main thread at the end of a frame. Simulated time waits there for all that has begun, and takes the results in
// the order of beginning, so that two runs with the same input are equal.
#pragma once

#include "engine/core/Sequence.h"

#include <functional>

namespace engine {

// Work that a thread of somebody's own does: a web request, a sound card. Made on the main thread when it begins.
class OutsideWork {
public:
    explicit OutsideWork(Callback<> result = {});    // runs on the main thread when it is over
    void Finish(Callback<> otherResult = {}) const;  // once, from any thread

private:
    struct State;
    std::shared_ptr<State> state;
    friend struct OutsideWorks;
};

// Runs the work on another thread, then the result on the main thread.
void RunInBackground(std::function<void()> work, Callback<> result = {});

// The same for a sequence that needs the value: `Picture picture = co_await InBackground([=] { return Read(name); });`
// What the work throws is thrown there.
template<class Work> auto InBackground(Work work) {
    using Result = std::invoke_result_t<Work&>;
    struct Outcome {
        std::optional<Result> value;
        std::exception_ptr failure;
    };
    const Answer<Result> answer;
    const auto outcome = std::make_shared<Outcome>();
    RunInBackground(
        [outcome, work = std::move(work)]() mutable {
            try {
                outcome->value = work();
            } catch (...) {
                outcome->failure = std::current_exception();
            }
        },
        {nullptr, [answer, outcome] {
             if (outcome->failure) answer.Fail(outcome->failure);
             else answer.Give(std::move(*outcome->value));
         }});
    return answer;
}

// For the engine.
void FinishBackground();  // waits for what runs there
struct OutsideWorks {
    OutsideWorks();
    ~OutsideWorks();
    void Deliver(bool mustWait);  // runs the results

    struct Parts;
    const std::shared_ptr<Parts> parts;
};

}
