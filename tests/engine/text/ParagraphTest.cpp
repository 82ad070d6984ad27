/*
 * Checks how a paragraph reads its markup, breaks into lines, is cut off with dots and copes with
 * faulty fonts. Each test builds a Paragraph from text and a style, lets Break() divide it, and
 * turns the result into a short string or a width to compare. The language and the fonts come from
 * the engine's shared state and files, so they have to be in place before the paragraph is built.
 */
#include "engine/text/Paragraph.h"

#include "WholeEngine.h"
#include "engine/text/Atlas.h"

namespace tests {

class ParagraphTest : public WholeEngine {
protected:
    // A line holds a range of glyphs, not of letters, so both ends are looked up through the
    // glyph's own letter. An end past the last glyph stands for the end of the text. Blanks and
    // line breaks at a line's end are left out of the result, and lines are joined by |.
    static std::string LinesOf(const Paragraph& paragraph, const std::vector<Paragraph::Line>& lines) {
        std::string text;
        for (const Paragraph::Line& line : lines) {
            const auto letterAt = [&](int glyph) {
                return glyph < int(paragraph.glyphs.size()) ? paragraph.glyphs[std::size_t(glyph)].letter
                                                            : int(paragraph.letters.size());
            };
            const int first = letterAt(line.first), end = letterAt(line.end);
            std::u32string letters = paragraph.letters.substr(std::size_t(first), std::size_t(end - first));
            while (!letters.empty() && (IsBlank(letters.back()) || letters.back() == '\n')) letters.pop_back();
            text += (text.empty() ? "" : "|") + ToUtf8(letters) + (line.hasDots ? "…" : "");
        }
        return text;
    }
    // Writes the bytes just as they are under the full name given, for files that aren't valid.
    void Damage(const std::string& name, const std::string& content) const {
        std::filesystem::create_directories((folder / name).parent_path());
        std::ofstream(folder / name, std::ios::binary) << content;
    }
};

TEST_F(ParagraphTest, MarkupChangesTheLookAndUnknownTagsStay) {
    const auto shown = [](const char* text) {
        const Paragraph paragraph(text, {.size = 20});
        std::string runs;
        int style = -1;
        for (const Paragraph::Glyph& glyph : paragraph.glyphs) {
            const Paragraph::Style& now = paragraph.styles[std::size_t(glyph.style)];
            // Starts at -1, which is no style, so the first glyph always opens a run.
            if (std::exchange(style, glyph.style) != glyph.style) {
                // Only the green part of a colour is shown, which is enough to tell them apart:
                // F2A83B has A8, thus 168, and red has 0.
                runs += std::string("[") + (now.isBold ? "b" : "") + (now.isItalic ? "i" : "") +
                        (now.isUnderlined ? "u" : "") + (now.isStruck ? "s" : "") + std::to_string(int(now.size)) +
                        (now.colour ? "c" + std::to_string(int(now.colour->g * 255)) : "") + "]";
            }
            // A glyph without a face is a picture, and its number then counts in the paragraph's
            // pictures.
            runs +=
                glyph.face ? ToUtf8({paragraph.letters.data() + glyph.letter, 1}) : paragraph.pictures[glyph.number];
        }
        return runs;
    };
    EXPECT_EQ(shown("a<b>b<i>c</b>d"), "[20]a[b20]b[bi20]c[20]d") << "an outer end closes the inner ones";
    // A percentage goes by the size around it, 150% of 20 being 30, while a plain number replaces
    // it.
    EXPECT_EQ(shown("<size=150%>x<size=10>y</size></size>z"), "[30]x[10]y[20]z");
    EXPECT_EQ(shown("<color=#F2A83B80>x</color><color=red>y</color>"), "[20c168]x[20c0]y");
    EXPECT_EQ(shown("<u>x</u><s>y</s>"), "[u20]x[s20]y");
    EXPECT_EQ(shown("<sprite=3>5<sprite name=icon_1>"), "[20]icons/gold5icons/diamond");
    EXPECT_EQ(shown("3 < 4 </b> <c> <size=-3>"), "[20]3 < 4 </b> <c> <size=-3>");
    EXPECT_EQ(shown("<noparse><b></noparse>!"), "[20]<b>!");
    EXPECT_EQ(shown("<sprite=99>"), "[20]<sprite=99>");
    EXPECT_EQ(ToUtf8(Paragraph("in " + AsWritten("5 m"), {.isUpperCase = true}).letters), "IN 5 m");

    // A width of 0 sets no limit, so all of the text is measured as one line.
    const auto widthOf = [](const std::string& text) { return SizeOf(Paragraph(text, {.size = 20}).Break(0)).x; };
    EXPECT_GT(widthOf("5<sprite=3>5"), widthOf("55") + widthOf("<sprite=3>") + 3) << "no letter touches a picture";
    // Equal widths show that the tags came out as plain text, for inside noparse they surely do.
    EXPECT_NEAR(widthOf(WithoutMarkup("</b><size=99>Eve")), widthOf("<noparse></b><size=99>Eve</noparse>"), 0.01f);
}

TEST_F(ParagraphTest, LinesAreBrokenToAWidthOrEndWithDots) {
    const auto lines = [](const char* text, float width, const char* language = "en") {
        global<TextLanguage>().code = language;
        const Paragraph paragraph(text, {.size = 20});
        return LinesOf(paragraph, paragraph.Break(width));
    };
    EXPECT_EQ(lines("Take the shot before they run", 110), "Take the|shot before|they run") << "no word is left alone";
    EXPECT_EQ(lines("Take\n\nit ", 200), "Take||it");
    EXPECT_EQ(lines("Donaudampfschiff", 60), "Donau|dampfs|chiff") << "a word too long is broken anywhere";
    EXPECT_EQ(lines("群れが水を飲んでいる。", 100, "ja"), "群れが水を|飲んで|いる。")
        << "no line begins with a full stop or a single letter";
    EXPECT_EQ(lines("すべての動物をしばらく足止めする", 220, "ja"), "すべての動物を|しばらく足止めする")
        << "whole words, where that takes no more lines";
    EXPECT_EQ(lines("강가의 무리가 물을 마신다", 100, "ko"), "강가의|무리가 물을|마신다") << "words stay whole";

    // The language is still "ko" here, left by the last call above.
    const Paragraph paragraph("Take the shot before they run", {.size = 20});
    // Break() knows only the width; EndWithDots() then changes these lines in place to fit the
    // room.
    const auto fitted = [&](float width, Vec2 room) {
        auto broken = paragraph.Break(width);
        paragraph.EndWithDots(broken, room);
        return LinesOf(paragraph, broken);
    };
    // A height of 48 holds two lines of this size, so the third goes and the second gets the dots;
    // 80 holds all three, which stay as they are. Unbroken text is shortened to the room's width
    // instead.
    EXPECT_EQ(fitted(110, {110, 48}), "Take the|shot before…");
    EXPECT_EQ(fitted(0, {110, 48}), "Take the sh…");
    EXPECT_EQ(fitted(110, {110, 80}), "Take the|shot before|they run");
}

TEST_F(ParagraphTest, FaultyFontsAreNamedAndDoneWithout) {
    Damage("fonts/Cut.ttf", "\0\1\0\0 nonsense");
    const std::string sound = *global<Assets>().Read("fonts/RobotoCondensed-Regular.ttf");
    Damage("fonts/Half.ttf", sound.substr(0, sound.size() / 2));
    // The sound font comes last, so the text can only be shown if each faulty one before it is
    // passed over.
    WriteFile("fonts/Broken", "regular: [Cut.ttf, Gone.ttf, Half.ttf, RobotoCondensed-Regular.ttf]");
    WriteFile("fonts/None", "regular: [Gone.ttf]");
    WriteFile("fonts/Wrong", "regular: [A.ttf]\nblod: [B.ttf]");
    const Paragraph paragraph("Still here: ж狩", {.font = "Broken"});
    EXPECT_GT(SizeOf(paragraph.Break(0)).x, 50);
    // Fetches every glyph's image as well, since measuring alone wouldn't show that its face can
    // be drawn.
    for (const Paragraph::Glyph& glyph : paragraph.glyphs)
        global<Atlas>().GetLetter(*glyph.face, glyph.number, {.pixels = 20});
    EXPECT_EQ(Paragraph("a", {.font = "None"}).Break(0).size(), 1u);
    EXPECT_EQ(Paragraph("a", {.font = "Wrong"}).Break(0).size(), 1u);
    EXPECT_EQ(Paragraph("a", {.font = "NoSuch"}).Break(0).size(), 1u);
    std::string faults;
    // Files that aren't there, such as Gone.ttf, add no line here; damaged ones and the unknown
    // key do, each once.
    for (const std::string& fault : Faults()) faults += fault + "\n";
    EXPECT_EQ(faults, "fonts/Cut.ttf: is no font, or damaged\nfonts/Half.ttf: is no font, or "
                      "damaged\nfonts/Wrong.yaml:2: 'blod' is neither a style nor a language\n");
}

}
