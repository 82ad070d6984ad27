/*
 * Turns bytes into six-bit letters and back. In both directions the low count bits of bits are
 * those not yet used; older ones above them are masked or cut off.
 */
#include "engine/core/Base64.h"

namespace engine {

namespace {

constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

}

std::string ToBase64(std::string_view bytes) {
    std::string text;
    unsigned bits = 0;
    int count = 0;
    for (const char byte : bytes) {
        bits = bits << 8 | static_cast<unsigned char>(byte);
        for (count += 8; count >= 6;) text += letters[bits >> (count -= 6) & 63];
    }
    // Fills the last letter with zeros: the byte 0x41 gives Q, its remaining bits 01 become
    // 010000, again Q, and the text is QQ==.
    if (count > 0) text += letters[bits << (6 - count) & 63];
    while (text.size() % 4 != 0) text += '=';
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    std::string bytes;
    unsigned bits = 0;
    int count = 0;
    for (const char letter : text.substr(0, text.find('='))) {
        const auto value = letters.find(letter);
        if (value == letters.npos) return std::nullopt;
        bits = bits << 6 | unsigned(value);
        if ((count += 6) >= 8) bytes += char(bits >> (count -= 8));
    }
    return bytes;
}

}
