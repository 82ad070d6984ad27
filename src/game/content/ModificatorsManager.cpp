/*
 * Answers questions for tuning values from two maps of texts, first a newer copy from the device's
 * folder, then the built-in table. The built-in table is read at the first need, while the copy is
 * used only after TryLoadLocalConfig has accepted it. Texts are turned into numbers at each
 * question, not when the tables are loaded.
 */
#include "game/content/ModificatorsManager.h"

#include "engine/core/Log.h"
#include "engine/core/SafeFile.h"
#include "engine/program/Device.h"
#include "game/content/ParameterManager.h"
#include "game/content/TSVData.h"

#include <algorithm>
#include <map>

namespace game {

namespace {

using Values = std::map<std::string, std::string, std::less<>>;

struct State {
    // Not set until first needed. A failed read sets it to an empty map, so the file isn't tried
    // again and its fault is logged once.
    std::optional<Values> builtin;
    Values copy;  // a key that it lacks is taken from the built-in table
};

// The first row of a key holds. A row "SM_..." brings three values.
Values ReadValues(const TSVData& table) {
    Values values;
    for (const TSVRow& row : table) {
        const std::string key(row.GetText("key"));
        if (key.empty()) continue;
        values.emplace(key, row.GetText("val"));
        if (!key.starts_with("SM_")) continue;
        // A row "SM_X" with 5, 7 and 9 gives "SM_X" 5, "SM_XDmgChange" 7 and "SM_XBonusGold" 9.
        values.emplace(key + "DmgChange", row.GetText("val2"));
        values.emplace(key + "BonusGold", row.GetText("val3"));
    }
    return values;
}

// Without them, shots would do no harm.
bool HasColumnsOfHits(const TSVData& table) {
    return std::ranges::none_of(table, [](const TSVRow& row) {
        return row.GetText("key").starts_with("SM_") && !(row.HasColumn("val2") && row.HasColumn("val3"));
    });
}

const Values& Builtin() {
    auto& builtin = global<State>().builtin;
    if (!builtin) {
        const std::string platform = GetCurrentPlatformString("modificators-current");
        const auto table = TSVData::GetDataFromTSVFile("Raw/modificators-" + platform, 0, 2);
        if (!table) global<Log>().Fault("there are no tuning values for '" + platform + "'");
        builtin = table ? ReadValues(*table) : Values();
    }
    return *builtin;
}

int Version(const Values& values) {
    const auto found = values.find("ContentVersion");
    int version = 0;
    // A missing or unreadable version counts as 0, which TryLoadLocalConfig refuses in a copy.
    return found != values.end() && ParseCell(found->second, version) ? version : 0;
}

// The view points into a stored map. One taken from the copy is no longer valid once
// TryLoadLocalConfig clears it.
std::string_view Get(std::string_view key) {
    const Values& copy = global<State>().copy;
    // The first map with the key decides, even if its text is empty. The built-in table is loaded
    // here even when the copy has the key.
    for (const Values* values : {&copy, &Builtin()})
        if (const auto found = values->find(key); found != values->end()) return found->second;
    global<Log>().Fault("there is no tuning value '" + std::string(key) + "'");
    return {};
}

template<class T> T GetNumber(std::string_view key, T otherwise) {
    T value{};
    // The default serves both for an unknown key, whose text is empty, and for a text that is no
    // number.
    return ParseCell(Get(key), value) ? value : otherwise;
}

}

int ModificatorsManager::GetInt(std::string_view key, int defValue) { return GetNumber(key, defValue); }
float ModificatorsManager::GetFloat(std::string_view key, float defValue) { return GetNumber(key, defValue); }

bool ModificatorsManager::GetBool(std::string_view key) {
    const auto value = Get(key);
    return value == "YES" || value == "true";
}

bool ModificatorsManager::TryLoadLocalConfig() {
    Values& copy = global<State>().copy;
    // The old copy goes first, so whatever fails below leaves the built-in values in force.
    copy.clear();
    const std::string& folder = global<Device>().folder;
    const auto text = folder.empty() ? std::nullopt : ReadFile(folder + "/modificators-and.txt");
    if (!text) return false;
    const TSVData table = TSVData::GetDataFromTSVText(*text, 0, 2, "modificators-and");
    Values values = ReadValues(table);
    // All three tests come before the versions are compared, so a damaged copy can't win by a high
    // number.
    const bool isWhole = table.isWhole && HasColumnsOfHits(table) && Version(values) > 0;
    if (!isWhole) global<Log>().Write("the kept tuning values are damaged");
    else if (Version(values) > Version(Builtin())) copy = std::move(values);
    return !copy.empty();
}

}
