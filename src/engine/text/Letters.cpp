/*
 * Turns UTF-8 into code points and back, makes capitals by the rules of a language, and marks
 * after each letter how a line may end there. FindLineEnds asks MayPart about two neighbours and,
 * where it agrees, MayPartWords whether words meet there, which yields May or WithinWord. Nothing
 * is kept between calls, so a result depends on the arguments alone.
 */
#include "engine/text/Letters.h"

#include <algorithm>

namespace engine {

namespace {

constexpr char32_t damaged = 0xFFFD;

bool IsWithin(char32_t letter, char32_t low, char32_t high) { return letter >= low && letter <= high; }

bool IsOneOf(char32_t letter, std::u32string_view letters) { return letters.find(letter) != letters.npos; }

bool IsDigit(char32_t letter) { return IsWithin(letter, '0', '9'); }

bool IsHangul(char32_t letter) {
    return IsWithin(letter, 0xAC00, 0xD7A3) || IsWithin(letter, 0x1100, 0x11FF) || IsWithin(letter, 0x3130, 0x318F);
}

// Signs that stand in squares: kana, Chinese letters, their punctuation, full-width forms.
bool IsSquare(char32_t letter) {
    return IsWithin(letter, 0x2E80, 0x312F) || IsWithin(letter, 0x3190, 0xA4CF) || IsWithin(letter, 0xF900, 0xFAFF) ||
           IsWithin(letter, 0xFF00, 0xFFEF) || IsWithin(letter, 0x20000, 0x3FFFF);
}

bool IsHiragana(char32_t letter) { return IsWithin(letter, 0x3041, 0x309F); }
bool IsKatakana(char32_t letter) { return IsWithin(letter, 0x30A1, 0x30FC) && letter != U'・'; }

bool MayStartLine(char32_t letter) {
    return !IsOneOf(letter, U"、。，．・：；？！゛゜ヽヾゝゞ々ー）］｝」』】〕〉》〗〙’”…‥〜～％‰℃"
                            U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶ"
                            U"｡｣､･ｧｨｩｪｫｬｭｮｯｰﾞﾟ!),.:;?]}%");
}

bool MayEndLine(char32_t letter) { return !IsOneOf(letter, U"（［｛「『【〔〈《〖〘‘“￥＄£€$([{｢#＃"); }

// The first rule that fits decides, so their order matters: a blank before a blank is refused
// before a blank may end a line, and a row of blanks therefore parts after its last one.
bool MayPart(char32_t before, char32_t after, std::string_view language) {
    if (after == '\n' || IsBlank(after)) return false;
    if (IsBlank(before)) return true;
    if (before == 0x200B) return true;
    if (IsOneOf(before, U"\u00A0\u202F\u2007\u2009\u2060") || IsOneOf(after, U"\u00A0\u202F\u2007\u2009\u2060"))
        return false;
    // A digit after the sign falls through to the rules below, which keep "-5" and "10-20" whole;
    // "well-known" may part after its hyphen.
    if (IsOneOf(before, U"-–—/") && !IsDigit(after)) return !IsOneOf(after, U"-–—/") && MayStartLine(after);
    const bool isKorean = language == "ko" || IsHangul(before) || IsHangul(after);
    if (isKorean || !(IsSquare(before) || IsSquare(after))) return false;
    if (IsDigit(before)) return false;                          // from what it counts
    if (IsKatakana(before) && IsKatakana(after)) return false;  // they spell words as Latin letters do
    return MayEndLine(before) && MayStartLine(after);
}

// Most Japanese words end in hiragana and begin with another kind of letter. Some hiragana rather join two words into
// one, or stand before one.
bool MayPartWords(char32_t before, char32_t after) {
    if (!IsSquare(before) && !IsSquare(after)) return true;
    if (IsBlank(before) || IsOneOf(before, U"、。，．・：；？！…") || !MayEndLine(after)) return true;
    if (IsHiragana(after)) return before == U'を';
    // る before 人 counts as the end of a word; the listed ones give none, which keeps お茶 and 食べ物
    // together.
    if (IsHiragana(before)) return !IsOneOf(before, U"おごきぎしじちぢっひびみりえけげせぜめべれ");
    return IsOneOf(before, U"）］｝」』】〕〉》");
}

}

bool IsBlank(char32_t letter) { return letter == ' ' || letter == '\t' || letter == 0x3000; }

std::u32string ToLetters(std::string_view utf8) {
    std::u32string letters;
    letters.reserve(utf8.size());
    for (std::size_t i = 0; i < utf8.size();) {
        const auto first = static_cast<unsigned char>(utf8[i++]);
        // How many bytes follow the first. It is -1 for one that can't begin a letter: 0x80 to
        // 0xBF continue one, 0xC0 and 0xC1 could only spell ASCII in two bytes, and from 0xF5 on
        // the value would pass 0x10FFFF.
        const int more = first < 0x80   ? 0
                         : first < 0xC2 ? -1
                         : first < 0xE0 ? 1
                         : first < 0xF0 ? 2
                         : first < 0xF5 ? 3
                                        : -1;
        if (more < 0) {
            letters += damaged;
            continue;
        }
        // The shift leaves the bits that carry the value: 0x1F, 0x0F or 0x07 for one, two or three
        // more bytes. C3 A9 gives 3, then 3 * 64 + 0x29 = 0xE9, which is é.
        char32_t letter = more == 0 ? first : first & (0x3F >> more);
        int read = 0;
        // Stops before a byte that continues nothing, so that it begins the next letter: E3 41
        // becomes U+FFFD and "A".
        for (; read < more && i < utf8.size() && (utf8[i] & 0xC0) == 0x80; ++read)
            letter = letter << 6 | (utf8[i++] & 0x3F);
        const char32_t least[] = {0, 0x80, 0x800, 0x10000};
        const bool isSound =
            read == more && letter >= least[more] && letter <= 0x10FFFF && !IsWithin(letter, 0xD800, 0xDFFF);
        letters += isSound ? letter : damaged;
    }
    return letters;
}

// Expects code points up to 0x10FFFF, as ToLetters gives them. U+20AC becomes E2 82 AC.
std::string ToUtf8(std::u32string_view letters) {
    std::string text;
    text.reserve(letters.size());
    const auto add = [&](char32_t bits) { text += static_cast<char>(bits); };
    for (const char32_t letter : letters) {
        if (letter < 0x80) {
            add(letter);
        } else if (letter < 0x800) {
            add(0xC0 | letter >> 6);
            add(0x80 | (letter & 0x3F));
        } else if (letter < 0x10000) {
            add(0xE0 | letter >> 12);
            add(0x80 | (letter >> 6 & 0x3F));
            add(0x80 | (letter & 0x3F));
        } else {
            add(0xF0 | letter >> 18);
            add(0x80 | (letter >> 12 & 0x3F));
            add(0x80 | (letter >> 6 & 0x3F));
            add(0x80 | (letter & 0x3F));
        }
    }
    return text;
}

// ß becomes two letters, so places in the result may differ from those in the input.
std::u32string ToCapitals(std::u32string_view letters, std::string_view language) {
    std::u32string capitals;
    capitals.reserve(letters.size());
    for (const char32_t letter : letters) {
        if (letter == U'ß') {
            capitals += U"SS";
            continue;
        }
        // From 0x100 to 0x17E a capital mostly stands right before its small letter. The small one
        // is odd in some ranges (0x101 to 0x100) and even in others (0x13A to 0x139), so one is
        // taken off for small letters while capitals stay. ı, 0x131, has to be tested before these
        // ranges, or it would become İ.
        const bool isOdd = letter & 1;
        char32_t capital = letter;
        if (letter == 'i' && language == "tr") capital = U'İ';
        else if (IsWithin(letter, 'a', 'z')) capital = letter - 32;
        else if (IsWithin(letter, 0xE0, 0xFE) && letter != U'÷') capital = letter - 32;
        else if (letter == U'ÿ') capital = U'Ÿ';
        else if (letter == U'ı') capital = U'I';
        else if (IsWithin(letter, 0x139, 0x148) || IsWithin(letter, 0x179, 0x17E)) capital = letter - !isOdd;
        else if (IsWithin(letter, 0x100, 0x137) || IsWithin(letter, 0x14A, 0x177)) capital = letter - isOdd;
        else if (IsWithin(letter, 0x430, 0x44F)) capital = letter - 32;
        else if (IsWithin(letter, 0x450, 0x45F)) capital = letter - 80;
        else if (IsWithin(letter, 0xFF41, 0xFF5A)) capital = letter - 32;
        capitals += capital;
    }
    return capitals;
}

// The last letter gets No unless it is a line feed, since it has no neighbour to part from.
std::vector<LineEnd> FindLineEnds(std::u32string_view letters, std::string_view language) {
    std::vector<LineEnd> ends(letters.size(), LineEnd::No);
    for (std::size_t i = 0; i < letters.size(); ++i) {
        // No letter is left alone, as in "e-mail" or "ある。"
        const bool endsOneLetter = letters[i] == '-' && i > 0 && (i == 1 || IsBlank(letters[i - 2]));
        const bool leavesOneLetter =
            i + 2 < letters.size() && IsHiragana(letters[i + 1]) && IsOneOf(letters[i + 2], U"。、？！」");
        if (letters[i] == '\n') ends[i] = LineEnd::Must;
        else if (endsOneLetter || leavesOneLetter) continue;
        else if (i + 1 < letters.size() && MayPart(letters[i], letters[i + 1], language))
            ends[i] = MayPartWords(letters[i], letters[i + 1]) ? LineEnd::May : LineEnd::WithinWord;
    }
    return ends;
}

}
