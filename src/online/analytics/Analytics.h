// Reports what players do, so that the makers learn from it. This stand-in keeps the latest events, and writes all to
// "events.log" beside the saved state; nothing leaves the machine. The setting "KeepsEventLog": 0 switches the log off.
#pragma once

#include "engine/core/Value.h"

#include <deque>
#include <fstream>

namespace online {

class Analytics {
public:
    struct Event {
        std::string name;
        std::vector<std::pair<std::string, engine::Value>> parameters;
    };
    static constexpr std::size_t most = 200;
    static constexpr long mostBytes = 1 << 20;  // of the log; then it becomes "events.old.log"
    std::deque<Event> sent;

    void Send(Event event);

private:
    void Write(const Event& event);
    std::ofstream log;
};

}
