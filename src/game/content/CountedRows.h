// Numbers that count the rows of a table: a first one, the next, and so on. Menus and saved states go by them, so none
// may be missing.
#pragma once

#include "game/content/TSVData.h"

namespace game {

struct RowNumber {
    const TSVRow* row;
    int* number;
};

// Tells of each number that stands there a second time or lies beyond the count, and gives its row one that is left over.
void CheckCount(const std::vector<RowNumber>& numbers, std::string_view column, int first, int count);

}
