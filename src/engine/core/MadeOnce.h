// Things that are made once for each name and then shared: templates, records, resources. From any thread: who asks
// for one that another thread is making waits for it.
#pragma once

#include <chrono>
#include <condition_variable>
#include <map>
#include <mutex>
#include <thread>

namespace engine {

// T is a shared_ptr or the like: an empty one stands for what does not exist.
template<class Name, class T> class MadeOnce {
public:
    // What `make` throws is thrown to who asked, and the next one tries again.
    template<class Make> T Get(const Name& name, Make make) {
        std::unique_lock lock(mutex);
        if (const auto found = all.find(name); found != all.end()) return WaitFor(name, lock);
        all[name].maker = std::this_thread::get_id();
        lock.unlock();
        try {
            T made = make();
            lock.lock();
            Entry& entry = all[name];
            entry.isMade = true;
            hasEnded.notify_all();
            return entry.made = std::move(made);
        } catch (...) {
            if (!lock.owns_lock()) lock.lock();
            all.erase(name);
            hasEnded.notify_all();
            throw;
        }
    }
    void Clear() {
        const std::lock_guard lock(mutex);
        all.clear();
    }

private:
    struct Entry {
        T made{};
        bool isMade = false;
        std::thread::id maker;
    };

    T WaitFor(const Name& name, std::unique_lock<std::mutex>& lock) {
        constexpr auto patience = std::chrono::seconds(60);  // two that need each other never end
        const auto isOver = [&] {
            const auto found = all.find(name);
            return found == all.end() || found->second.isMade;
        };
        if (!isOver() && all[name].maker == std::this_thread::get_id()) return {};  // it needs itself
        hasEnded.wait_for(lock, patience, isOver);
        const auto found = all.find(name);
        return found == all.end() ? T() : found->second.made;
    }

    std::mutex mutex;
    std::condition_variable hasEnded;
    std::map<Name, Entry> all;
};

}
