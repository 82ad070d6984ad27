#include "game/content/CountedRows.h"

#include <numeric>

namespace game {

void CheckCount(const std::vector<RowNumber>& numbers, std::string_view column, int first) {
    std::vector<int> free(numbers.size());
    std::iota(free.begin(), free.end(), first);
    std::vector<int*> wrong;
    for (const auto& [row, number] : numbers) {
        if (std::erase(free, *number) > 0) continue;
        row->Report(column, "'" + std::to_string(*number) + "' stands here a second time or leaves a gap");
        wrong.push_back(number);
    }
    for (std::size_t i = 0; i < wrong.size(); ++i) *wrong[i] = free[i];
}

}
