/*
 * Lays out a text and turns its letters into flat quads in the world, with one mesh for each atlas
 * page they stand on. Set keeps the layout and makes it anew only when the text, its settings or
 * the language differ. WorldBounds and Draw both go through Set, so either may come first. Lengths
 * in the layout are parts of a line's height, so height, scale and colour can change without a new
 * layout.
 */
#include "engine/draw/TextRenderer.h"

#include "engine/core/Describe.h"
#include "engine/draw/DrawList.h"
#include "engine/text/Atlas.h"
#include "engine/text/Paragraph.h"

#include <algorithm>

namespace engine {

namespace {

constexpr float pixels = 64;  // of a letter's height, whatever its height in the world

}

struct TextRenderer::Setting {  // lengths in parts of a line's height
    std::string text, language;
    TextSettings settings;
    Paragraph paragraph;
    std::vector<Paragraph::Line> lines;
    Vec2 size;
    std::vector<std::unique_ptr<PaintMesh>> others;  // for letters that stand on other pages of the atlas
};

DESCRIBE(TextRenderer, Renderer) { FIELDS(text, font, height, isBold, facesCamera, colour); }

TextRenderer::TextRenderer() : setting(std::make_unique<Setting>()) {}
// Stands here because unique_ptr can delete Setting only where its definition is known.
TextRenderer::~TextRenderer() = default;

const TextRenderer::Setting& TextRenderer::Set() const {
    Setting& now = *setting;
    const TextSettings settings{.font = font, .size = 1, .isBold = isBold};
    const std::string& language = global<TextLanguage>().code;
    if (now.text == text && now.settings == settings && now.language == language) return now;
    now.text = text;
    now.settings = settings;
    now.language = language;
    now.paragraph = Paragraph(text, settings);
    // The lines hold indices into the paragraph's glyphs, so both must be remade together.
    now.lines = now.paragraph.Break(0);
    now.size = SizeOf(now.lines);
    return now;
}

Box TextRenderer::WorldBounds() const {
    const Vec2 half = Set().size * (height / 2);
    // A text that faces the camera can turn any way, so each side gets half the diagonal. Halves
    // of 4 and 1 give about 4.12.
    const float reach = facesCamera ? Length(half) : 0;
    const Vec3 most{std::max(half.x, reach), std::max(half.y, reach), reach};
    return Moved({-most, most}, Owner().Placement());
}

void TextRenderer::Draw(DrawList& list) {
    Setting& set = const_cast<Setting&>(Set());
    const Object& object = Owner();
    const Vec3 middle = object.Position(), scale = object.Scale();
    const Vec3 across = (facesCamera ? list.view.right : object.Right()) * (height * scale.x);
    const Vec3 up = (facesCamera ? list.view.up : object.Up()) * (height * scale.y);
    const auto point = [&](Vec2 at, Vec2 place, Colour tint) {
        return PaintPoint{middle + across * at.x + up * at.y, place, ToBytes(tint)};
    };

    std::vector<std::pair<Resource<Texture>, PaintMesh*>> pages;
    const auto meshFor = [&](const Resource<Texture>& page) -> PaintMesh& {
        for (const auto& [known, mesh] : pages)
            if (known == page) return *mesh;
        // For the third page pages.size() is 2, so it takes others[1]. The first page uses flat.
        // Meshes from earlier draws are used again, and the pointers in pages stay good while
        // others grows.
        if (pages.size() > set.others.size()) set.others.push_back(std::make_unique<PaintMesh>());
        PaintMesh& mesh = pages.empty() ? flat : *set.others[pages.size() - 1];
        mesh.Clear();
        pages.emplace_back(page, &mesh);
        return mesh;
    };

    float top = set.size.y / 2;
    for (const Paragraph::Line& line : set.lines) {
        float x = -line.width / 2;
        const float base = top - line.ascent;
        for (int i = line.first; i < line.end; ++i) {
            const Paragraph::Glyph& glyph = set.paragraph.glyphs[std::size_t(i)];
            const Paragraph::Style& style = set.paragraph.styles[std::size_t(glyph.style)];
            if (glyph.face && !glyph.isBlank) {
                const Atlas::Piece& piece =
                    global<Atlas>().GetLetter(*glyph.face, glyph.number, {.pixels = pixels * style.size});
                // The lower edge is top minus height: with a top of 40 and a height of 48 the
                // piece begins 8 pixels, or 0.125, below the base.
                const Vec2 low = Vec2{x + glyph.x, base + glyph.y} +
                                 Vec2{float(piece.left), float(piece.top - piece.height)} * (1 / pixels);
                const Vec2 high = low + Vec2{float(piece.width), float(piece.height)} * (1 / pixels);
                Colour tint = style.colour.value_or(colour);
                // A letter with its own colour still fades with the whole text; without one, tint
                // has that alpha already.
                tint.a *= style.colour ? colour.a : 1;
                meshFor(piece.page)
                    .AddQuad({point(low, piece.low, tint), point({high.x, low.y}, {piece.high.x, piece.low.y}, tint),
                              point(high, piece.high, tint),
                              point({low.x, high.y}, {piece.low.x, piece.high.y}, tint)});
            }
            x += glyph.advance;
        }
        top -= line.height;
    }
    // By now every letter has been asked for, so one upload does for all of them before the meshes
    // are listed.
    global<Atlas>().Upload();
    for (const auto& [page, mesh] : pages) list.Add(*this, *MaterialOf(0), *mesh, page.Pointer().get());
}

}
