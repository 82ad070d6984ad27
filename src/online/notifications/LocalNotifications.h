// Reminders that the device shows while the game is closed. A desktop shows none after the program has ended, so this
// stand-in only tells which one the game was started by; tests choose it.
#pragma once

namespace online {

struct LocalNotifications {
    static constexpr int none = -1;
    int startedBy = none;
};

}
