// Long texts in a few plain letters, for services that count them.
#pragma once

#include <optional>
#include <string>

namespace online {

std::string Pack(const std::string& text);
std::optional<std::string>
Unpack(const std::string& packed);  // a text that was never packed as it is; none when faulty

}
