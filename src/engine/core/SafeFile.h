// Files that the program keeps. After a stop at any moment they hold the old or the new content, never half of one.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// From any thread, but one at a time for a file. Throws when the disk refuses: then the old content stands.
// A line with a checksum follows the content, and a second copy stands beside the file as <name>.copy.
void WriteSafely(const std::string& file, std::string_view content);

// None when there is no such file. One that is damaged is kept as <name>.damaged, its copy is read, the log says so.
std::optional<std::string> ReadSafely(const std::string& file);

// Tests fail or stop the writing here: called before each operation on a file.
struct FileOperations {
    std::function<void(std::string_view operation, const std::string& file)> before;
};

}
