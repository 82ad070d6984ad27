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

struct SafeText {
    std::optional<std::string> content;  // none when there is no such file, or no good copy of it
    std::string lost;                    // then the damaged file, kept under this name; empty when there was none
};

// One that is damaged is kept as <name>.damaged, its copy is read, the log says so. Throws when the file is there but
// can't be read: whoever writes over it then would destroy what may be good.
SafeText ReadSafely(const std::string& file);

// The whole of a file that somebody else wrote; none when there is none.
std::optional<std::string> ReadFile(const std::string& file);

std::string SumOf(std::string_view content);  // 16 digits; no single changed byte leaves them as they were

// Tests fail or stop the writing here: called before each operation on a file.
struct FileOperations {
    std::function<void(std::string_view operation, const std::string& file)> before;
};

}
