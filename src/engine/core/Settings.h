// Numbers and texts by key, kept across runs.
#pragma once

#include "engine/core/Global.h"
#include "engine/core/Value.h"

#include <map>
#include <memory>

namespace engine {

class Settings {
public:
    // A key that holds another kind of value counts as missing.
    int GetInt(std::string_view key, int otherwise = 0) const;
    float GetFloat(std::string_view key, float otherwise = 0) const;
    std::string GetText(std::string_view key, std::string_view otherwise = "") const;
    bool Has(std::string_view key) const { return entries.contains(key); }

    void SetInt(std::string_view key, int value) { Set(key, value); }
    void SetFloat(std::string_view key, float value) { Set(key, value); }
    void SetText(std::string_view key, std::string value) { Set(key, std::move(value)); }
    // For tools: any kind. What is no number is kept as a text.
    Value GetAny(std::string_view key) const;
    void SetAny(std::string_view key, const Value& value);

    void Remove(std::string_view key);
    void Clear();

    // Changes go to disk by themselves within some seconds, and when the program is paused or ends.
    void Flush();                                             // starts now and returns at once: another thread writes
    void Finish();                                            // waits until all is on disk
    bool CanBeKept() const;                                   // the last writing succeeded, or none was needed yet
    const std::string& LostFile() const { return lostFile; }  // damaged and without a copy at the start; else empty

    // For the engine.
    Settings();
    ~Settings();
    void Open(const std::string& folder);
    void FlushNowAndThen();

private:
    using Entries = std::map<std::string, Value, std::less<>>;
    struct Writer;
    const Value* Find(std::string_view key) const;  // none when it is missing
    void Set(std::string_view key, Value value);
    bool IsUnsaved() const;

    Entries entries;
    bool hasChanged = false;
    double changedAt = 0;
    std::shared_ptr<Writer> writer;  // none when nothing is kept
    bool isRefused = false;          // the file can't be read: then it isn't written over either
    std::string lostFile;
};
extern template Settings& global<Settings>();

}
