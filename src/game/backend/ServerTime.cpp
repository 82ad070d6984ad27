/*
 * Keeps the server's last answer together with the engine's clock at that moment, and derives the
 * current time, day limits and countdowns from the pair. SetServerTime has to be called first for
 * these to follow the server.
 */
#include "game/backend/ServerTime.h"

#include "engine/core/Clock.h"
#include "game/foundation/GlobalHelper.h"

namespace game {

namespace {

struct LastAnswer {
    std::optional<Date> date;
    double at = 0;  // real time of the engine's clock
};

}

Date ServerTime() {
    const auto& last = global<LastAnswer>();
    // If the server said 1000 when the clock stood at 20, then at 50 the result is 1030. Changing
    // the device's date has no effect on it once an answer is there.
    return last.date ? *last.date + (global<Clock>().realTime - last.at) : Date::Now();
}

Date ServerPlayerTime() { return ServerTime().ToLocal(); }

// 0 gives the midnight that began the current day, 1 the one that ends it.
Date GetResetDate(int days) { return ServerTime().Midnight() + days * Date::oneDay; }

void SetServerTime(Date answer) { global<LastAnswer>() = {answer, global<Clock>().realTime}; }

int GetSecondsUntil(const std::optional<Date>& date) {
    return date ? GlobalHelper::GetSecondsBetweenDates(ServerTime(), *date) : 0;
}
int GetSecondsUntil(const std::optional<long long>& epoch) {
    return epoch ? GetSecondsUntil(std::optional(Date{double(*epoch)})) : 0;
}

}
