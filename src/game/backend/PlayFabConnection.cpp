#include "game/backend/PlayFabConnection.h"

#include "engine/core/Clock.h"
#include "game/services/ConnectionChecker.h"
#include "online/backend/Backend.h"

namespace game {

namespace {

struct ServerClock {
    std::optional<Date> answer;
    double answeredAt = 0;  // real time of the engine's clock
};

}

Sequence PlayFabConnection::Init() {
    constexpr float longestWait = 2;
    if (!ConnectionChecker::IsInternet()) co_return;
    auto& backend = global<online::Backend>();
    backend.askTime.Begin();
    for (float waited = 0; !backend.askTime.IsOver() && waited < longestWait; waited += FrameTime())
        co_await NextFrame();
    if (backend.askTime.HasSucceeded()) SetServerTime(backend.Time());
}

Date PlayFabConnection::ServerTime() {
    const auto& [answer, answeredAt] = global<ServerClock>();
    return answer ? *answer + (global<Clock>().realTime - answeredAt) : Date::Now();
}

Date PlayFabConnection::ServerPlayerTime() { return ServerTime().ToLocal(); }

Date PlayFabConnection::GetResetDate(int days) { return ServerTime().Midnight() + days * Date::oneDay; }

void PlayFabConnection::SetServerTime(Date answer) { global<ServerClock>() = {answer, global<Clock>().realTime}; }

}
