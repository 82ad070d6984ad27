#include "game/backend/PlayFabConnection.h"

#include "engine/core/Clock.h"

#include <ctime>

namespace game {

namespace {

struct ServerClock {
    std::optional<Date> answer;
    double answeredAt = 0;  // real time of the engine's clock
};

double SecondsAheadOfUtc(Date date) {
    if (global<Clock>().isSimulated) return 0;
    const std::time_t seconds = std::time_t(date.seconds);
    std::tm local{};
    return localtime_r(&seconds, &local) ? double(local.tm_gmtoff) : 0;
}

}

Date PlayFabConnection::ServerTime() {
    const auto& [answer, answeredAt] = global<ServerClock>();
    return answer ? *answer + (global<Clock>().realTime - answeredAt) : Date::Now();
}

Date PlayFabConnection::ServerPlayerTime() {
    const Date now = ServerTime();
    return now + SecondsAheadOfUtc(now);
}

Date PlayFabConnection::GetResetDate(int days) { return ServerTime().Midnight() + days * Date::oneDay; }

void PlayFabConnection::SetServerTime(Date answer) { global<ServerClock>() = {answer, global<Clock>().realTime}; }

}
