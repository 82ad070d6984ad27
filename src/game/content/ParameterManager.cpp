/*
 * Reads the platform's settings from a JSON file at the first question and answers from memory
 * afterwards. A small text file holds the platform's name, which picks the settings file. Has, Get
 * and GetAll go through Values, and the typed getters parse what Get returns.
 */
#include "game/content/ParameterManager.h"

#include "engine/core/Assets.h"
#include "engine/core/Log.h"
#include "game/content/TSVData.h"

#include <stdexcept>

namespace game {

namespace {

struct Parameters {
    std::optional<Value> values;
};

const Value& Values() {
    auto& values = global<Parameters>().values;
    if (values) return *values;
    // Set before the file is read, so that after a failure, or without "parameters" in the
    // document, this value stays and the file isn't read again.
    values = Value::OfKind(Value::Named);
    const std::string file =
        "project-plugin-params-config-" + GetCurrentPlatformString("project-plugin-params-current") + ".txt";
    try {
        const auto text = global<Assets>().Read(file);
        // Thrown so that a missing file ends in the same catch as broken JSON: one line in the
        // log, and the program goes on.
        if (!text) throw std::runtime_error("there is no such file");
        const Value document = ParseJson(*text);
        if (const Value* parameters = document.Find("parameters")) values = *parameters;
    } catch (const std::exception& error) {
        global<Log>().Fault(file + ": " + error.what());
    }
    return *values;
}

}

bool ParameterManager::Has(std::string_view key) { return Values().Find(key) != nullptr; }

std::string ParameterManager::Get(std::string_view key) {
    if (const Value* value = Values().Find(key)) return value->text;
    global<Log>().Fault("there is no parameter '" + std::string(key) + "'");
    return "";
}

bool ParameterManager::GetBool(std::string_view key) {
    const std::string value = Get(key);
    return value == "YES" || value == "true";
}

int ParameterManager::GetInt(std::string_view key) {
    int value = 0;
    return ParseCell(Get(key), value) ? value : 0;
}

Dictionary<std::string, std::string> ParameterManager::GetAll(std::string_view start) {
    Dictionary<std::string, std::string> found;
    // Names and items run in parallel: the name at i belongs to the item at i.
    for (std::size_t i = 0; i < Values().names.size(); ++i)
        if (Values().names[i].starts_with(start)) found[Values().names[i]] = Values().items[i].text;
    return found;
}

std::string GetCurrentPlatformString(const std::string& file) {
    std::string name = global<Assets>().Read(file + ".txt").value_or("");
    // A line break at the end of the file would otherwise become part of the file names built from
    // this. The cast is needed because std::isspace is undefined for negative values.
    std::erase_if(name, [](char c) { return std::isspace(static_cast<unsigned char>(c)); });
    return name;
}

}
