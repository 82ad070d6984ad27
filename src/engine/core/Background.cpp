/*
 * Runs work on up to four threads and brings its results to the thread that calls Deliver. Each
 * OutsideWork enters a State in a shared list when it is made; Finish, or the loss of its last
 * copy, marks it as over under the list's mutex. Deliver takes out what is over and runs the
 * results in the order of the list. RunInBackground joins the two: the queued work holds an
 * OutsideWork and finishes it at its end.
 */
#include "engine/core/Background.h"

#include "engine/core/Global.h"
#include "engine/core/Log.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace engine {

struct OutsideWork::State {
    void End(bool hasResult, Callback<> otherResult = {});

    std::shared_ptr<OutsideWorks::Parts> works;  // so that it can end later than the engine
    bool isOver = false, isGivenUp = false;
    Callback<> result;
};

struct OutsideWorks::Parts {
    std::mutex mutex;
    std::condition_variable hasEnded;
    std::deque<std::shared_ptr<OutsideWork::State>> begun;

    bool AreAllOver() const {
        return std::all_of(begun.begin(), begun.end(), [](const auto& work) { return work->isOver; });
    }
};

namespace {

// Threads for the engine's own work.
class Workers {
public:
    ~Workers() { Finish(); }
    void Finish() {  // waits until all work is done
        std::unique_lock lock(mutex);
        isEnding = true;
        lock.unlock();
        isWanted.notify_all();
        // Joined without the lock, which the threads need to take the work that is left.
        for (std::thread& thread : threads) thread.join();
        threads.clear();
        isEnding = false;
    }
    void Add(std::function<void()> work) {
        const std::lock_guard lock(mutex);
        waiting.push_back(std::move(work));
        // Starts a thread only when more work waits than threads are idle: with one idle, the
        // first work starts none, but a second one added before that thread wakes does. With four
        // threads the work stays in the queue.
        if (threads.size() < most && waiting.size() > idle) threads.emplace_back(&Workers::Run, this);
        isWanted.notify_one();
    }

private:
    void Run() {
        std::unique_lock lock(mutex);
        while (true) {
            ++idle;
            isWanted.wait(lock, [this] { return isEnding || !waiting.empty(); });
            --idle;
            // Ending alone stops no thread: it leaves only when the queue is empty.
            if (waiting.empty()) return;
            const auto work = std::move(waiting.front());
            waiting.pop_front();
            lock.unlock();
            work();
            lock.lock();
        }
    }

    static constexpr std::size_t most = 4;
    std::mutex mutex;
    std::condition_variable isWanted;
    std::deque<std::function<void()>> waiting;
    std::vector<std::thread> threads;
    std::size_t idle = 0;
    bool isEnding = false;
};

}

OutsideWork::OutsideWork(Callback<> result) {
    const auto begun = std::make_shared<State>();
    begun->result = std::move(result);
    begun->works = global<OutsideWorks>().parts;
    // The deleter frees nothing itself: it holds begun, which owns the State, and runs when the
    // last copy of this OutsideWork goes. After a Finish, End finds isOver set and returns at
    // once.
    state = {begun.get(), [begun](State*) { begun->End(false); }};  // given up
    const std::lock_guard lock(begun->works->mutex);
    begun->works->begun.push_back(begun);
}

void OutsideWork::Finish(Callback<> otherResult) const { state->End(true, std::move(otherResult)); }

void OutsideWork::State::End(bool hasResult, Callback<> otherResult) {
    const std::lock_guard lock(works->mutex);
    if (isOver) return;
    isGivenUp = !hasResult;
    if (otherResult) result = std::move(otherResult);
    isOver = true;
    works->hasEnded.notify_all();
}

void RunInBackground(std::function<void()> work, Callback<> result) {
    const OutsideWork outside(std::move(result));  // stays on this thread, with its owner's memory
    global<Workers>().Add([outside, work = std::move(work)] {
        try {
            work();
        } catch (...) {
            // The work still counts as finished after a throw, so its result runs all the same.
            ReportFault(Keeper(), "background work");
        }
        outside.Finish();
    });
}

void FinishBackground() { global<Workers>().Finish(); }

OutsideWorks::OutsideWorks() : parts(std::make_shared<Parts>()) {}
OutsideWorks::~OutsideWorks() {
    // Destroying a result may drop the last copy of another OutsideWork, whose End locks this same
    // mutex.
    std::deque<std::shared_ptr<OutsideWork::State>> abandoned;  // goes when the lock is free again
    const std::lock_guard lock(parts->mutex);
    abandoned.swap(parts->begun);
}

void OutsideWorks::Deliver(bool mustWait) {
    std::unique_lock lock(parts->mutex);
    constexpr auto patience = std::chrono::minutes(10);  // a busy computer may take long, and is not at fault
    if (mustWait && !parts->hasEnded.wait_for(lock, patience, [this] { return parts->AreAllOver(); }))
        global<Log>().Fault("work outside the game's time has not ended for ten minutes");
    std::vector<std::shared_ptr<OutsideWork::State>> over;
    std::erase_if(parts->begun, [&](const auto& work) {
        if (work->isOver) over.push_back(work);
        return work->isOver;
    });
    // Results run without the lock because they may begin new work, which takes it. Such work is
    // left for a later Deliver.
    lock.unlock();
    for (const auto& work : over) {
        try {
            if (work->result && !work->isGivenUp) work->result();
        } catch (...) {
            ReportFault(work->result.GetKeeper(), "result of outside work");
        }
    }
}

}
