// A text ready to be drawn: its markup read, its letters shaped, and broken into lines.
//
// Markup: <b> <i> <u> <s> <color=#F2A83B> <size=28> or <size=80%> <sprite=3> <br> <noparse>. What is
// none of these stays in the text. Within <noparse> all is shown as it is written, also in a text in capitals.
#pragma once

#include "engine/core/Maths.h"
#include "engine/text/Font.h"
#include "engine/text/Letters.h"

namespace engine {

struct TextSettings {
    std::string font = "Text";
    float size = 28;
    float letterSpacing = 0, lineSpacing = 1;
    bool isBold = false, isItalic = false, isRich = true, isUpperCase = false;
    bool operator==(const TextSettings&) const = default;
};

class Paragraph {
public:
    struct Style {
        bool isBold = false, isItalic = false, isUnderlined = false, isStruck = false;
        float size = 28;
        std::optional<Colour> colour = std::nullopt;
        bool operator==(const Style&) const = default;
    };
    struct Glyph {
        Face* face = nullptr;  // none: a picture, drawn over its whole advance
        unsigned number = 0;   // of the face's glyph or of the picture
        int letter = 0;        // the first that it stands for
        int style = 0;
        float advance = 0, x = 0, y = 0;
        LineEnd end = LineEnd::No;  // after it
        bool isBlank = false;
    };
    struct Line {
        int first = 0, end = 0;  // glyphs
        float width = 0, height = 0;
        float ascent = 0;       // from its top to its base line
        bool hasDots = false;   // the text goes on where no more room is
        bool cutsWord = false;  // at its end: the width was too small for it
    };

    Paragraph() = default;
    Paragraph(std::string_view text, const TextSettings& settings);

    std::vector<Line> Break(float width) const;                   // 0: only where it must
    void EndWithDots(std::vector<Line>& lines, Vec2 room) const;  // where it does not fit

    std::u32string letters;  // what is shown, a picture as U+FFFC
    std::vector<Glyph> glyphs;
    std::vector<Style> styles;
    std::vector<std::string> pictures;
    Glyph dots;

private:
    struct Run {  // of letters with one style
        int first = 0, style = 0;
    };
    struct OpenTag {
        std::string name;
        int style = 0;
    };
    void ReadMarkup(std::string_view text);
    bool ReadTag(std::string_view tag, std::vector<OpenTag>& open);
    int KeepStyle(const Style& style);
    void Add(std::string_view text, int style, bool isAsWritten = false);
    void Shape(const Run& run, int end);
    void KeepPicturesApart();  // from letters beside them
    Line Measure(int first, int end) const;
    std::vector<Line> BreakWell(int first, int end, float width) const;
    // As much into each line as it holds; but a line that is at least `shortest` wide ends with a whole word.
    std::vector<Line> BreakFull(int first, int end, float width, float shortest) const;

    TextSettings settings;
    Resource<Font> font;
    std::vector<Run> runs;
    std::size_t pictureCount = 0;
    float ascent = 1, descent = 0;  // of a line, parts of the size
};

Vec2 SizeOf(const std::vector<Paragraph::Line>& lines);

// For a time or a name on a button that writes all else in capitals: "59 m 56 s".
std::string AsWritten(std::string_view text);

// For names and other texts of players within a rich text: shows their letters, whatever they spell.
std::string WithoutMarkup(std::string_view text);

}
