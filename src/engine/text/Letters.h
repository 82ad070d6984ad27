// Texts as letters: what UTF-8 hides, capitals, and where a line may end.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Damaged bytes become U+FFFD.
std::u32string ToLetters(std::string_view utf8);
std::string ToUtf8(std::u32string_view letters);

// Languages by their two letters: "tr" has two kinds of i.
std::u32string ToCapitals(std::u32string_view letters, std::string_view language);

// After each letter: a line must end (line feed), may end, or may not. Words stay whole in alphabets and in Korean;
// Japanese and Chinese may end within a word too, but not before closing signs and small kana, or after opening signs.
enum class LineEnd : unsigned char { No, WithinWord, May, Must };
std::vector<LineEnd> FindLineEnds(std::u32string_view letters, std::string_view language);

bool IsBlank(char32_t letter);  // hangs over the end of a line

}
