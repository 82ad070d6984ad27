/*
 * Checks the split of text into letters, the places where lines may end, capitals, and what
 * becomes of damaged bytes. The first two tests walk through tables of languages: Mark() turns
 * what FindLineEnds() gives into visible signs, so that one string holds both the text and its
 * expected ends. The last one feeds ToLetters() bytes that aren't valid UTF-8.
 */
#include "engine/text/Letters.h"

#include <gtest/gtest.h>

namespace tests {

using namespace engine;

// The text with | where a line may end, ' where it may do so within a word, and / where it must.
static std::string Mark(std::string_view text, std::string_view language) {
    const std::u32string letters = ToLetters(text);
    const auto ends = FindLineEnds(letters, language);
    std::u32string marked;
    for (std::size_t i = 0; i < letters.size(); ++i) {
        // A line break itself is dropped, as the / of its end stands for it.
        if (letters[i] != '\n') marked += letters[i];
        // An end belongs to the letter before it. The index works only while No is 0 and the other
        // kinds are 1, 2 and 3 in the order of these signs: kind 2 gives index 1, the |.
        if (ends[i] != LineEnd::No) marked += U"'|/"[int(ends[i]) - 1];
    }
    return ToUtf8(marked);
}

TEST(LettersTest, LinesEndWhereEachLanguageLikesIt) {
    struct Case {
        const char *language, *text, *marked;
    };
    // A hyphen lets a line end in "well-known", but not in "5-3", "-2" or "e-mail".
    const Case cases[] = {
        {"en", "Take 1 of 3, it's free.\nGo", "Take |1 |of |3, |it's |free./Go"},
        {"en", "a well-known 5-3 -2 half/half 3/4", "a |well-|known |5-3 |-2 |half/|half |3/4"},
        {"en", "24\u2009850 gold, 5\u00A0kg", "24\u2009850 |gold, |5\u00A0kg"},
        {"de", "Größe „klein“ – na ja …", "Größe |„klein“ |– |na |ja |…"},
        {"es", "¿Listo? ¡Ya!", "¿Listo? |¡Ya!"},
        {"pt", "Caça-níquel é só azar", "Caça-|níquel |é |só |azar"},
        {"pt", "um e-mail", "um |e-mail"},
        {"ru", "Стадо пьёт — не спугни", "Стадо |пьёт |— |не |спугни"},
        {"tr", "İyi avlar, dostum", "İyi |avlar, |dostum"},
        {"ja", "「狩り」は、3頭まで。", "「狩り」は、|3頭'まで。"},
        {"ja", "ショット・ライフルを買った", "ショット・|ライフル'を|買っ'た"},
        {"ja", "浅瀬を乗っ取った", "浅'瀬'を|乗っ'取っ'た"},
        {"ja", "Kestrel .338を装備（無料）", "Kestrel |.338を|装'備|（無'料）"},
        {"ko", "강가의 무리가 물을 마신다. (4마리)", "강가의 |무리가 |물을 |마신다. |(4마리)"},
        {"ko", "大韓民國 만세", "大韓民國 |만세"},
    };
    for (const Case& one : cases) EXPECT_EQ(Mark(one.text, one.language), one.marked) << one.language;
}

// Capitals can outgrow their text: größe has five letters, GRÖSSE six. Turkish pairs i with İ and
// ı with I, so the language has to go along.
TEST(LettersTest, CapitalsOfEachLanguage) {
    struct Case {
        const char *language, *text, *capitals;
    };
    const Case cases[] = {
        {"en", "hunt it, 3rd!", "HUNT IT, 3RD!"},   {"tr", "iyi ışık şğçöü", "İYİ IŞIK ŞĞÇÖÜ"},
        {"de", "größe, straße", "GRÖSSE, STRASSE"}, {"es", "ñandú, ¿qué?", "ÑANDÚ, ¿QUÉ?"},
        {"pt", "ação às três", "AÇÃO ÀS TRÊS"},     {"ru", "ёлка, съешь", "ЁЛКА, СЪЕШЬ"},
        {"ja", "狩りへ go", "狩りへ GO"},
    };
    for (const Case& one : cases)
        EXPECT_EQ(ToUtf8(ToCapitals(ToLetters(one.text), one.language)), one.capitals) << one.language;
}

// The number of signs counts too: C0 and AF are replaced one by one, but ED A0 80 gives a single
// sign for its three bytes.
TEST(LettersTest, DamagedTextsStaySafe) {
    const std::u32string bad = U"\uFFFD";
    EXPECT_EQ(ToLetters("a\xC3"), U"a" + bad) << "cut short";
    EXPECT_EQ(ToLetters("\x80z"), bad + U"z") << "the middle of a letter";
    EXPECT_EQ(ToLetters("\xC0\xAF"), bad + bad) << "longer than needed";
    EXPECT_EQ(ToLetters("\xED\xA0\x80"), bad) << "half of a pair";
    EXPECT_EQ(ToLetters("\xF4\x90\x80\x80"), bad) << "beyond the last letter";
    EXPECT_EQ(ToUtf8(ToLetters("Añж狩😀")), "Añж狩😀");
}

}
