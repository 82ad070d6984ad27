// Bytes as a text of letters, digits, + and /.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);  // none when another letter stands there

}
