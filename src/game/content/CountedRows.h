// Rows that count themselves: one has the first number, another the next, and so on. Menus and saved states go by them,
// so none may be missing.
#pragma once

#include "engine/core/Dictionary.h"
#include "game/content/TSVData.h"

namespace game {

template<class T> using Rows = std::vector<std::pair<const TSVRow*, T>>;

struct RowNumber {
    const TSVRow* row;
    int* number;
};

// A number that stands there a second time or lies beyond the count is mostly a slip: its row takes the one that is
// missing, and the log tells so.
void CheckCount(const std::vector<RowNumber>& numbers, std::string_view column, int first);

// The same where each kind counts its own from 0, but for one that has no order.
template<class T, class Kind>
void CheckOrders(Rows<T>& rows, Kind T::* kind, int T::* order, std::string_view column, Kind uncounted = Kind(-1)) {
    Dictionary<Kind, std::vector<RowNumber>> orders;
    for (auto& [row, item] : rows)
        if (item.*kind != uncounted) orders[item.*kind].push_back({row, &(item.*order)});
    for (const auto& [value, numbers] : orders) CheckCount(numbers, column, 0);
}

}
