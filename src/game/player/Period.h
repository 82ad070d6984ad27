// The days and weeks that the player's progress is counted by.
#pragma once

#include "engine/core/Date.h"
#include "engine/core/Event.h"

namespace game {

using namespace engine;

struct PeriodEvents {
    Event<> onNewDay;  // what begins anew each day has done so
};

// Whether the one that ended then is over, when the present one ends at `next`. A clock that was wrong for some time,
// in either direction, neither ends one early nor keeps the player waiting. Until it is over, `end` is `next`.
bool IsOver(const std::string& period, Date& end, Date next);

void RenewDay();  // all that begins anew each day or week, when a new one has begun

}
