#include "game/backend/PlayFabConnection.h"

#include "engine/core/Clock.h"

namespace game {

namespace {

struct ServerClock {
    std::optional<Date> answer;
    double answeredAt = 0;  // real time of the engine's clock
};

}

Date PlayFabConnection::ServerTime() {
    const auto& [answer, answeredAt] = global<ServerClock>();
    return answer ? *answer + (global<Clock>().realTime - answeredAt) : Date::Now();
}

Date PlayFabConnection::ServerPlayerTime() { return ServerTime().ToLocal(); }

Date PlayFabConnection::GetResetDate(int days) { return ServerTime().Midnight() + days * Date::oneDay; }

void PlayFabConnection::SetServerTime(Date answer) { global<ServerClock>() = {answer, global<Clock>().realTime}; }

}
