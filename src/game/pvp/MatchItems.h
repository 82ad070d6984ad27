// What other players have sent, taken only when it has exactly this form:
//
//     if (const auto hit = ReadItems<float, int>(call.parameters)) Hurt(std::get<0>(*hit), std::get<1>(*hit));
#pragma once

#include "online/realtime/Realtime.h"

#include <tuple>

namespace game {

template<class... T> std::optional<std::tuple<T...>> ReadItems(const online::Items& items) {
    if (items.size() != sizeof...(T)) return {};
    return [&]<std::size_t... i>(std::index_sequence<i...>) -> std::optional<std::tuple<T...>> {
        if (!(std::holds_alternative<T>(items[i]) && ...)) return {};
        return std::tuple(std::get<T>(items[i])...);
    }(std::index_sequence_for<T...>());
}

}
