/*
 * Compares the tables of texts with each other and with the source code that uses them. The
 * English table is the measure: every supported language must have the same ids, and the same
 * places and tags in each text. The last test reads the sources as plain text and looks for names
 * written out in calls, so it finds a missing text that would otherwise show only when the game
 * asks for it.
 */
#include "ShippedContent.h"
#include "game/content/ModificatorsManager.h"

#include <filesystem>

namespace tests {

namespace {

// Reads the bytes unchanged. A file that cannot be opened gives an empty string and no error, so
// callers have to notice that themselves.
std::string ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

// Places and tags of a text, sorted: translations have the same ones in any order.
std::string Marks(const std::string& text) {
    // For "{1} of <b>{0}</b>" the result is "</b> <b> {0} {1} ". Marks that occur twice stay
    // twice, so a translation that drops one of them differs.
    static const std::regex mark("\\{\\d+\\}|<[^<>]*>");
    std::vector<std::string> marks(std::sregex_token_iterator(text.begin(), text.end(), mark), {});
    std::ranges::sort(marks);
    std::string all;
    for (const std::string& one : marks) all += one + " ";
    return all;
}

// Counts from {0} up to the first number that is absent: "{0} of {1}" gives 2.
int CountPlaces(const std::string& text) {
    int count = 0;
    while (text.find("{" + std::to_string(count) + "}") != text.npos) ++count;
    return count;
}

// Up to the brace that ends the list.
int CountArguments(const std::string& list) {
    // The list starts behind its opening brace. In "a, f(b, c)})" only the first comma lies at
    // depth 0, so the count is 2, and the brace that meets depth 0 ends it. An empty list also
    // gives 1.
    int count = 1, depth = 0;
    for (const char c : list) {
        if (c == '(' || c == '{') ++depth;
        else if (c == ',' && depth == 0) ++count;
        else if ((c == ')' || c == '}') && depth-- == 0) break;
    }
    return count;
}

}

class ShippedTextsTest : public ShippedContent {};

// Has no check of its own: it swaps the faults noted at loading into the current list.
TEST_F(ShippedTextsTest, TablesLoadWithoutAFault) { Faults().swap(loadFaults); }

TEST_F(ShippedTextsTest, EveryLanguageHasEveryText) {
    const auto load = [](const std::string& language) {
        const std::string file = "assets/Texts/" + language + ".txt";
        return TSVData::GetDataFromTSVText(ReadFile(file), 0, 1, file);
    };
    std::map<std::string, std::string> english;
    for (const TSVRow& row : load("en")) {
        const std::string id(row.GetText("string_id"));
        // Emplace keeps the first text of an id and tells by false that it was there already.
        Rule(row, "string_id", english.emplace(id, row.GetText("string")).second, "stands here a second time");
        Rule(row, "string", row.IsFieldCorrect("string"), "is empty");
    }
    // Catches a table that was not found or was cut short, which would leave the loops with little
    // to compare.
    EXPECT_GT(english.size(), 900u);
    for (const TranslationLanguage language : StringManager::supportedLangs) {
        const std::string code(EnumNames(language)[int(language)].name);
        // A copy for each language. Ids are struck out as they turn up, and what remains is
        // reported as lacking.
        auto missing = english;
        for (const TSVRow& row : load(code)) {
            const auto original = english.find(std::string(row.GetText("string_id")));
            if (original == english.end()) {
                row.Report("string_id",
                           "'" + std::string(row.GetText("string_id")) + "' is no text of the English table");
                continue;
            }
            missing.erase(original->first);
            const std::string text(row.GetText("string"));
            Rule(row, "string", Marks(text) == Marks(original->second), "has other places or tags than in English");
            Rule(row, "string", !text.empty(), "is empty");
        }
        for (const auto& [id, text] : missing) ADD_FAILURE() << "assets/Texts/" << code << ".txt lacks '" << id << "'";
    }
}

// What the code names stands in the texts and in the tuning values, and every place of a text is filled.
TEST_F(ShippedTextsTest, TheCodeNamesOnlyWhatExists) {
    // Group 1 is the class, 2 the name and 3 what follows it. Names that are put together with +
    // do not match. A match that ends in a brace has a list of arguments, which is counted from
    // there and may not be shorter than the places in the text.
    const std::regex named("(StringManager|ModificatorsManager)::\\w+\\(\\s*\"([^\"]+)\"\\s*(\\)|,\\s*\\{?)");
    // The path is relative, so the tests must run from the root of the project.
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src/game")) {
        if (entry.path().extension() != ".cpp") continue;
        const std::string code = ReadFile(entry.path());
        for (std::sregex_iterator found(code.begin(), code.end(), named), end; found != end; ++found) {
            const std::string name = (*found)[2];
            if ((*found)[1] == "ModificatorsManager") ModificatorsManager::GetInt(name);  // tells a missing one
            else if (!StringManager::Has(name)) ADD_FAILURE() << entry.path() << ": there is no text '" << name << "'";
            else if ((*found)[3].str().ends_with('{'))
                EXPECT_LE(CountPlaces(StringManager::Get(name)),
                          CountArguments(code.substr(found->position() + found->length())))
                    << entry.path() << ": " << name;
        }
    }
}

}
