// The service that keeps accounts and tells the time. So far: the time, which this stand-in takes from the device.
#pragma once

#include "engine/core/Date.h"
#include "online/Attempt.h"

namespace online {

struct Backend {
    Attempt askTime;
    engine::Date Time() const { return engine::Date::Now(); }  // once askTime has succeeded
};

}
