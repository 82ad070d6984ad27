// Notes that the desktop shows at their time, also while the window is minimised or after the program has ended. A press
// on one brings the window forward, or starts the program.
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
    int startedBy = -1;  // the notice that has started the program

    void Serve();  // for the main loop, now and then: shows what is due, hears what was pressed
    void Clear();  // what waits, and what is shown

    // The program ends: what waits goes into the file, for another process of it. False when nothing does.
    bool Leave(const std::string& file) const;
    // That process shows it at its time, until the last one has gone or the program runs again and has taken the file
    // away. Tells which notice was pressed; 0: none.
    static int ShowLeft(const std::string& file);

private:
    struct Bus;
    std::shared_ptr<Bus> bus;  // made for the first notice; none on a desktop without the service
};

}
