// Numbers and texts by key, kept across runs. On disk stands the old or the new state after a stop at any moment.
#pragma once

#include "engine/core/Global.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

struct Settings {
    int GetInt(std::string_view key, int otherwise = 0) const;
    float GetFloat(std::string_view key, float otherwise = 0) const;
    std::string GetText(std::string_view key, std::string_view otherwise = "") const;
    bool Has(std::string_view key) const;
    void SetInt(std::string_view key, int value);
    void SetFloat(std::string_view key, float value);
    void SetText(std::string_view key, std::string value);
    void Remove(std::string_view key);
    void Clear();

    void Flush();   // returns at once; another thread writes what has changed
    void Finish();  // waits until all is on disk

    struct Parts;
    std::shared_ptr<Parts> parts;
};

// Writes a file whole or not at all, and keeps the last good copy beside it.
void WriteSafely(const std::string& file, std::string_view content);

}
