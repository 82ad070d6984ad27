// Notes that the desktop shows at their time, also while the window is minimised; not after the program has ended.
// A press on one brings the window forward.
#pragma once

#include "engine/core/Date.h"
#include "engine/core/Event.h"
#include "engine/core/Global.h"

#include <memory>
#include <string>

namespace engine {

class Notices {
public:
    struct Notice {
        int id = 0;
        Date time;  // of the device's clock, in UTC
        std::string title, text;
    };

    std::vector<Notice> waiting;
    Event<int> pressed;
    int startedBy = -1;  // the notice by which a device has started the program; a desktop has none

    void Serve();  // for the main loop, now and then: shows what is due, hears what was pressed

private:
    struct Bus;
    std::shared_ptr<Bus> bus;  // made for the first notice; none on a desktop without the service
};

}
