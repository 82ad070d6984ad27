// The files that letters are drawn from. Used on the main thread alone.
#pragma once

#include "engine/core/Resource.h"

#include <string_view>

namespace engine {

// One style of one font file. Lengths are parts of the font's size.
class Face {
public:
    static std::shared_ptr<Face> Load(const std::string& file);  // in fonts/; "Some.ttc:1" is its second face
    ~Face();

    float ascent = 0, descent = 0;  // above and below the base line

    bool Has(char32_t letter) const;

    struct Glyph {
        unsigned number = 0;
        int letter = 0;      // the first that it stands for
        float advance = 0;   // to the next glyph
        float x = 0, y = 0;  // from where it would stand
    };
    void Shape(std::u32string_view letters, int first, int count, std::string_view language,
               std::vector<Glyph>& glyphs) const;  // adds to them

    struct Shade {  // how much of each pixel is covered, rows from the top
        int width = 0, height = 0;
        int left = 0, top = 0;  // from the glyph's place on the base line to the first pixel
        std::vector<unsigned char> rows;
    };
    struct Look {
        float pixels = 0;   // of the font's size
        float shift = 0;    // to the right, below one pixel
        float thicker = 0;  // pixels on each side
        float blur = 0;     // radius in pixels
    };
    Shade Draw(unsigned glyph, const Look& look) const;

private:
    Face();
    struct Parts;
    std::unique_ptr<Parts> parts;
};

// fonts/<name>.yaml lists the files of each style, for all languages and for single ones. A letter comes from the
// first file that has it.
//
//     regular: [Latin.ttf, Japanese.ttc]
//     bold: [LatinBold.ttf, JapaneseBold.ttc]
//     ko: {regular: [Latin.ttf, Korean.ttc]}
//     pictures: {3: icons/gold}               # what <sprite=3> shows; or the name of a catalogue in data/
class Font {
public:
    static std::shared_ptr<Font> Load(const std::string& name);

    class Style {
    public:
        Face* Find(char32_t letter);  // the first face when none has it; none without any face

    private:
        struct File {
            std::string name;
            std::optional<Resource<Face>> face;  // read when the files before it lack a letter
        };
        std::vector<File> files;
        friend class Font;
    };
    Style& Get(bool isBold, bool isItalic, const std::string& language);
    const std::string* FindPicture(const std::string& name) const { return pictures.Find(name); }

private:
    Dictionary<std::string, Style> styles;  // by name, or by language and name: "ko bold"
    Dictionary<std::string, std::string> pictures;
};

// The language that texts are written in: two letters. Shown texts follow a change.
struct TextLanguage {
    std::string code = "en";
    std::vector<std::string> englishNames;  // keep their capitals: MAGPIE in Turkish too
};

}
