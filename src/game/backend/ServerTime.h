// The clock by which all real time runs: the server's, from its last answer on.
#pragma once

#include "engine/core/Date.h"

#include <optional>

namespace game {

using namespace engine;

Date ServerTime();                // the device's until the server has answered
Date ServerPlayerTime();          // the same in the player's time zone
Date GetResetDate(int days);      // 00:00 of the server's day so many days from now
void SetServerTime(Date answer);  // just received

int GetSecondsUntil(const std::optional<Date>& date);        // 0 without a date
int GetSecondsUntil(const std::optional<long long>& epoch);  // in seconds since 1970

}
