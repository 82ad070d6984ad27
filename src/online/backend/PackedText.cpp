/*
 * Compresses a text with zlib and writes it in base 64 behind a prefix and its original length.
 * Unpack needs that length to make room before it decompresses, and hands back a text without the
 * prefix unchanged, so plain and packed texts can be read by the same call.
 */
#include "online/backend/PackedText.h"

#include "engine/core/Base64.h"

#include <zlib.h>

#include <charconv>
#include <stdexcept>

namespace online {

namespace {

constexpr std::string_view start = "packed:";  // then the text's length, a colon, and its compressed bytes in base 64
constexpr uLongf longest = 16 << 20;           // nobody's answer may fill the memory

const Bytef* Bytes(const std::string& text) { return reinterpret_cast<const Bytef*>(text.data()); }
Bytef* Bytes(std::string& text) { return reinterpret_cast<Bytef*>(text.data()); }

}

std::string Pack(const std::string& text) {
    uLongf length = compressBound(text.size());
    std::string bytes(length, '\0');
    if (compress2(Bytes(bytes), &length, Bytes(text), text.size(), Z_BEST_COMPRESSION) != Z_OK)
        throw std::runtime_error("a text can't be packed");
    bytes.resize(length);
    return std::string(start) + std::to_string(text.size()) + ":" + engine::ToBase64(bytes);
}

std::optional<std::string> Unpack(const std::string& packed) {
    if (!packed.starts_with(start)) return packed;
    uLongf length = 0;
    const char* const end = packed.data() + packed.size();
    const auto [colon, problem] = std::from_chars(packed.data() + start.size(), end, length);
    // The end is tested before the colon is read, and the length before any memory is taken for
    // it.
    if (problem != std::errc() || colon == end || *colon != ':' || length > longest) return {};
    const auto bytes = engine::FromBase64({colon + 1, end});
    std::string text(length, '\0');
    // uncompress sets length to what it wrote, so a text shorter than announced is refused too.
    const bool isWhole =
        bytes && uncompress(Bytes(text), &length, Bytes(*bytes), bytes->size()) == Z_OK && length == text.size();
    return isWhole ? std::optional(text) : std::nullopt;
}

}
