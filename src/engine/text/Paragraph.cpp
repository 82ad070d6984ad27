/*
 * Turns a text and its settings into styled glyphs and breaks these into lines. The constructor
 * works once and in order: the text becomes letters and runs of one style, the runs are shaped
 * into glyphs, and the line ends found among the letters are handed to the glyphs. Break then
 * chooses lines for a width without changing the paragraph, so it can be asked again for another
 * one. Lines hold places in the list of glyphs, and EndWithDots shortens them to a given room.
 */
#include "engine/text/Paragraph.h"

#include <algorithm>
#include <charconv>

namespace engine {

namespace {

constexpr char32_t pictureSign = 0xFFFC;
constexpr float pictureSize = 1.15f;     // parts of the font's size
constexpr float pictureMiddle = 0.355f;  // above the base line: half a capital
constexpr float pictureGap = 0.1f;       // to a letter beside it
constexpr float shortestEnd = 0.25f;     // of a text in several lines: the last one's part of the width
constexpr float shortestWord = 0.5f;     // of one that stands alone there

std::u32string InCapitals(std::u32string_view letters) {
    const TextLanguage& language = global<TextLanguage>();
    std::u32string capitals = ToCapitals(letters, language.code);
    for (const std::string& name : language.englishNames) {
        // Both spellings of the name, as the present language and as English write it: "Magpie"
        // gives MAGPİE and MAGPIE in Turkish.
        const std::u32string wrong = ToCapitals(ToLetters(name), language.code),
                             right = ToCapitals(ToLetters(name), "en");
        // The search goes on one letter further each time, so it ends even where both spellings
        // are the same.
        for (auto at = capitals.find(wrong); at != capitals.npos; at = capitals.find(wrong, at + 1))
            capitals.replace(at, wrong.size(), right);
    }
    return capitals;
}

std::optional<Colour> FindColour(std::string_view name) {
    constexpr std::pair<std::string_view, std::string_view> named[] = {
        {"white", "FFFFFF"}, {"black", "000000"},  {"red", "FF0000"},    {"green", "00FF00"},
        {"blue", "0000FF"},  {"yellow", "FFEB04"}, {"orange", "FF8000"}, {"grey", "808080"}};
    for (const auto& [known, hex] : named)
        if (known == name) return Colour::Parse(hex);
    return Colour::Parse(name);
}

// "28", or "80%" of the present size.
std::optional<float> ReadSize(std::string_view text, float present) {
    float number = 0;
    const auto read = std::from_chars(text.data(), text.data() + text.size(), number);
    const std::string_view rest(read.ptr, text.data() + text.size());
    // Written as a negation so that "nan", which from_chars can read, is refused too.
    if (read.ec != std::errc() || !(number > 0 && number < 10'000)) return {};
    // "80%" within a size of 28 gives 22.4. A rest other than the sign, as in "28px", makes the
    // whole size unreadable.
    if (rest == "%") return present * number / 100;
    return rest.empty() ? std::optional(number) : std::nullopt;
}

std::string_view WithoutQuotes(std::string_view value) {
    // A single quote sign is both front and back of its text; the test of the length keeps it from
    // being cut as a pair.
    const bool isQuoted = value.size() > 1 && value.front() == value.back() && (value[0] == '"' || value[0] == '\'');
    return isQuoted ? value.substr(1, value.size() - 2) : value;
}

}

Paragraph::Paragraph(std::string_view text, const TextSettings& wanted) : settings(wanted), font(wanted.font) {
    // Style 0 is that of the settings. It has to be there before the text is read, since text
    // outside of tags refers to it.
    styles.push_back({.isBold = settings.isBold, .isItalic = settings.isItalic, .size = settings.size});
    if (settings.isRich) ReadMarkup(text);
    else Add(text, 0);
    if (!font) return;
    const std::string& language = global<TextLanguage>().code;
    Font::Style& plain = font->Get(settings.isBold, settings.isItalic, language);
    // The face of the space in the plain style sets the line's proportions for the whole
    // paragraph, so a bold word or a letter from another file doesn't move the lines.
    const Face* face = plain.Find(' ');
    if (!face) return;
    ascent = face->ascent;
    descent = face->descent;

    glyphs.reserve(letters.size());
    for (std::size_t i = 0; i < runs.size(); ++i)
        Shape(runs[i], i + 1 < runs.size() ? runs[i + 1].first : int(letters.size()));
    // Looks at the text as a whole and not run by run, so a tag in the middle of a word opens no
    // place for a line to end.
    const auto ends = FindLineEnds(letters, language);
    for (std::size_t i = 0; i < glyphs.size(); ++i) {
        // A glyph may stand for several letters and takes the end after the last of them: with
        // "fi" as one glyph for letters 0 and 1, the next begins at 2 and ends[1] counts. Of
        // several glyphs for one letter, only the last gets an end, so they aren't separated.
        const int next = i + 1 < glyphs.size() ? glyphs[i + 1].letter : int(letters.size());
        glyphs[i].end = next > glyphs[i].letter ? ends[std::size_t(next) - 1] : LineEnd::No;
        const char32_t letter = letters[std::size_t(glyphs[i].letter)];
        glyphs[i].isBlank = IsBlank(letter) || letter == '\n';
        // A line feed takes no width, whatever the face has for it. Glyphs without an advance,
        // such as accents set over a letter, get no spacing, or it would count twice.
        if (letter == '\n') glyphs[i].advance = 0;
        else if (glyphs[i].advance > 0) glyphs[i].advance += settings.letterSpacing;
    }
    // Needs isBlank, which the loop above has just set.
    KeepPicturesApart();

    std::vector<Face::Glyph> shaped;
    // The plain style had a face for the space, so Find has one to give here as well, if only its
    // first.
    Face* dotsFace = plain.Find(U'…');
    dotsFace->Shape(U"…", 0, 1, language, shaped);
    if (!shaped.empty())
        dots = {.face = dotsFace, .number = shaped[0].number, .advance = shaped[0].advance * settings.size};
}

// The gap goes into the letter's advance and not the picture's, since a picture is drawn over its
// whole advance. At size 20 a letter before a picture grows by 2; one after it grows by 2 and also
// moves 2 to the right. Beside a blank or another picture nothing is added.
void Paragraph::KeepPicturesApart() {
    const auto isLetter = [](const Glyph& glyph) { return glyph.face && !glyph.isBlank; };
    for (std::size_t i = 0; i + 1 < glyphs.size(); ++i) {
        Glyph &left = glyphs[i], &right = glyphs[i + 1];
        const float gap = pictureGap * styles[std::size_t(left.style)].size;
        if (isLetter(left) && !right.face) {
            left.advance += gap;
        } else if (!left.face && isLetter(right)) {
            right.advance += gap;
            right.x += gap;
        }
    }
}

// Gives a number rather than a reference, as the list may move when it grows. Equal styles share a
// number, by which Add sees that a run goes on.
int Paragraph::KeepStyle(const Style& style) {
    const auto known = std::find(styles.begin(), styles.end(), style);
    if (known != styles.end()) return int(known - styles.begin());
    styles.push_back(style);
    return int(styles.size()) - 1;
}

void Paragraph::Add(std::string_view text, int style, bool isAsWritten) {
    if (text.empty()) return;
    // The run's start is the present count of letters, so it has to be noted before they are
    // added.
    if (runs.empty() || runs.back().style != style) runs.push_back({int(letters.size()), style});
    std::u32string more = ToLetters(text);
    // A line end written as carriage return and line feed thus counts once.
    std::erase(more, U'\r');
    letters += settings.isUpperCase && !isAsWritten ? InCapitals(more) : more;
}

// Each turn takes at least one byte off the text, so the loop ends. The cuts fall beside "<" and
// ">", which are never part of a longer UTF-8 letter, so the pieces can be decoded one by one.
void Paragraph::ReadMarkup(std::string_view text) {
    std::vector<OpenTag> open;
    const auto style = [&] { return open.empty() ? 0 : open.back().style; };
    while (!text.empty()) {
        const std::size_t start = std::min(text.find('<'), text.size());
        Add(text.substr(0, start), style());
        text.remove_prefix(start);
        if (text.empty()) return;
        const std::size_t end = text.find('>');
        constexpr std::string_view plain = "<noparse>", plainEnd = "</noparse>";
        if (text.starts_with(plain)) {
            // Without a closing tag the rest of the text is shown as written.
            const std::size_t close = std::min(text.find(plainEnd), text.size());
            Add(text.substr(plain.size(), close - plain.size()), style(), true);
            text.remove_prefix(std::min(close + plainEnd.size(), text.size()));
        } else if (end != text.npos && ReadTag(text.substr(1, end - 1), open)) {
            text.remove_prefix(end + 1);
        } else {
            // Shows the sign alone and reads on right behind it, so that in "<<b>" the second one
            // still begins a tag.
            Add(text.substr(0, 1), style());
            text.remove_prefix(1);
        }
    }
}

// False means that the tag is unknown or unreadable; styles, pictures and letters are then
// untouched, and ReadMarkup shows it as text.
bool Paragraph::ReadTag(std::string_view tag, std::vector<OpenTag>& open) {
    if (tag.starts_with('/')) {
        const auto found =
            std::find_if(open.rbegin(), open.rend(), [&](const auto& one) { return one.name == tag.substr(1); });
        if (found == open.rend()) return false;
        // Closes the innermost tag of that name together with those opened after it: in
        // "<b><i>x</b>y" the y is plain. The step before base() is needed because a reverse
        // iterator's base lies one behind its element.
        open.erase(std::next(found).base(), open.end());
        return true;
    }
    const std::size_t split = tag.find_first_of("= ");
    const std::string_view name = tag.substr(0, split);
    std::string_view value = split == tag.npos ? "" : tag.substr(split + 1);
    if (name == "br") return Add("\n", open.empty() ? 0 : open.back().style), true;
    // A copy of the present style, so nested tags add up: 80% within 80% of 28 is 17.92.
    Style style = styles[std::size_t(open.empty() ? 0 : open.back().style)];
    if (name == "sprite") {
        // Without "=" find gives npos, and adding 1 wraps it to 0, which keeps the whole value.
        // "name=icon_3" becomes "icon_3" and then "3".
        value = WithoutQuotes(value.substr(value.find('=') + 1));  // also <sprite name=icon_3>
        if (value.starts_with("icon_")) value.remove_prefix(5);
        const std::string* picture = font ? font->FindPicture(std::string(value)) : nullptr;
        if (!picture) return false;
        pictures.push_back(*picture);
        runs.push_back({int(letters.size()), KeepStyle(style)});
        letters += pictureSign;
        runs.push_back({int(letters.size()), KeepStyle(style)});
        return true;
    }
    value = WithoutQuotes(value);
    if (name == "b") style.isBold = true;
    else if (name == "i") style.isItalic = true;
    else if (name == "u") style.isUnderlined = true;
    else if (name == "s") style.isStruck = true;
    else if (const auto colour = FindColour(value); name == "color" && colour) style.colour = colour;
    else if (const auto size = ReadSize(value, style.size); name == "size" && size) style.size = *size;
    else return false;
    open.push_back({std::string(name), KeepStyle(style)});
    return true;
}

// Cuts the run into pieces that come from one face, as a face can join or space only letters that
// it gets together.
void Paragraph::Shape(const Run& run, int end) {
    const Style& style = styles[std::size_t(run.style)];
    const std::string& language = global<TextLanguage>().code;
    Font::Style& faces = font->Get(style.isBold, style.isItalic, language);
    std::vector<Face::Glyph> shaped;
    for (int first = run.first; first < end;) {
        const char32_t letter = letters[std::size_t(first)];
        // pictureCount walks through pictures in the order in which ReadTag stored them; when they
        // are used up, the sign is shaped like a letter.
        if (letter == pictureSign && pictureCount < pictures.size()) {
            // At a style size of 100 the picture is 115 wide and its y is 35.5 - 57.5 = -22, which
            // puts its middle at 35.5 above the base line.
            const float size = style.size * pictureSize;
            glyphs.push_back({.number = unsigned(pictureCount++),
                              .letter = first,
                              .style = run.style,
                              .advance = size,
                              .y = style.size * pictureMiddle - size / 2});
            ++first;
            continue;
        }
        Face* face = faces.Find(letter);
        int next = first + 1;
        for (; next < end && letters[std::size_t(next)] != pictureSign; ++next) {
            const char32_t more = letters[std::size_t(next)];
            const bool joins = more >= 0x300 && more < 0x370;  // accents of their own stay with their letter
            if (!joins && faces.Find(more) != face) break;
        }
        shaped.clear();
        if (face) face->Shape(letters, first, next - first, language, shaped);
        // The letter numbers are used as places in the whole text, not in the piece, and the
        // constructor relies on that. Offsets come as parts of the size and are scaled here.
        for (const Face::Glyph& one : shaped)
            glyphs.push_back({.face = face,
                              .number = one.number,
                              .letter = one.letter,
                              .style = run.style,
                              .advance = one.advance * style.size,
                              .x = one.x * style.size,
                              .y = one.y * style.size});
        first = next;
    }
}

Paragraph::Line Paragraph::Measure(int first, int end) const {
    Line line{.first = first, .end = end};
    // An empty line is as high as the settings' size; others follow the largest style among their
    // glyphs.
    float size = first == end ? settings.size : 0, blank = 0;
    for (int i = first; i < end; ++i) {
        const Glyph& glyph = glyphs[std::size_t(i)];
        line.width += glyph.advance;
        blank = glyph.isBlank ? blank + glyph.advance : 0;
        size = std::max(size, styles[std::size_t(glyph.style)].size);
    }
    // Blanks at the end don't count, nor does the spacing after the last letter. With a spacing of
    // 1 and advances of 11, 11 and 6 for "ab ", the width is 28 - 6 - 1 = 21. A line of blanks
    // alone would fall below 0 without the limit.
    line.width = std::max(line.width - blank - settings.letterSpacing, 0.0f);
    const float inner = (ascent + descent) * size;
    line.height = inner * settings.lineSpacing;
    // Half of the extra height goes above the letters: with size 20, ascent 0.8, descent 0.2 and
    // line spacing 1.5, the height is 30 and the base line lies 16 + 5 = 21 below the top.
    line.ascent = ascent * size + (line.height - inner) / 2;
    return line;
}

std::vector<Paragraph::Line> Paragraph::Break(float width) const {
    std::vector<Line> lines;
    const int count = int(glyphs.size());
    for (int first = 0; first < count;) {
        int end = first + 1;
        while (end < count && glyphs[std::size_t(end) - 1].end != LineEnd::Must) ++end;
        const std::vector<Line> part = BreakWell(first, end, width);
        lines.insert(lines.end(), part.begin(), part.end());
        first = end;
    }
    // A line feed at the end opens one more, empty line, and so does a text without glyphs; the
    // result therefore has at least one line.
    if (lines.empty() || glyphs.back().end == LineEnd::Must) lines.push_back(Measure(count, count));
    return lines;
}

// Words stay whole where that takes no more lines, and the last line is no left-over where the others can give it
// company.
std::vector<Paragraph::Line> Paragraph::BreakWell(int first, int end, float width) const {
    // Fills the lines as far as they go, which sets the count that the tries below may not exceed.
    // Width 0 gives a single line here, and both loops are skipped.
    std::vector<Line> lines = BreakFull(first, end, width, width);
    float shortest = 0.4f;  // parts of the width
    // A smaller share lets more lines end with whole words but leaves them shorter, so the search
    // begins low and takes the first share that needs no extra line.
    for (; shortest < 1 && lines.size() > 1; shortest += 0.2f) {
        std::vector<Line> whole = BreakFull(first, end, width, width * shortest);
        if (whole.size() > lines.size()) continue;
        lines = std::move(whole);
        break;
    }
    constexpr float narrowest = 0.6f, step = 0.04f;
    const auto countBroken = [&](const std::vector<Line>& some) {
        return std::count_if(some.begin(), some.end(), [&](const Line& line) {
            return line.cutsWord || glyphs[std::size_t(line.end) - 1].end == LineEnd::WithinWord;
        });
    };
    const auto endsWord = [](const Glyph& glyph) { return glyph.end >= LineEnd::May; };
    const auto isLeftOver = [&](const Line& line) {
        // The last glyph is left out, as the end after it says nothing about a gap inside the
        // line. At a width of 200 a single word is a left-over below 100, several words below 50.
        const bool isOneWord =
            std::none_of(&glyphs[std::size_t(line.first)], &glyphs[std::size_t(line.end) - 1], endsWord);
        return line.width < width * (isOneWord ? shortestWord : shortestEnd);
    };
    // Narrower lines push words down into the last one. The latest try is kept until one needs
    // more lines or breaks more words, or the last line is long enough.
    for (float part = 1 - step; part > narrowest && lines.size() > 1 && isLeftOver(lines.back()); part -= step) {
        std::vector<Line> narrower = BreakFull(first, end, width * part, width * part * shortest);
        if (narrower.size() > lines.size() || countBroken(narrower) > countBroken(lines)) break;
        lines = std::move(narrower);
    }
    return lines;
}

std::vector<Paragraph::Line> Paragraph::BreakFull(int first, int end, float width, float shortest) const {
    std::vector<Line> lines;
    // The spacing is added because Measure takes it off again after a line's last letter.
    const float room = width + settings.letterSpacing + 0.01f;  // as much as a layout may lose by rounding
    int mayEnd = 0, wordEnd = 0;
    float used = 0, usedByWords = 0;
    for (int i = first; i < end; ++i) {
        const Glyph& glyph = glyphs[std::size_t(i)];
        used += glyph.advance;
        // Blanks may hang over the edge. A line keeps at least one glyph however narrow the width,
        // or the loop would not move on.
        if (width > 0 && used > room && !glyph.isBlank && i > first) {
            // With a shortest of 40 in a width of 100, a last word end at 45 is taken; one at 30
            // gives way to a later place within a word. Places not beyond first belong to earlier
            // lines, which is why they needn't be reset.
            const bool endsWithWord = wordEnd > first && usedByWords >= shortest;
            const int lineEnd = endsWithWord ? wordEnd : mayEnd > first ? mayEnd : i;
            lines.push_back(Measure(first, lineEnd));
            lines.back().cutsWord = mayEnd <= first;
            first = lineEnd;
            used = 0;
            // The loop's own step then leads to the first glyph of the new line, so glyphs behind
            // the cut are measured again.
            i = lineEnd - 1;
            continue;
        }
        if (glyph.end != LineEnd::No) mayEnd = i + 1;
        if (glyph.end >= LineEnd::May) {
            wordEnd = i + 1;
            usedByWords = used;
        }
    }
    lines.push_back(Measure(first, end));
    return lines;
}

// Lines below the room are dropped, but the first one stays even if it is too high itself. With
// lines of 30 and a room of 70 the second is the last, as 90 would not fit, and it gets dots
// however short it is. Others get dots only where they are too wide.
void Paragraph::EndWithDots(std::vector<Line>& lines, Vec2 room) const {
    const auto shorten = [&](Line& line) {
        // Also takes off blanks, so that the dots follow a letter. A line may end up with nothing
        // but the dots.
        while (line.end > line.first &&
               (line.width + dots.advance > room.x || glyphs[std::size_t(line.end) - 1].isBlank))
            line = Measure(line.first, line.end - 1);
        line.width += dots.advance;
        line.hasDots = true;
    };
    float height = 0;
    for (std::size_t i = 0; i < lines.size(); ++i) {
        height += lines[i].height;
        const bool isLast = i + 1 == lines.size() || height + lines[i + 1].height > room.y + 0.01f;
        if ((isLast && i + 1 < lines.size()) || lines[i].width > room.x + 0.01f) shorten(lines[i]);
        if (isLast) return lines.resize(i + 1);
    }
}

Vec2 SizeOf(const std::vector<Paragraph::Line>& lines) {
    Vec2 size;
    for (const Paragraph::Line& line : lines) size = {std::max(size.x, line.width), size.y + line.height};
    return size;
}

std::string AsWritten(std::string_view text) { return "<noparse>" + std::string(text) + "</noparse>"; }

// "<b>" turns into a tag whose name starts with U+2060, which ReadTag refuses, so ReadMarkup shows
// the sign. MayPart lets no line end beside U+2060.
std::string WithoutMarkup(std::string_view text) {
    std::string shown;
    for (const char letter : text) {
        shown += letter;
        if (letter == '<') shown += "\u2060";  // has no width, and no tag begins with it
    }
    return shown;
}

}
