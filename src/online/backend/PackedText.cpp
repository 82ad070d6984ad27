#include "online/backend/PackedText.h"

#include <openssl/evp.h>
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
    std::string letters((length + 2) / 3 * 4 + 1, '\0');  // with an end mark
    letters.resize(std::size_t(EVP_EncodeBlock(Bytes(letters), Bytes(bytes), int(length))));
    return std::string(start) + std::to_string(text.size()) + ":" + letters;
}

std::optional<std::string> Unpack(const std::string& packed) {
    if (!packed.starts_with(start)) return packed;
    uLongf length = 0;
    const char* const end = packed.data() + packed.size();
    const auto [colon, problem] = std::from_chars(packed.data() + start.size(), end, length);
    if (problem != std::errc() || colon == end || *colon != ':' || length > longest) return {};
    const std::string letters(colon + 1, end);
    std::string bytes(letters.size() / 4 * 3, '\0'), text(length, '\0');
    if (EVP_DecodeBlock(Bytes(bytes), Bytes(letters), int(letters.size())) != int(bytes.size())) return {};
    const bool isWhole = uncompress(Bytes(text), &length, Bytes(bytes), bytes.size()) == Z_OK && length == text.size();
    return isWhole ? std::optional(text) : std::nullopt;
}

}
