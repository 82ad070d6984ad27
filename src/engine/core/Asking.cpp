/*
 * Keeps for each thread a pointer to the innermost living Asking. Each remembers the one around it
 * and puts it back when it goes, so they must end in reverse order, on the thread that made them.
 */
#include "engine/core/Asking.h"

#include "engine/core/Global.h"

#include <map>
#include <mutex>
#include <thread>
#include <utility>

namespace engine {

namespace {

struct Askers {
    std::mutex mutex;
    std::map<std::thread::id, const Asking*> now;
};

const Asking* Exchange(const Asking* asking) {
    Askers& askers = global<Askers>();
    const std::lock_guard lock(askers.mutex);
    return std::exchange(askers.now[std::this_thread::get_id()], asking);
}

}

Asking::Asking(std::function<std::string()> who) : who(std::move(who)), outer(Exchange(this)) {}
Asking::~Asking() { Exchange(outer); }

std::string Asking::Who() {
    const Asking* asking = Exchange(nullptr);
    Exchange(asking);
    return asking ? asking->who() : "";
}

}
