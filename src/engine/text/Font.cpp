/*
 * Opens font files and turns text into placed glyphs and their pictures. HarfBuzz picks and places
 * the glyphs, FreeType draws them, and both read the same file in memory. A Font is a set of
 * styles, each a list of files: Get chooses the style, and its Find the face for a letter. Shape
 * then gives glyph numbers and distances for a font size of 1, and Draw takes such a number with
 * the size in pixels.
 */
#include "engine/text/Font.h"

#include "engine/core/Assets.h"
#include "engine/core/Log.h"
#include "engine/core/NamedValues.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace engine {

namespace {

// Lets a unique_ptr free what a C library has made by that library's own function, without storing
// a pointer to it.
template<class T, void (*destroy)(T*)> struct Destroyer {
    void operator()(T* made) const { destroy(made); }
};
template<class T, void (*destroy)(T*)> using Owned = std::unique_ptr<T, Destroyer<T, destroy>>;

struct FreeType {
    std::shared_ptr<FT_LibraryRec_> library;  // lives as long as any face

    // Starts FreeType at the first call and returns the same library from then on. Each face keeps
    // a share in it, so it ends only after the last of them.
    const std::shared_ptr<FT_LibraryRec_>& Get() {
        FT_Library made = nullptr;
        if (!library && FT_Init_FreeType(&made)) throw std::runtime_error("FreeType does not start");
        if (made) library = {made, &FT_Done_FreeType};
        return library;
    }
};

// Three passes of a running mean come close to a Gaussian blur.
void Blur(Face::Shade& shade, int radius) {
    const auto blurLines = [&](int lines, int length, int lineStep, int step) {
        std::vector<int> sums(std::size_t(length) + 1);
        for (int line = 0; line < lines; ++line) {
            unsigned char* pixels = shade.rows.data() + line * lineStep;
            for (int i = 0; i < length; ++i) sums[std::size_t(i) + 1] = sums[std::size_t(i)] + pixels[i * step];
            for (int i = 0; i < length; ++i) {
                const int low = std::max(i - radius, 0), high = std::min(i + radius + 1, length);
                pixels[i * step] =
                    static_cast<unsigned char>((sums[std::size_t(high)] - sums[std::size_t(low)]) / (2 * radius + 1));
            }
        }
    };
    for (int pass = 0; pass < 3; ++pass) {
        // First along the rows, then, with the steps exchanged, down the columns. Each pass
        // carries shade outwards by up to the radius.
        blurLines(shade.height, shade.width, shade.width, 1);
        blurLines(shade.width, shade.height, 1, shade.width);
    }
}

Face::Shade WithMargin(const Face::Shade& shade, int margin) {
    // The top is counted upwards from the base line, so it grows while the left shrinks, and the
    // letter itself stays where it was. The new pixels begin at 0, which is clear.
    Face::Shade wider{shade.width + 2 * margin, shade.height + 2 * margin, shade.left - margin, shade.top + margin, {}};
    wider.rows.resize(std::size_t(wider.width) * std::size_t(wider.height));
    for (int row = 0; row < shade.height; ++row)
        std::copy_n(shade.rows.data() + row * shade.width, shade.width,
                    wider.rows.data() + (row + margin) * wider.width + margin);
    return wider;
}

// All tables that the file lists lie within it.
bool IsWhole(hb_face_t* face) {
    hb_tag_t tags[64];
    unsigned count = std::size(tags);
    // The count goes in as the room in the list and comes back as the number of tags written, so
    // at most 64 tables are looked at. What is no font has none. For a table that it can't get,
    // HarfBuzz gives an empty blob.
    hb_face_get_table_tags(face, 0, &count, tags);
    return count > 0 && std::all_of(tags, tags + count, [&](hb_tag_t tag) {
               const Owned<hb_blob_t, hb_blob_destroy> table(hb_face_reference_table(face, tag));
               return hb_blob_get_length(table.get()) > 0;
           });
}

}

// The order of the members matters, as they are destroyed from the last to the first. The outlines
// go before them all, in the destructor, because FreeType needs both its library and the file's
// bytes until then: it reads them in place and makes no copy.
struct Face::Parts {
    Owned<hb_blob_t, hb_blob_destroy> file;
    Owned<hb_font_t, hb_font_destroy> font;
    Owned<hb_buffer_t, hb_buffer_destroy> buffer;
    std::shared_ptr<FT_LibraryRec_> library = global<FreeType>().Get();
    FT_Face outlines = nullptr;
    float unit = 0;  // of the font's size

    ~Parts() { FT_Done_Face(outlines); }
};

Face::Face() : parts(std::make_unique<Parts>()) {}
Face::~Face() = default;

// A name may end in a colon and a number, which picks one font out of a collection: "some.ttc:2"
// takes the one numbered 2, and without a number it is 0. A file that isn't found gives an empty
// pointer, a damaged one throws.
std::shared_ptr<Face> Face::Load(const std::string& file) {
    const std::size_t colon = file.find(':');
    const std::string path = global<Assets>().Find("fonts/" + file.substr(0, colon));
    if (path.empty()) return {};
    const int number = colon == file.npos ? 0 : std::atoi(file.c_str() + colon + 1);
    const std::shared_ptr<Face> face(new Face());
    Parts& parts = *face->parts;
    parts.file.reset(hb_blob_create_from_file(path.c_str()));
    unsigned size = 0;
    const char* data = hb_blob_get_data(parts.file.get(), &size);
    // The font takes its own share in this, so it may be let go at the end of the function.
    // HarfBuzz returns an empty object rather than null on failure, so the checks can wait until
    // all is made.
    const Owned<hb_face_t, hb_face_destroy> shapes(hb_face_create(parts.file.get(), unsigned(number)));
    parts.font.reset(hb_font_create(shapes.get()));
    parts.buffer.reset(hb_buffer_create());
    parts.unit = 1.0f / float(hb_face_get_upem(shapes.get()));
    hb_font_extents_t extents{};
    if (FT_New_Memory_Face(parts.library.get(), reinterpret_cast<const FT_Byte*>(data), long(size), number,
                           &parts.outlines) ||
        !IsWhole(shapes.get()) || !hb_font_get_h_extents(parts.font.get(), &extents))
        throw std::runtime_error("fonts/" + file + ": is no font, or damaged");
    face->ascent = float(extents.ascender) * parts.unit;
    // HarfBuzz counts what is below the base line as negative; here the descent is positive. With
    // 1000 units to the font's size, -200 becomes 0.2.
    face->descent = float(-extents.descender) * parts.unit;
    return face;
}

bool Face::Has(char32_t letter) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(parts->font.get(), letter, &glyph);
}

void Face::Shape(std::u32string_view letters, int first, int count, std::string_view language,
                 std::vector<Glyph>& glyphs) const {
    // All calls share the face's one buffer, so although the method is const, two threads can't
    // shape with the same face at once.
    hb_buffer_t* buffer = parts->buffer.get();
    hb_buffer_clear_contents(buffer);
    // The whole text is handed over though only count letters from first are shaped: HarfBuzz
    // looks at the letters around them, and the clusters it returns are places in the whole text.
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(letters.data()), int(letters.size()),
                        unsigned(first), count);
    hb_buffer_set_language(buffer, hb_language_from_string(language.data(), int(language.size())));
    // Fills in only what isn't set yet, such as the script, and the language if none was given.
    // The direction is set afterwards, so left to right holds whatever the guess was.
    hb_buffer_guess_segment_properties(buffer);
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_shape(parts->font.get(), buffer, nullptr, 0);
    unsigned shaped = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &shaped);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &shaped);
    const float unit = parts->unit;
    // After shaping, codepoint is the number of a glyph in this font and no longer a letter.
    // Glyphs needn't match letters one to one, as with ligatures; the cluster tells where each
    // comes from. They are added to what the list already holds.
    for (unsigned i = 0; i < shaped; ++i)
        glyphs.push_back({infos[i].codepoint, int(infos[i].cluster), float(places[i].x_advance) * unit,
                          float(places[i].x_offset) * unit, float(places[i].y_offset) * unit});
}

Face::Shade Face::Draw(unsigned glyph, const Look& look) const {
    const FT_Face face = parts->outlines;
    // FreeType counts in 64ths of a point, and at 72 dots per inch a point is a pixel, so 13.5
    // pixels are 864. The width of 0 means the same as the height.
    FT_Set_Char_Size(face, 0, FT_F26Dot6(std::lround(look.pixels * 64)), 72, 72);
    // Light hinting fits the letter to the pixels only in height, so shifts sideways by parts of a
    // pixel keep their effect. Whatever fails from here on gives an empty shade.
    if (FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return {};
    const FT_GlyphSlot slot = face->glyph;
    if (slot->format != FT_GLYPH_FORMAT_OUTLINE) return {};
    if (look.thicker > 0) {
        const auto thicker = FT_Pos(std::lround(look.thicker * 64));
        // Emboldening lets the outline grow to the right and upwards only. So it gets twice the
        // amount and is moved back by half of it: 0.5 pixels make a strength of 64 and a move of
        // -32, which adds half a pixel on every side.
        FT_Outline_Embolden(&slot->outline, 2 * thicker);
        FT_Outline_Translate(&slot->outline, -thicker, -thicker);
    }
    FT_Outline_Translate(&slot->outline, FT_Pos(std::lround(look.shift * 64)), 0);
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL)) return {};
    const FT_Bitmap& bitmap = slot->bitmap;
    Shade shade{int(bitmap.width), int(bitmap.rows), slot->bitmap_left, slot->bitmap_top, {}};
    shade.rows.resize(std::size_t(shade.width) * std::size_t(shade.height));
    // FreeType's rows may be longer in memory than the picture is wide; ours follow each other
    // without a break.
    for (int row = 0; row < shade.height; ++row)
        std::copy_n(bitmap.buffer + row * bitmap.pitch, shade.width, shade.rows.data() + row * shade.width);
    if (look.blur <= 0 || shade.rows.empty()) return shade;
    const int radius = std::max(1, int(std::lround(look.blur / 2)));
    // Three passes reach three times the radius, so this margin holds the whole blur. A blur of 3
    // gives a radius of 2 and a margin of 6.
    shade = WithMargin(shade, 3 * radius);
    Blur(shade, radius);
    return shade;
}

std::shared_ptr<Font> Font::Load(const std::string& name) {
    const std::string file = "fonts/" + name;
    const auto text = global<Assets>().ReadYaml(file);
    if (!text) return {};
    auto font = std::make_shared<Font>();
    Reader reader(Reader::Strict, Assets::FileOf(file));
    // Problems are gathered by the reader and thrown together at the end. Styles are kept under
    // names such as "bold" or, for one language, "ja bold". The files aren't opened yet.
    const auto readStyle = [&](const std::string& language, const std::string& style, const Value& value) {
        const bool isKnown = style == "regular" || style == "bold" || style == "italic" || style == "boldItalic";
        if (!isKnown) return reader.Fail(value, "'" + style + "' is neither a style nor a language");
        std::vector<std::string> files;
        ReadValue(files, value, reader);
        for (std::string& one : files) font->styles[language + style].files.push_back({std::move(one), {}});
    };
    for (std::size_t i = 0; i < text->names.size(); ++i) {
        const std::string& key = text->names[i];
        const Value& value = text->items[i];
        if (key == "pictures") {
            // The pictures are either written out here or are the name of a catalogue that is kept
            // elsewhere.
            const Value* catalogue = value.kind == Value::Text ? FindNamedValue(value.text, "sprites") : &value;
            if (catalogue) ReadValue(font->pictures, *catalogue, reader);
            else reader.Fail(value, "there is no catalogue '" + value.text + "'");
        } else if (key.size() != 2) {
            readStyle("", key, value);
        } else {
            for (std::size_t k = 0; k < value.names.size(); ++k) readStyle(key + " ", value.names[k], value.items[k]);
        }
    }
    if (!font->styles.Find("regular")) reader.Fail(*text, "a font needs files in 'regular'");
    reader.ThrowProblems();
    return font;
}

// Prefers the language's own files, then the common ones, and only then a plainer style. For bold
// and italic in "ja" it tries "ja boldItalic", "boldItalic", "ja bold", "bold", "ja regular" and
// "regular". The search ends there, because Load refuses a font without "regular".
Font::Style& Font::Get(bool isBold, bool isItalic, const std::string& language) {
    const std::string style = isBold ? isItalic ? "boldItalic" : "bold" : isItalic ? "italic" : "regular";
    if (Style* own = styles.Find(language + " " + style)) return *own;
    if (Style* common = styles.Find(style)) return *common;
    return isBold && isItalic ? Get(true, false, language) : Get(false, false, language);
}

// The order of the files is their rank. A file is opened only when those before it lack the
// letter, so large ones at the end cost nothing until they are needed. If none has the letter, the
// first face that could be had is returned, and null only if there is none at all.
Face* Font::Style::Find(char32_t letter) {
    Face* first = nullptr;
    for (File& file : files) {
        if (!file.face) file.face.emplace(file.name);
        Face* face = file.face->Pointer().get();
        if (face && face->Has(letter)) return face;
        if (!first) first = face;
    }
    return first;
}

}
