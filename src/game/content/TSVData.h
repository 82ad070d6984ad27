// A tab-separated table of the game's content. One line names the columns, later lines are rows. Their cells are
// read by column name, into fields of any type for which ParseCell exists:
//
//     void Reward::LoadData(const TSVRow& row) { row.Read({{"reward_id", itemID}, {"amounts", amounts}}); }
//
// An empty cell, and a column that the table lacks, leave the field as it was. So does a cell that does not fit,
// with one line in the log that names table, line and column.
//
// Line 0 sets the number of columns: cells beyond it are dropped, missing ones are empty. A line that begins with
// "#IGNORE" is skipped, "#EOF" ends the table. A column without a name, or called "#IGNORE", does not exist. A
// backslash and an n in a cell are a line break.
#pragma once

#include "engine/core/Maths.h"
#include "engine/core/Type.h"

#include <optional>
#include <utility>

namespace game {

using namespace engine;

// False when the text is no such value. Blanks around numbers are allowed.
bool ParseCell(std::string_view text, long long& value);
bool ParseCell(std::string_view text, float& value);
bool ParseCell(std::string_view text, bool& value);  // 1 or 0, true or false
bool ParseCell(std::string_view text, std::string& value);
bool ParseCell(std::string_view text, Vec3& value);                                        // x;y;z
bool ParseEnum(std::string_view text, long long& value, std::span<const EnumName> names);  // a name or its number

std::vector<std::string_view> SplitCell(std::string_view text, char separator);  // drops nothing

template<std::integral T> bool ParseCell(std::string_view text, T& value) {
    long long number = 0;
    if (!ParseCell(text, number) || !std::in_range<T>(number)) return false;
    value = static_cast<T>(number);
    return true;
}
template<class T>
    requires std::is_enum_v<T>
bool ParseCell(std::string_view text, T& value) {
    long long number = 0;
    if (!ParseEnum(text, number, EnumNames(value))) return false;
    value = static_cast<T>(number);
    return true;
}

// Lists: values between semicolons; in a list of lists the inner ones stand between bars. Empty pieces are skipped.
template<class T> bool ParseList(std::string_view text, char separator, std::vector<T>& values) {
    for (const std::string_view piece : SplitCell(text, separator))
        if (!piece.empty() && !ParseCell(piece, values.emplace_back())) return false;
    return true;
}
template<class T> bool ParseCell(std::string_view text, std::vector<T>& values) { return ParseList(text, ';', values); }
template<class T> bool ParseCell(std::string_view text, std::vector<std::vector<T>>& values) {
    for (const std::string_view piece : SplitCell(text, ';'))
        if (!piece.empty() && !ParseList(piece, '|', values.emplace_back())) return false;
    return true;
}

class TSVRow {
public:
    struct Cell {  // a column and the field that takes its value
        template<class Field>
        Cell(std::string_view column, Field& field)
            : column(column), field(&field), parse([](std::string_view text, void* target) {
                  Field value{};
                  if (!ParseCell(text, value)) return false;
                  *static_cast<Field*>(target) = std::move(value);
                  return true;
              }) {}
        std::string_view column;
        void* field;
        bool (*parse)(std::string_view text, void* field);
    };
    bool Read(const Cell& cell) const;  // true when the field has taken a value
    void Read(std::initializer_list<Cell> all) const;
    template<class Field> bool Read(std::string_view column, Field& field) const { return Read(Cell(column, field)); }

    bool HasColumn(std::string_view column) const;
    bool IsFieldCorrect(std::string_view column) const;       // there is such a column, and its cell is not empty
    std::string_view GetText(std::string_view column) const;  // empty when there is none
    bool IsEmpty() const;                                     // all its cells are
    void Report(std::string_view column, std::string_view problem) const;

private:
    int Find(std::string_view column) const;  // -1: the table has no such column

    struct Head {
        std::string table;
        std::vector<std::string> columns;
        mutable std::size_t next = 0;  // columns are mostly read in their order: where the search begins
    };
    TSVRow(std::shared_ptr<const Head> head, int line, std::vector<std::string> cells);

    std::shared_ptr<const Head> head;
    int line;  // from 1, as editors count
    std::vector<std::string> cells;
    friend class TSVData;
};

class TSVData {
public:
    enum class Dialect {
        Game,
        Sheet,  // as authors typed it: names without blanks around them, "#IGNORE" is a column, a backslash no sign
    };
    // Line numbers count from 0: where the names stand, and where the data begin.
    static TSVData GetDataFromTSVText(std::string_view text, int descriptorRowNo = 1, int dataCount = 2,
                                      std::string name = "table", Dialect dialect = Dialect::Game);
    // "Raw/guns" and "Raw/guns.txt" are the same file of the game. None when there is no such file.
    static std::optional<TSVData> GetDataFromTSVFile(std::string path, int descriptorRowNo = 1, int dataCount = 2);

    bool isWhole = true;  // no row has fewer cells than line 0; empty lines may stand between them

    std::vector<std::string> Keys() const;  // the names of its columns, in their order
    int Count() const { return int(rows.size()); }
    const TSVRow& operator[](int index) const { return rows.at(index); }
    auto begin() const { return rows.begin(); }
    auto end() const { return rows.end(); }

private:
    std::shared_ptr<const TSVRow::Head> head;
    std::vector<TSVRow> rows;
};

}
