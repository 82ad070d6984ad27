/*
 * Reads tab-separated tables into rows of named values and fetches new ones from the web. LoadFile
 * does the reading for both the kept copy in the program's folder and the text that comes with the
 * game. LoadFromWWW only stores what it gets, so a caller loads the file afterwards to see it.
 * Missing and empty values both become "0", which lets the number getters work without a check.
 */
#include "authors/sheets/TSVLoader.h"

#include "authors/FileHelper.h"
#include "authors/sheets/Requester.h"
#include "engine/core/Assets.h"
#include "game/content/TSVData.h"
#include "game/foundation/CoroutineManager.h"

#include <filesystem>

namespace authors {

namespace {

// Goes on behind the inserted text, so a replacement that contains the old text isn't replaced
// again.
std::string Replace(std::string text, std::string_view old, std::string_view with) {
    for (std::size_t at = 0; (at = text.find(old, at)) != text.npos; at += with.size())
        text.replace(at, old.size(), with);
    return text;
}

// Text that can't be read gives the type's zero, even if ParseCell has already written to value.
template<class T> T Parse(std::string_view text) {
    T value{};
    return game::ParseCell(text, value) ? value : T();
}

template<class T> std::vector<T> ParseAll(std::string_view text, char splitChar) {
    std::vector<T> values;
    for (const std::string_view piece : game::SplitCell(text, splitChar)) values.push_back(Parse<T>(piece));
    return values;
}

// The letters are taken as unsigned char because std::tolower must not get negative values.
bool AreAlike(std::string_view a, std::string_view b) {
    return std::ranges::equal(a, b,
                              [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

}

// The first entry wins when two columns share a name. A caller can't tell a missing column from
// one that holds "0".
std::string TSVLoader::Row::GetString(std::string_view entryName) const {
    const auto found =
        std::ranges::find_if(entries, [&](const Entry& entry) { return AreAlike(entry.name, entryName); });
    return found == entries.end() ? "0" : found->value;
}
int TSVLoader::Row::GetInt(std::string_view entryName) const { return Parse<int>(GetString(entryName)); }
float TSVLoader::Row::GetFloat(std::string_view entryName) const { return Parse<float>(GetString(entryName)); }

int TSVLoader::Row::GetValuesCount(std::string_view entryName, char splitChar) const {
    return int(game::SplitCell(GetString(entryName), splitChar).size());
}
std::string TSVLoader::Row::GetStringFromSplit(std::string_view entryName, int index, char splitChar) const {
    // Kept in a variable because the pieces point into it.
    const std::string all = GetString(entryName);
    const auto pieces = game::SplitCell(all, splitChar);
    // With three pieces, index 5 gives the last one and index -1 the first.
    return std::string(pieces[std::size_t(std::clamp(index, 0, int(pieces.size()) - 1))]);
}
int TSVLoader::Row::GetIntFromSplit(std::string_view entryName, int index, char splitChar) const {
    return Parse<int>(GetStringFromSplit(entryName, index, splitChar));
}
float TSVLoader::Row::GetFloatFromSplit(std::string_view entryName, int index, char splitChar) const {
    return Parse<float>(GetStringFromSplit(entryName, index, splitChar));
}
std::vector<int> TSVLoader::Row::GetInts(std::string_view entryName, char splitChar) const {
    return ParseAll<int>(GetString(entryName), splitChar);
}
std::vector<float> TSVLoader::Row::GetFloats(std::string_view entryName, char splitChar) const {
    return ParseAll<float>(GetString(entryName), splitChar);
}

// Splitting at both '\n' and '\r' copes with either line end. Empty lines are dropped before
// counting, so the names are in the third line that holds anything, and a blank line above them
// shifts nothing.
std::vector<TSVLoader::Row> TSVLoader::LoadFile(std::string_view text) {
    std::vector<std::string_view> lines;
    for (const std::string_view part : game::SplitCell(text, '\n'))
        for (const std::string_view line : game::SplitCell(part, '\r'))
            if (!line.empty()) lines.push_back(line);
    constexpr std::size_t head = 2;
    std::vector<Row> rows;
    if (lines.size() <= head) return rows;
    const auto names = game::SplitCell(lines[head], '\t');
    for (std::size_t i = head + 1; i < lines.size(); ++i) {
        const auto cells = game::SplitCell(lines[i], '\t');
        Row row;
        // A line whose first cell is no number, such as a remark, is left out.
        if (!game::ParseCell(cells[0], row.ID)) continue;
        // Column 0 is the ID and gets no entry. The names decide how many entries a row has: short
        // rows are filled up with "0", and cells beyond the last name are dropped.
        for (std::size_t column = 1; column < names.size(); ++column) {
            const std::string_view value = column < cells.size() ? cells[column] : "";
            // A column without a name can still be asked for by its place: the fourth is "Name 3".
            row.entries.push_back(
                {names[column].empty() ? "Name " + std::to_string(column) : std::string(names[column]),
                 value.empty() ? "0" : std::string(value)});
        }
        rows.push_back(std::move(row));
    }
    return rows;
}

std::vector<TSVLoader::Row> TSVLoader::LoadFromFile(const std::string& fileName) {
    RequireFileName(fileName);
    const auto kept = ReadAllText(InFolder(fileName));
    return kept ? LoadFile(*kept) : LoadFromResources(fileName);
}

std::vector<TSVLoader::Row> TSVLoader::LoadFromResources(const std::string& fileName) {
    RequireFileName(fileName);
    // "values.tsv" is looked for as Raw/values.txt, whereas the copy below keeps the name as
    // given.
    const auto text = global<Assets>().Read("Raw/" + std::filesystem::path(fileName).stem().string() + ".txt");
    if (!text) return {};
    WriteAllText(InFolder(fileName), *text);
    return LoadFile(*text);
}

Answer<WebAnswer> TSVLoader::LoadFromWWW(const std::string& url, const std::string& id, const std::string& fileName) {
    const Answer<WebAnswer> answer;
    game::CoroutineManager::LaunchCoroutine(LoadURL(answer, Replace(url, "{0}", EncodeForWeb(id)), fileName));
    return answer;
}

Sequence TSVLoader::LoadURL(Answer<WebAnswer> answer, std::string url, std::string fileName) {
    WebAnswer got;
    if (isLoading) {
        // A second call is turned down at once rather than queued.
        got.problem = "another table is on its way";
    } else {
        isLoading = true;
        got = co_await global<Requester>().StartRequest(url, Requester::Access::Open);
        isLoading = false;
        if (got.IsGood() && got.body.empty()) got = {.problem = "the table is empty"};
    }
    // What the file helpers throw becomes the answer's problem; otherwise whoever waits for the
    // answer would never get one.
    try {
        RequireFileName(fileName);
        if (got.IsGood()) WriteAllText(InFolder(Replace(fileName, ".tsv", ".txt")), got.body);
    } catch (const std::exception& error) {
        got = {.problem = error.what()};
    }
    answer.Give(std::move(got));
}

}
