/*
 * Breaks a text into lines that fit a room, draws them, and finds carets and selections among
 * them. Read builds the paragraph again when the text, its settings or the language changed; Set
 * calls Read, then fits the lines again when the room or a fitting rule changed. Both keep their
 * result in `setting`, so const methods may refresh it. Drawing, carets and hit tests take lines
 * from Set and places from Starts, which keeps them in agreement; wishes use Read alone and so ask
 * for the unshrunk size.
 */
#include "engine/canvas/Label.h"

#include "engine/canvas/Brush.h"
#include "engine/core/Describe.h"
#include "engine/text/Paragraph.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float shrinkStep = 0.5f;  // by which a text gets smaller to fit, in units
constexpr float mostShifted = 40;   // larger letters stand on whole pixels
constexpr float lineThickness = 0.06f, underline = -0.13f, strike = 0.27f;  // parts of the size

// How one pass over the text paints it. Shadow and outline turn the styles off: markup colours
// don't show in them, and pictures are left out.
struct Ink {
    Colour colour;
    bool followsStyles = true;    // colours and pictures of the markup
    float thicker = 0, blur = 0;  // units
};

}

// The text as it stands in its rectangle. Lengths of the paragraph times `scale` are units.
struct Label::Setting {
    std::string text, language;
    TextSettings settings;
    Paragraph paragraph;

    Vec2 room{-1, -1};
    bool wraps = false;
    float smallest = 0;
    Overflow overflow = Overflow::Show;
    std::vector<Paragraph::Line> lines;
    float scale = 1;
    bool fits = true;

    // Breaks the text at this size and tells whether it fits. The paragraph is measured at
    // settings.size, so the room is divided by the scale instead: at size 28, a wanted 14 gives
    // scale 0.5, and a room 200 wide breaks lines at 400. Lines and scale stay as tried even when
    // the answer is no.
    bool Try(float wanted) {
        scale = wanted / settings.size;
        lines = paragraph.Break(wraps ? room.x / scale : 0);
        const Vec2 used = SizeOf(lines) * scale;
        return used.x <= room.x + 0.01f && used.y <= room.y + 0.01f &&
               std::none_of(lines.begin(), lines.end(), [](const auto& line) { return line.cutsWord; });
    }
    // Searches for the largest step that fits, taking for granted that what fits at one size fits
    // at smaller ones. From 28 down to 20 there are 16 steps; the first try is step 8, size 24.
    bool Shrink(float least) {
        int low = 0, high = int((settings.size - least) / shrinkStep);  // steps above the least
        while (low < high) {
            // Rounded up: with low 3 and high 4, rounding down could try 3 again and again without
            // end.
            const int middle = (low + high + 1) / 2;
            if (Try(least + float(middle) * shrinkStep)) low = middle;
            else high = middle - 1;
        }
        // The last try may have been a size that failed, and the loop leaves step 0 untried, so
        // the chosen size is set once more.
        return Try(least + float(low) * shrinkStep);
    }
    void Fit() {
        fits = Try(settings.size);
        // `fits` keeps the answer for the sizes that the label allows; the further shrinking below
        // does not turn it true.
        if (!fits && smallest > 0 && smallest < settings.size) fits = Shrink(smallest);
        if (fits) return;
        if (overflow == Overflow::Dots) paragraph.EndWithDots(lines, room * (1 / scale));
        else if (smallest > 0) Shrink(shrinkStep);  // hard to read, but over nothing else
    }

    // Where each line's base begins, from the pivot.
    std::vector<Vec2> Starts(const Label& label, const Area& area) const {
        std::vector<Vec2> starts;
        const float height = SizeOf(lines).y * scale;
        // y grows upwards. Two lines of 30 in the middle of an area around 0 begin at top 30; with
        // an ascent of 24 their bases stand at 6 and -24.
        float top = area.high.y;
        if (label.down == Down::Middle) top = area.Centre().y + height / 2;
        if (label.down == Down::Bottom) top = area.low.y + height;
        for (const Paragraph::Line& line : lines) {
            const float width = line.width * scale;
            float x = area.low.x;
            if (label.across == Across::Centre) x = area.Centre().x - width / 2;
            if (label.across == Across::Right) x = area.high.x - width;
            starts.push_back({x, top - line.ascent * scale});
            top -= line.height * scale;
        }
        return starts;
    }

    void Draw(Brush& brush, const Paragraph::Line& line, Vec2 start, const Ink& ink) const {
        const float pixels = scale * brush.sharpness;
        const Colour plain = ink.colour;
        const Vec2 base = brush.ToPixels(start);
        // The base stands on a whole pixel, while x keeps its fraction so that rounding does not
        // add up along the line.
        const float y = std::round(base.y);
        float x = base.x;
        for (int i = line.first; i < line.end; ++i) {
            const Paragraph::Glyph& glyph = paragraph.glyphs[std::size_t(i)];
            const Paragraph::Style& style = paragraph.styles[std::size_t(glyph.style)];
            const float advance = glyph.advance * pixels;
            brush.colour = plain;
            if (ink.followsStyles && style.colour)
                brush.colour = {style.colour->r, style.colour->g, style.colour->b, style.colour->a * plain.a};
            if (glyph.face) {
                DrawLetter(brush, glyph, style.size * pixels, {x + glyph.x * pixels, y + glyph.y * pixels}, ink);
                // Both ends are rounded from the same running x, so the pieces under neighbouring
                // letters meet. At 28 pixels the thickness 1.68 becomes 2, and the underline
                // begins 4 below the base.
                const auto drawLine = [&](float height) {
                    const float thickness = std::max(std::round(style.size * lineThickness * pixels), 1.0f);
                    const float low = y + std::round(style.size * height * pixels);
                    brush.Add({{std::round(x), low}, {std::round(x + advance), low + thickness}},
                              global<Atlas>().White());
                };
                if (style.isUnderlined) drawLine(underline);
                if (style.isStruck) drawLine(strike);
            } else if (ink.followsStyles) {
                DrawPicture(brush, glyph, pixels, {x, y});
            }
            // Pictures that a pass leaves out still take their room, or its letters would slip out
            // of place.
            x += advance;
        }
        if (line.hasDots) DrawLetter(brush, paragraph.dots, settings.size * pixels, {x, y}, ink);
        brush.colour = plain;
    }

    static void DrawLetter(Brush& brush, const Paragraph::Glyph& glyph, float pixels, Vec2 at, const Ink& ink) {
        if (glyph.isBlank) return;
        Face::Look look{.pixels = pixels, .thicker = ink.thicker * brush.sharpness, .blur = ink.blur * brush.sharpness};
        if (brush.isGrowing) {  // sizes that may change with every frame share a few pieces
            // Rounded to even sizes, with `stretch` making up the rest: 33 pixels take the piece
            // for 34, drawn at 33/34.
            look.pixels = std::max(std::round(pixels / 2) * 2, 2.0f);
        } else if (pixels < mostShifted) {
            // One of four shifts, so that a letter needs few pieces: 10.3 becomes pixel 10 with
            // shift 0.25, and 10.9 becomes pixel 11 with none.
            const float quarters = std::round(at.x * 4) / 4;
            at.x = std::floor(quarters);
            look.shift = quarters - at.x;
        } else {
            at.x = std::round(at.x);
        }
        const Atlas::Piece& piece = global<Atlas>().GetLetter(*glyph.face, glyph.number, look);
        const float stretch = brush.isGrowing ? pixels / look.pixels : 1;
        const Vec2 low{at.x + float(piece.left) * stretch, at.y + float(piece.top - piece.height) * stretch};
        brush.Add({low, low + Vec2{float(piece.width), float(piece.height)} * stretch}, piece);
    }

    void DrawPicture(Brush& brush, const Paragraph::Glyph& glyph, float pixels, Vec2 at) const {
        const Resource<Sprite> sprite(paragraph.pictures[glyph.number]);
        if (!sprite || !sprite->drawing) return;
        // The letter spacing is taken out of the advance, so that it widens the gap and not the
        // picture.
        const float side = std::round((glyph.advance - settings.letterSpacing) * pixels);
        const Vec2 low{std::round(at.x), std::round(at.y + glyph.y * pixels)};
        const Atlas::Piece& piece = global<Atlas>().GetDrawing(sprite->drawing, int(side), int(side));
        const Colour before = brush.colour;
        brush.colour = {1, 1, 1, before.a};
        brush.Add({low, low + Vec2{side, side}}, piece);
        brush.colour = before;
    }
};

Label::Label() : setting(std::make_unique<Setting>()) { takesTouches = false; }
// Defined here, where Setting is complete, because unique_ptr needs that to delete it.
Label::~Label() = default;

void Label::SetText(std::string changed) {
    if (text == changed) return;
    text = std::move(changed);
    Changed();
}

const Paragraph& Label::Read() const {
    const TextSettings settings{font,   std::max(size, 1.0f), letterSpacing, lineSpacing, isBold, isItalic,
                                isRich, isUpperCase};
    const std::string& language = global<TextLanguage>().code;
    if (setting->text != text || setting->settings != settings || setting->language != language) {
        setting->text = text;
        setting->settings = settings;
        setting->language = language;
        setting->paragraph = Paragraph(text, settings);
        // Makes Set fit again. Until then the old lines hold indices into glyphs that were just
        // replaced, so read them through Set.
        setting->room = {-1, -1};
    }
    return setting->paragraph;
}

const Label::Setting& Label::Set(Vec2 room) const {
    Read();
    Setting& now = *setting;
    // Alignment is not compared: it changes no line break, and Starts reads it anew.
    if (!(now.room == room) || now.wraps != wraps || now.smallest != smallest || now.overflow != overflow) {
        now.room = room;
        now.wraps = wraps;
        now.smallest = smallest;
        now.overflow = overflow;
        now.Fit();
    }
    return now;
}

Vec2 Label::WantedSize(float width) const { return SizeOf(Read().Break(wraps ? width : 0)); }

Wish Label::GetWish(Axis axis) const {
    if (axis == Axis::Across) return {.wanted = std::ceil(WantedSize().x)};
    // The height depends on the rectangle's present width, so the width must be settled first.
    return {.wanted = std::ceil(WantedSize(Rect().Size().x).y)};
}

std::string Label::PlainText() const {
    std::u32string letters = Read().letters;
    std::erase(letters, U'\uFFFC');
    return ToUtf8(letters);
}

int Label::LineCount() const { return int(Set(Rect().Size()).lines.size()); }

bool Label::Fits() const { return text.empty() || Set(Rect().Size()).fits; }

void Label::Draw(Brush& brush) {
    if (text.empty()) return;
    const Setting& set = Set(brush.area.Size());
    if (overflow == Overflow::Cut) brush.Cut(brush.ToPixels(brush.area));
    const auto starts = set.Starts(*this, brush.area);
    const auto draw = [&](Vec2 moved, const Ink& ink) {
        for (std::size_t i = 0; i < starts.size(); ++i) set.Draw(brush, set.lines[i], starts[i] + moved, ink);
    };
    // Kept before the passes change it. The last one paints with it and so leaves it in the brush.
    const Colour own = brush.colour;
    const auto faded = [&](Colour colour) { return Colour{colour.r, colour.g, colour.b, colour.a * own.a}; };
    if (shadow.a > 0 && (shadowBlur > 0 || !(shadowAt == Vec2{})))
        draw(shadowAt, {faded(shadow), false, outlineWidth, shadowBlur});
    if (outlineWidth > 0) draw({}, {faded(outline), false, outlineWidth, 0});
    draw({}, {own});
}

// Returns the left edge of the first glyph at or after the letter, as high as its line and without
// width. A letter with no glyph of its own thus gets the next one's place; past the last glyph it
// is the end of the last line.
Area Label::CaretAt(int letter) const {
    const Area area = Rect().Local();
    const Setting& set = Set(area.Size());
    const auto starts = set.Starts(*this, area);
    Area caret;
    for (std::size_t i = 0; i < starts.size(); ++i) {
        const Paragraph::Line& line = set.lines[i];
        const auto at = [&](float x) {
            const float top = starts[i].y + line.ascent * set.scale;
            return Area{{x, top - line.height * set.scale}, {x, top}};
        };
        float x = starts[i].x;
        for (int k = line.first; k < line.end; ++k) {
            const Paragraph::Glyph& glyph = set.paragraph.glyphs[std::size_t(k)];
            if (glyph.letter >= letter) return at(x);
            x += glyph.advance * set.scale;
        }
        caret = at(x);
    }
    return caret;
}

// Takes `from` but not `to`. Glyphs before `from` push both edges along, selected ones only the
// right edge: with advances of 10, from 1 to 3 gives 10 to 30. Lines with nothing selected add no
// area.
std::vector<Area> Label::Behind(int from, int to) const {
    const Area area = Rect().Local();
    const Setting& set = Set(area.Size());
    const auto starts = set.Starts(*this, area);
    std::vector<Area> behind;
    for (std::size_t i = 0; i < starts.size(); ++i) {
        const Paragraph::Line& line = set.lines[i];
        float x = starts[i].x, low = x, high = x;
        for (int k = line.first; k < line.end; ++k) {
            const Paragraph::Glyph& glyph = set.paragraph.glyphs[std::size_t(k)];
            x += glyph.advance * set.scale;
            if (glyph.letter < from) low = high = x;
            else if (glyph.letter < to) high = x;
        }
        const float top = starts[i].y + line.ascent * set.scale;
        if (high > low) behind.push_back({{low, top - line.height * set.scale}, {high, top}});
    }
    return behind;
}

int Label::LetterAt(Vec2 local) const {
    const Area area = Rect().Local();
    const Setting& set = Set(area.Size());
    const auto starts = set.Starts(*this, area);
    for (std::size_t i = 0; i < starts.size(); ++i) {
        const Paragraph::Line& line = set.lines[i];
        const bool isLast = i + 1 == starts.size();
        if (!isLast && local.y < starts[i].y + (line.ascent - line.height) * set.scale) continue;
        float x = starts[i].x;
        for (int k = line.first; k < line.end; ++k) {
            const Paragraph::Glyph& glyph = set.paragraph.glyphs[std::size_t(k)];
            const float advance = glyph.advance * set.scale;
            // The left half of a glyph gives the place before it, the right half moves on to the
            // next. A forced line end gives its own place, which keeps the caret on this line.
            if (local.x < x + advance / 2 || glyph.end == LineEnd::Must) return glyph.letter;
            x += advance;
        }
        // Past the end of a wrapped line it is the place before the last glyph, since CaretAt
        // shows the place after it at the start of the next line.
        return isLast ? int(set.paragraph.letters.size()) : set.paragraph.glyphs[std::size_t(line.end) - 1].letter;
    }
    return 0;
}

DESCRIBE(Label, Graphic) {
    FIELDS(text, font, size, smallest, isBold, isItalic, wraps, isRich, isUpperCase, lineSpacing, letterSpacing, across,
           down, overflow, outline, outlineWidth, shadow, shadowAt, shadowBlur);
    OPERATIONS(SetText);
}

}
