/*
 * Holds all entries in memory and hands snapshots of them to a writer on another thread, so that a
 * change doesn't wait for the disk. Open comes first: it fills the entries and makes the writer,
 * without which nothing is saved. Setters only mark a change, and FlushNowAndThen, called again
 * and again, turns it into a writing. A failed writing counts as unsaved, so it is tried again.
 */
#include "engine/core/Settings.h"

#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "engine/core/Fields.h"
#include "engine/core/Log.h"
#include "engine/core/SafeFile.h"

#include <atomic>
#include <condition_variable>
#include <filesystem>
#include <mutex>

namespace engine {

template Settings& global<Settings>();

// Writes the newest state; states that came while it was busy with an older one are left out.
struct Settings::Writer : std::enable_shared_from_this<Writer> {
    explicit Writer(std::string file) : file(std::move(file)) {}

    // While a worker runs, only `next` is replaced: if B and C arrive during the writing of A,
    // then A and C are written. The worker holds a shared pointer, so the writer lives until it is
    // done.
    void Start(const Entries& state) {
        const std::lock_guard lock(mutex);
        next = state;
        if (!std::exchange(isBusy, true)) RunInBackground([self = shared_from_this()] { self->Work(); });
    }
    void Finish() {
        std::unique_lock lock(mutex);
        isIdle.wait(lock, [this] { return !isBusy; });
    }

    const std::string file;
    std::atomic<bool> hasFailed = false;

private:
    void Work() {
        std::unique_lock lock(mutex);
        while (next) {
            // The state is taken under the lock and written without it, so Start doesn't wait for
            // the disk. isBusy falls under the same lock that found `next` empty, so no state
            // slips through in between.
            const Entries state = *std::exchange(next, {});
            lock.unlock();
            Write(state);
            lock.lock();
        }
        isBusy = false;
        isIdle.notify_all();
    }
    void Write(const Entries& state) {
        Value document = Value::OfKind(Value::Named);
        for (const auto& [key, value] : state) document.Add(key, value);
        try {
            hasFailed = false;
            WriteSafely(file, ToJson(document, true));
        } catch (const std::exception& error) {
            hasFailed = true;
            global<Log>().Fault(std::string("settings are not saved: ") + error.what());
        }
    }

    std::mutex mutex;
    std::condition_variable isIdle;
    std::optional<Entries> next;
    bool isBusy = false;
};

namespace {

// "2.5", "1e9", "nan" and "inf" each hold one of these characters, "12" holds none.
bool IsFloat(const Value& value) { return value.text.find_first_of(".en") != std::string::npos; }

}

Settings::Settings() = default;
Settings::~Settings() = default;

void Settings::Open(const std::string& folder) {
    if (folder.empty()) return;
    std::error_code ignored;  // writing will tell
    std::filesystem::create_directories(folder, ignored);
    const std::string file = folder + "/settings.json";
    try {
        const SafeText text = ReadSafely(file);
        // Made only once the file could be read. If ReadSafely throws, there is no writer and
        // isRefused is set; if ParseJson throws, the writer is there and the entries stay empty.
        writer = std::make_shared<Writer>(file);
        lostFile = text.lost;
        if (!text.content) return;
        Value document = ParseJson(*text.content);
        for (std::size_t i = 0; i < document.names.size(); ++i)
            entries[std::move(document.names[i])] = std::move(document.items[i]);
    } catch (const std::exception& error) {
        isRefused = !writer;
        global<Log>().Fault("the settings can't be read: " + std::string(error.what()));
    }
}

int Settings::GetInt(std::string_view key, int otherwise) const {
    const Value* found = Find(key);
    if (!found || found->isQuoted || IsFloat(*found)) return otherwise;
    Reader reader(Reader::Saved);
    ReadValue(otherwise, *found, reader);
    return otherwise;
}

// A whole number such as 2 counts as missing here, just as 2.5 does in GetInt.
float Settings::GetFloat(std::string_view key, float otherwise) const {
    const Value* found = Find(key);
    if (!found || found->isQuoted || !IsFloat(*found)) return otherwise;
    Reader reader(Reader::Saved);
    ReadValue(otherwise, *found, reader);
    return otherwise;
}

std::string Settings::GetText(std::string_view key, std::string_view otherwise) const {
    const Value* found = Find(key);
    return found && found->isQuoted ? found->text : std::string(otherwise);
}

const Value* Settings::Find(std::string_view key) const {
    const auto found = entries.find(key);
    return found == entries.end() ? nullptr : &found->second;
}

// An equal value leaves hasChanged alone, so setting the same one in every frame costs no writing.
// isQuoted tells the text "5" from the number 5.
void Settings::Set(std::string_view key, Value value) {
    const auto found = entries.find(key);
    if (found == entries.end()) entries.emplace(key, std::move(value));
    else if (found->second.text == value.text && found->second.isQuoted == value.isQuoted) return;
    else found->second = std::move(value);
    hasChanged = true;
}

Value Settings::GetAny(std::string_view key) const {
    const Value* found = Find(key);
    return found ? *found : Value();
}

void Settings::SetAny(std::string_view key, const Value& value) {
    // true and false are unquoted as numbers are, so they are told apart by their words and stored
    // as texts.
    const bool isNumber = value.kind == Value::Text && !value.isQuoted && value.text != "true" && value.text != "false";
    Set(key, isNumber ? value : Value(value.kind == Value::Text ? value.text : ToJson(value)));
}

void Settings::Remove(std::string_view key) {
    const auto found = entries.find(key);
    if (found == entries.end()) return;
    entries.erase(found);
    hasChanged = true;
}

void Settings::Clear() {
    hasChanged |= !entries.empty();
    entries.clear();
}

bool Settings::CanBeKept() const { return !isRefused && (!writer || !writer->hasFailed); }
bool Settings::IsUnsaved() const { return writer && (hasChanged || writer->hasFailed); }

void Settings::Flush() {
    if (IsUnsaved()) writer->Start(entries);
    hasChanged = false;
}

void Settings::Finish() {
    Flush();
    if (writer) writer->Finish();
}

// changedAt moves along while all is saved, so the wait runs from about the first change and later
// ones don't lengthen it. If all was last saved at 10, calls up to 15 return and the next one
// flushes.
void Settings::FlushNowAndThen() {
    constexpr double patience = 5;  // seconds
    const double now = global<Clock>().realTime;
    if (IsUnsaved() && now <= changedAt + patience) return;
    Flush();
    changedAt = now;
}

}
