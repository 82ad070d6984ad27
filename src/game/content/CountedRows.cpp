/*
 * Repairs a column of running numbers in place, through the pointers that the caller hands over,
 * and reports each row it changes.
 */
#include "game/content/CountedRows.h"

#include <numeric>
#include <utility>

namespace game {

void CheckCount(const std::vector<RowNumber>& numbers, std::string_view column, int first) {
    // From first = 1, the numbers 1, 2, 2, 5 use up 1 and 2 and leave 3 and 4 free. The second 2
    // becomes 3 and the 5 becomes 4.
    std::vector<int> free(numbers.size());
    std::iota(free.begin(), free.end(), first);
    std::vector<RowNumber> wrong;
    for (const RowNumber& each : numbers)
        if (std::erase(free, *each.number) == 0) wrong.push_back(each);
    // Each accepted number takes exactly one from the free list, so both lists end equally long
    // and free[i] exists.
    for (std::size_t i = 0; i < wrong.size(); ++i) {
        const int written = std::exchange(*wrong[i].number, free[i]);
        wrong[i].row->Report(column, "'" + std::to_string(written) +
                                         "' stands here a second time or leaves a gap, so it counts as " +
                                         std::to_string(free[i]));
    }
}

}
