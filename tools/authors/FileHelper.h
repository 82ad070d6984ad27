// Files that the authors' tools keep, as plain texts.
#pragma once

#include "engine/core/Saved.h"

#include <optional>
#include <stdexcept>
#include <string>

namespace authors {

std::string InFolder(const std::string& file);  // as seen from the folder that the program works in

std::optional<std::string> ReadAllText(const std::string& path);      // none when there is no such file
void WriteAllText(const std::string& path, const std::string& text);  // with the folders that it needs; throws
void RequireFileName(const std::string& name);  // throws for one that would lead elsewhere: it came from outside

// What a file holds as JSON; throws with its name when it is damaged.
template<engine::IsDescribed T> T ReadRecord(const std::string& file, std::string_view json) {
    T record;
    try {
        engine::Restore(record, json);
    } catch (const std::exception& error) {
        throw std::runtime_error(file + ": " + error.what());
    }
    return record;
}

}
