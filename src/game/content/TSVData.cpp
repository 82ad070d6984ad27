/*
 * Turns tab-separated text into rows and their cells into typed values. A file is read through
 * Assets and handed to GetDataFromTSVText, which cuts it into lines, prepares one Head with the
 * column names and gives each row a share in it. A row finds a cell by its column name and passes
 * the text to the ParseCell that suits the field; what doesn't fit is reported with table, line
 * and column.
 */
#include "game/content/TSVData.h"

#include "engine/core/Assets.h"
#include "engine/core/Log.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace game {

namespace {

// A carriage return goes only where a line break followed it. SplitCell gives at least one piece,
// so back() is valid even for an empty text, which ends as no lines at all.
std::vector<std::string_view> SplitLines(std::string_view text) {
    auto lines = SplitCell(text, '\n');
    for (std::size_t i = 0; i + 1 < lines.size(); ++i)
        if (lines[i].ends_with('\r')) lines[i].remove_suffix(1);
    if (lines.back().empty()) lines.pop_back();  // what the last line break leaves
    return lines;
}

// The result has exactly count cells, whatever the line holds, so a column's index is valid in
// each row.
std::vector<std::string> Cells(std::string_view line, std::size_t count, TSVData::Dialect dialect) {
    std::vector<std::string> cells;
    cells.reserve(count);
    for (const std::string_view piece : SplitCell(line, '\t')) {
        if (cells.size() == count) break;
        std::string& cell = cells.emplace_back(piece);
        if (dialect == TSVData::Dialect::Sheet) continue;
        for (std::size_t at = 0; (at = cell.find("\\n", at)) != std::string::npos; ++at) cell.replace(at, 2, "\n");
    }
    cells.resize(count);
    return cells;
}

std::string_view Trim(std::string_view text) {
    constexpr std::string_view blanks[] = {" ", "\t", "\r", "\u00A0"};  // people paste the last one into spreadsheets
    // Blanks can be mixed, so passes repeat until one removes nothing: space, tab, space before a
    // 5 takes two passes and a third to notice the end. The non-breaking space is longer than one
    // byte, hence blank.size().
    for (std::size_t size = text.npos; size != text.size();) {
        size = text.size();
        for (const std::string_view blank : blanks) {
            if (text.starts_with(blank)) text.remove_prefix(blank.size());
            if (text.ends_with(blank)) text.remove_suffix(blank.size());
        }
    }
    return text;
}

template<class T> bool ParseNumber(std::string_view text, T& value) {
    text = Trim(text);
    // from_chars takes no plus sign, so one is removed. "+-5" keeps its plus and fails, as it
    // would otherwise pass for -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    T number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be used up, so "12a" is refused, as are infinity and NaN. value is
    // written only after that.
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(double(number))) return false;
    value = number;
    return true;
}

}

TSVRow::TSVRow(std::shared_ptr<const Head> head, int line, std::vector<std::string> cells)
    : head(std::move(head)), line(line), cells(std::move(cells)) {}

// An empty cell returns false without a word in the log; only a text that can't be parsed is
// reported.
bool TSVRow::Read(const Cell& cell) const {
    const std::string_view text = GetText(cell.column);
    if (text.empty()) return false;
    const bool fits = cell.parse(text, cell.field);
    if (!fits) Report(cell.column, "'" + std::string(text) + "' does not fit");
    return fits;
}

void TSVRow::Read(std::initializer_list<Cell> all) const {
    for (const Cell& cell : all) Read(cell);
}

// The search starts behind the last hit, which all rows of the table share, and wraps round: with
// 4 columns and next at 3 it tries 3, 0, 1, 2. Reading in column order thus hits at once.
int TSVRow::Find(std::string_view column) const {
    const auto& columns = head->columns;
    for (std::size_t i = 0; i < columns.size(); ++i) {
        const std::size_t at = (head->next + i) % columns.size();
        if (columns[at] != column) continue;
        head->next = at + 1;
        return int(at);
    }
    return -1;
}

bool TSVRow::HasColumn(std::string_view column) const { return Find(column) != -1; }
bool TSVRow::IsFieldCorrect(std::string_view column) const { return !GetText(column).empty(); }

// The view points into this row's cell and is valid only as long as the row lives.
std::string_view TSVRow::GetText(std::string_view column) const {
    const int at = Find(column);
    return at == -1 ? std::string_view() : cells[at];
}

bool TSVRow::IsEmpty() const {
    return std::all_of(cells.begin(), cells.end(), [](const std::string& cell) { return cell.empty(); });
}

void TSVRow::Report(std::string_view column, std::string_view problem) const {
    global<Log>().Fault(head->table + ", line " + std::to_string(line) + ", column '" + std::string(column) +
                        "': " + std::string(problem));
}

TSVData TSVData::GetDataFromTSVText(std::string_view text, int descriptorRowNo, int dataCount, std::string name,
                                    Dialect dialect) {
    TSVData table;
    const auto lines = SplitLines(text);
    // Both lines must exist. With the defaults 1 and 2, a text of two lines has names but no data
    // and gives a table without rows or keys.
    if (std::max(descriptorRowNo, dataCount) >= int(lines.size())) return table;

    const std::size_t count = SplitCell(lines[0], '\t').size();
    const auto head =
        std::make_shared<TSVRow::Head>(TSVRow::Head{std::move(name), Cells(lines[descriptorRowNo], count, dialect)});
    table.head = head;
    auto& columns = head->columns;
    for (auto column = columns.begin(); column != columns.end(); ++column) {
        if (dialect == Dialect::Sheet) *column = std::string(Trim(*column));
        const bool isIgnored = dialect == Dialect::Game && *column == "#IGNORE";
        // Of two columns with one name the first wins. A name is cleared rather than erased,
        // because erasing would shift the later columns away from their cells.
        if (isIgnored || std::find(columns.begin(), column, *column) != column) column->clear();
    }

    for (int i = dataCount; i < int(lines.size()); ++i) {
        auto cells = Cells(lines[i], count, dialect);
        if (cells[0] == "#EOF") break;
        if (cells[0] == "#IGNORE") continue;
        // Counted in the raw line, as Cells has already filled up the missing ones: for 3 columns,
        // a line with one tab has 2 cells and is short. An empty line is no such fault, yet still
        // becomes a row.
        const bool isShort = std::ranges::count(lines[i], '\t') + 1 < std::ptrdiff_t(count);
        if (isShort && !lines[i].empty()) table.isWhole = false;
        table.rows.push_back(TSVRow(head, i + 1, std::move(cells)));
    }
    return table;
}

// Cleared names are left out, so a position in this list need not be the position of the cell.
std::vector<std::string> TSVData::Keys() const {
    std::vector<std::string> keys = head ? head->columns : std::vector<std::string>();
    std::erase(keys, "");
    return keys;
}

std::optional<TSVData> TSVData::GetDataFromTSVFile(std::string path, int descriptorRowNo, int dataCount) {
    if (path.ends_with(".txt")) path.resize(path.size() - 4);
    const auto text = global<Assets>().Read(path + ".txt");
    if (!text) return {};
    return GetDataFromTSVText(*text, descriptorRowNo, dataCount, path);
}

bool ParseCell(std::string_view text, long long& value) { return ParseNumber(text, value); }
bool ParseCell(std::string_view text, float& value) { return ParseNumber(text, value); }

// Unlike the number readers, this sets value to false even when the text doesn't fit. TSVRow::Cell
// parses into a temporary, so the field itself is spared.
bool ParseCell(std::string_view text, bool& value) {
    std::string word(Trim(text));
    std::transform(word.begin(), word.end(), word.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
    value = word == "1" || word == "true";
    return value || word == "0" || word == "false";
}

bool ParseCell(std::string_view text, std::string& value) {
    value = text;
    return true;
}

// Exactly three parts are needed: "1;2" is refused. A bad later part leaves the earlier ones
// already written to value.
bool ParseCell(std::string_view text, Vec3& value) {
    const auto parts = SplitCell(text, ';');
    return parts.size() == 3 && ParseCell(parts[0], value.x) && ParseCell(parts[1], value.y) &&
           ParseCell(parts[2], value.z);
}

// A number counts only if some name has it: for TypesOfEnemies, "1" and "Hunter" both give 1, but
// "7" fails. Names must match exactly, capitals and blanks included.
bool ParseEnum(std::string_view text, long long& value, std::span<const EnumName> names) {
    const bool isNumber = ParseCell(text, value);
    for (const EnumName& name : names) {
        if (isNumber ? name.number != value : name.name != text) continue;
        value = name.number;
        return true;
    }
    return false;
}

// There is one piece more than there are separators: "a;;b" gives three, the middle one empty, and
// an empty text gives one. The pieces are views into text, which must outlive them.
std::vector<std::string_view> SplitCell(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    while (true) {
        const auto end = text.find(separator);
        pieces.push_back(text.substr(0, end));
        if (end == text.npos) return pieces;
        text.remove_prefix(end + 1);
    }
}

}
