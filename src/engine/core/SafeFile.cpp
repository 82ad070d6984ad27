/*
 * Keeps a file whole across crashes and damage. Writing puts the content and a checksum line into
 * a fresh file, forces it to disk and renames it over the old one, then does the same for a second
 * copy. Reading compares the checksum, falls back on the copy when the file is missing or damaged,
 * and then writes both anew from it.
 */
#include "engine/core/SafeFile.h"

#include "engine/core/Log.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace engine {

namespace {

constexpr std::string_view sealStart = "\n#sum ";

std::string SealOf(std::string_view content) { return std::string(sealStart) + SumOf(content) + "\n"; }

// The error text comes from errno, so the call that fails has to be the last one in `work`. A hook
// that throws stops the operation before it starts.
void Do(const char* operation, const std::string& file, const std::function<bool()>& work) {
    if (const auto& before = global<FileOperations>().before) before(operation, file);
    if (!work()) throw std::runtime_error(file + ": can't " + operation + ": " + std::strerror(errno));
}

void Write(int handle, std::string_view content, const std::string& file) {
    while (!content.empty()) {
        // write() may take less than it was given: of 10 bytes with 4 taken, the next turn offers
        // the last 6.
        ssize_t written = 0;
        Do("write", file, [&] { return (written = write(handle, content.data(), content.size())) > 0; });
        content.remove_prefix(std::size_t(written));
    }
}

// The new content is on the disk before it takes the old one's place. Only its owner can read it: it may hold a login.
void Replace(const std::string& file, std::string_view content, std::string_view seal) {
    const std::string fresh = file + ".new";
    int handle = -1;
    Do("open", fresh, [&] { return (handle = open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600)) >= 0; });
    const std::unique_ptr<int, void (*)(int*)> closing(&handle, [](int* opened) { close(*opened); });
    Write(handle, content, fresh);
    Write(handle, seal, fresh);
    // Before the rename: otherwise a power cut could leave the name on content that never reached
    // the disk.
    Do("sync", fresh, [&] { return fsync(handle) == 0; });
    Do("rename", fresh, [&] { return std::rename(fresh.c_str(), file.c_str()) == 0; });

    // The rename is an entry in the folder, which needs a sync of its own. A failure here is let
    // go, as the new file already stands.
    const std::string folder = std::filesystem::path(file).parent_path().string();
    const int folderHandle = open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY);
    if (folderHandle < 0) return;
    fsync(folderHandle);
    close(folderHandle);
}

struct Stored {
    bool isThere = false, isGood = false;
    std::string content;
};

Stored Read(const std::string& file) {
    int handle = -1;
    // A missing file is an answer, with isThere false; other failures to open it throw.
    Do("read", file, [&] { return (handle = open(file.c_str(), O_RDONLY | O_CLOEXEC)) >= 0 || errno == ENOENT; });
    if (handle < 0) return {};
    const std::unique_ptr<int, void (*)(int*)> closing(&handle, [](int* opened) { close(*opened); });
    Stored stored{.isThere = true, .content = ""};
    char part[1 << 16];
    for (ssize_t length = 1; length > 0;) {
        Do("read", file, [&] { return (length = read(handle, part, sizeof part)) >= 0; });
        stored.content.append(part, std::size_t(length));
    }
    // The last seal counts, so the content may hold such a line itself. Comparing up to the end of
    // the file also catches a seal that is cut short or followed by more.
    const std::size_t end = stored.content.rfind(sealStart);
    if (end == std::string::npos) return stored;
    const std::string seal = stored.content.substr(end);
    stored.content.resize(end);
    stored.isGood = seal == SealOf(stored.content);
    return stored;
}

// Under a name that no earlier damage has.
std::string PutAside(const std::string& damaged, const std::string& file) {
    std::string name = file + ".damaged";
    for (int number = 2; std::filesystem::exists(name); ++number) name = file + ".damaged" + std::to_string(number);
    std::error_code ignored;
    std::filesystem::rename(damaged, name, ignored);
    return name;
}

}

std::string SumOf(std::string_view content) {
    unsigned long long sum = 0xCBF29CE484222325ull;  // FNV-1a
    for (const char c : content) sum = (sum ^ static_cast<unsigned char>(c)) * 0x100000001B3ull;
    char digits[17];
    std::snprintf(digits, sizeof digits, "%016llx", sum);
    return digits;
}

void WriteSafely(const std::string& file, std::string_view content) {
    const std::string seal = SealOf(content);
    Replace(file, content, seal);
    Replace(file + ".copy", content, seal);
}

SafeText ReadSafely(const std::string& file) {
    Stored stored = Read(file);
    if (stored.isGood) return {std::move(stored.content), ""};
    Stored copy = Read(file + ".copy");
    if (!stored.isThere && !copy.isThere) return {};

    std::string line = file + (stored.isThere ? " is damaged" : " is missing");
    std::string kept;
    // What is put aside is the damaged file, or the damaged copy when the file is missing. A good
    // copy stays where it is.
    if (stored.isThere || !copy.isGood) {
        kept = PutAside(stored.isThere ? file : file + ".copy", file);
        line += " (kept as " + kept + ")";
    }
    if (!copy.isGood) {
        global<Log>().Write(line + ", and there is no good copy");
        return {{}, kept};
    }
    global<Log>().Write(line + ": its last good copy is used");
    try {
        // The content is already in hand, so a failure to restore the files is only logged.
        WriteSafely(file, copy.content);
    } catch (const std::exception& error) {
        global<Log>().Write(error.what());
    }
    return {std::move(copy.content), ""};
}

std::optional<std::string> ReadFile(const std::string& file) {
    std::ifstream stream(file, std::ios::binary);
    // A directory can open as a stream, hence the second test. An empty file gives an empty text,
    // not none.
    if (!stream || std::filesystem::is_directory(file)) return {};
    std::ostringstream content;
    content << stream.rdbuf();
    return std::move(content).str();
}

}
