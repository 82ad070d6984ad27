// Notes that the desktop shows at their time, also while the window is minimised or after the program has ended. A press
// on one brings the window forward, or starts the program.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Global.h"
#include "engine/program/NoticeService.h"

#include <memory>

namespace engine {

class Notices {
public:
    std::vector<Notice> waiting;
    bool areSet = false;  // by this run; else those that the last one left stay
    Event<int> pressed;
    int startedBy = -1;  // the notice that has started the program

    void Serve();  // for the main loop, now and then: shows what is due, hears what was pressed
    void Clear();  // what waits, and what is shown

private:
    std::shared_ptr<NoticeService> service;  // called for the first notice
};

}
