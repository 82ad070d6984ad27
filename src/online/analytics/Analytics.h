// Reports what players do, so that the makers learn from it. This stand-in keeps the latest events; nothing leaves
// the machine.
#pragma once

#include "engine/core/Value.h"

#include <deque>

namespace online {

struct Analytics {
    struct Event {
        std::string name;
        std::vector<std::pair<std::string, engine::Value>> parameters;
    };
    static constexpr std::size_t most = 1000;
    std::deque<Event> sent;

    void Send(Event event) {
        sent.push_back(std::move(event));
        if (sent.size() > most) sent.pop_front();
    }
};

}
