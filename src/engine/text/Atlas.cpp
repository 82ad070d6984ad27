/*
 * Draws letters and pictures once for each size and look, packs them onto shared texture pages and
 * finds them again by key. A first request makes the pixels and reserves a place, but they only
 * wait in a queue; Upload must bring them to the textures before anything is drawn with them.
 * Pages fill up shelf by shelf and nothing is taken out singly. Once IsFull says so, the owner
 * calls Clear, after which no reference to a piece may be used.
 */
#include "engine/text/Atlas.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace engine {

namespace {

constexpr int gap = 1;  // pixels around each piece, for those that are drawn larger or turned

// White letters end in clear white, drawings go on as they end.
Pixels WithGap(const Face::Shade& shade) {
    // Every fourth byte is the alpha. All pixels begin as clear white, then the shade is written
    // into the alpha alone, so blending at the edge of a letter can't darken it.
    Pixels pixels(shade.width + 2 * gap, shade.height + 2 * gap);
    for (std::size_t i = 0; i < pixels.bytes.size(); ++i) pixels.bytes[i] = i % 4 == 3 ? 0 : 255;
    for (int y = 0; y < shade.height; ++y)
        for (int x = 0; x < shade.width; ++x)
            pixels.At(x + gap, y + gap)[3] = shade.rows[std::size_t(y * shade.width + x)];
    return pixels;
}
// The nearest pixel of the edge is repeated into the gap. The drawing needs at least one pixel
// each way, or the limits of clamp would cross.
Pixels WithGap(const Pixels& drawing) {
    Pixels pixels(drawing.width + 2 * gap, drawing.height + 2 * gap);
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x)
            std::memcpy(
                pixels.At(x, y),
                drawing.At(std::clamp(x - gap, 0, drawing.width - 1), std::clamp(y - gap, 0, drawing.height - 1)), 4);
    return pixels;
}

// Clear pixels take the colour beside them, which shows when the piece is drawn larger.
void SpreadColours(Pixels& pixels) {
    // Only the three bytes of colour are copied and the alpha stays 0, so a filled pixel still
    // counts as clear and colours spread by just one pixel. Where several neighbours have a
    // colour, the last in the list wins.
    const auto isClear = [&](int x, int y) { return pixels.At(x, y)[3] == 0; };
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x) {
            if (!isClear(x, y)) continue;
            const std::pair<int, int> besides[] = {{x - 1, y}, {x + 1, y}, {x, y - 1}, {x, y + 1}};
            for (const auto& [atX, atY] : besides)
                if (atX >= 0 && atY >= 0 && atX < pixels.width && atY < pixels.height && !isClear(atX, atY))
                    std::memcpy(pixels.At(x, y), pixels.At(atX, atY), 3);
        }
}

struct Portion {  // of an old row or column that goes into a new one
    int first;
    std::vector<float> shares;
};

// Tells for each new row or column which old ones it covers, and with what weights. From 3 to 2
// the step is 1.5: the first takes 2/3 of pixel 0 and 1/3 of pixel 1, the second 1/3 of pixel 1
// and 2/3 of pixel 2. The weights of each add up to about 1.
std::vector<Portion> Portions(int from, int to) {
    std::vector<Portion> all;
    const float step = float(from) / float(to);
    for (int i = 0; i < to; ++i) {
        const float low = float(i) * step, high = std::min(low + step, float(from));
        Portion portion{int(low), {}};
        // The small allowance keeps a rounding error from drawing in one more pixel, which at the
        // end would lie outside the picture.
        for (int k = portion.first; float(k) < high - 0.001f; ++k)
            portion.shares.push_back((std::min(high, float(k + 1)) - std::max(low, float(k))) / step);
        all.push_back(std::move(portion));
    }
    return all;
}

}

// Works in two passes, first across into rows of the new width, then down. That takes far fewer
// steps than summing the whole area for each new pixel.
Pixels Resized(const Pixels& pixels, int width, int height) {
    if (width == pixels.width && height == pixels.height) return pixels;
    const auto columns = Portions(pixels.width, width), rows = Portions(pixels.height, height);
    std::vector<Vec4> narrow(std::size_t(width) * std::size_t(pixels.height));  // colours times their alpha
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < width; ++x) {
            Vec4& sum = narrow[std::size_t(y * width + x)];
            const Portion& portion = columns[std::size_t(x)];
            const unsigned char* from = pixels.At(portion.first, y);
            for (const float share : portion.shares) {
                // Weighting by alpha keeps the colour of clear pixels out. An opaque red pixel and
                // a clear black one, shrunk into one, give pure red with an alpha of 128, not dark
                // red.
                const float alpha = share * float(from[3]);
                sum = {sum.x + float(from[0]) * alpha, sum.y + float(from[1]) * alpha, sum.z + float(from[2]) * alpha,
                       sum.w + alpha};
                from += 4;
            }
        }
    Pixels resized(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            Vec4 sum;
            int row = rows[std::size_t(y)].first;
            for (const float share : rows[std::size_t(y)].shares) {
                const Vec4& from = narrow[std::size_t(row++ * width + x)];
                sum = {sum.x + from.x * share, sum.y + from.y * share, sum.z + from.z * share, sum.w + from.w * share};
            }
            unsigned char* to = resized.At(x, y);
            const auto part = [](float value) {
                return static_cast<unsigned char>(std::clamp(value + 0.5f, 0.0f, 255.0f));
            };
            // Where all is clear there is no colour to divide out. GetDrawing lets SpreadColours
            // fill such pixels at the edges.
            if (sum.w > 0) {
                to[0] = part(sum.x / sum.w);
                to[1] = part(sum.y / sum.w);
                to[2] = part(sum.z / sum.w);
            }
            to[3] = part(sum.w);
        }
    return resized;
}

std::size_t Atlas::Hash::operator()(const Key& key) const {
    // Multiplying carries differences upwards and shifting brings them down again, so that
    // neighbouring addresses and sizes land apart. Equal hashes do no harm, as the whole keys are
    // compared.
    unsigned long long bits = reinterpret_cast<std::uintptr_t>(key.of) * 0x9E3779B97F4A7C15u ^ key.how;
    bits = (bits ^ bits >> 31) * 0xBF58476D1CE4E5B9u;
    return std::size_t(bits ^ bits >> 29);
}

const Atlas::Piece& Atlas::GetLetter(const Face& face, unsigned glyph, const Face::Look& look) {
    // Sizes and shifts in quarters of a pixel.
    const auto quarters = [](float pixels) { return static_cast<unsigned long long>(std::lround(pixels * 4)); };
    // Each value has its own bits: 10 for blur and for thicker, 4 for the shift, 16 for the glyph.
    // None may be negative or outgrow them, so a shift must stay below 4 pixels. Sizes 13.5 and
    // 13.6 both make 54 quarters and share the piece that was drawn first. The face stands here by
    // its address, so it must live until Clear.
    const Key key{&face, quarters(look.pixels) << 40 | quarters(look.blur) << 30 | quarters(look.thicker) << 20 |
                             quarters(look.shift) << 16 | (glyph & 0xFFFF)};
    // The entry is made even if nothing can be drawn, as for a space, so that it isn't tried again
    // each time. References to entries outlast later additions.
    const auto [found, isNew] = pieces.try_emplace(key);
    if (isNew) {
        const Face::Shade shade = face.Draw(glyph, look);
        if (!shade.rows.empty()) found->second = Add(WithGap(shade));
        found->second.left = shade.left;
        found->second.top = shade.top;
    }
    return found->second;
}

const Atlas::Piece& Atlas::GetDrawing(const std::shared_ptr<const Pixels>& drawing, int width, int height) {
    const Key key{drawing.get(), static_cast<unsigned long long>(width) << 32 | unsigned(height)};
    const auto [found, isNew] = pieces.try_emplace(key);
    if (isNew) {
        // Holding the drawing keeps its address from passing to another one while the key is in
        // use.
        drawings.push_back(drawing);
        // With its gaps the largest result just fills a page. The key holds the size asked for,
        // not the limited one.
        Pixels resized =
            Resized(*drawing, std::clamp(width, 1, pageWidth - 2 * gap), std::clamp(height, 1, pageHeight - 2 * gap));
        SpreadColours(resized);
        found->second = Add(WithGap(resized));
    }
    return found->second;
}

const Atlas::Piece& Atlas::White() {
    const auto [found, isNew] = pieces.try_emplace(Key{nullptr, 0});
    if (isNew) {
        // Add takes the outer ring for the gap, which leaves one pixel in the middle. Both corners
        // are then put at its centre, so a shape of any size reads the same white spot.
        Pixels white(3, 3);
        std::memset(white.bytes.data(), 255, white.bytes.size());
        Piece piece = Add(white);
        piece.low = piece.high = (piece.low + piece.high) * 0.5f;  // never its edge
        found->second = piece;
    }
    return found->second;
}

bool Atlas::FindPlace(Page& page, int width, int height, int& x, int& y) {
    for (Shelf& shelf : page.shelves) {
        // A shelf may be somewhat higher than the piece, but not so much that space is wasted: a
        // piece 20 high accepts shelves from 20 to 29. Otherwise it opens a shelf of its own
        // height.
        if (shelf.height < height || shelf.height > height + height / 4 + 4 || shelf.x + width > pageWidth) continue;
        x = shelf.x;
        y = shelf.y;
        shelf.x += width;
        return true;
    }
    if (page.used + height > pageHeight || width > pageWidth) return false;
    x = 0;
    y = page.used;
    page.shelves.push_back({y, height, width});
    page.used += height;
    return true;
}

Atlas::Piece Atlas::Add(Pixels pixels) {
    int x = 0, y = 0;
    // Only the newest page is tried. What is left on older ones stays empty until Clear.
    if (pages.empty() || !FindPlace(pages.back(), pixels.width, pixels.height, x, y)) {
        Page& page = pages.emplace_back();
        page.texture = Texture::MakeEmpty(pageWidth, pageHeight);
        page.texture->isShrunk = false;
        if (!FindPlace(page, pixels.width, pixels.height, x, y)) return {};  // larger than a page
    }
    const int width = pixels.width - 2 * gap, height = pixels.height - 2 * gap;
    const Resource<Texture>& page = pages.back().texture;
    fresh.push_back({page, x, y, std::move(pixels)});
    // Rows are counted from the top, places on a texture from the bottom. So low is the lower left
    // corner, with the larger row number, and the gap lies outside both corners.
    const auto place = [](int column, int row) { return Vec2{float(column) / pageWidth, 1 - float(row) / pageHeight}; };
    return {.page = page,
            .low = place(x + gap, y + gap + height),
            .high = place(x + gap + width, y + gap),
            .width = width,
            .height = height};
}

// True from the fifth page on.
bool Atlas::IsFull() const { return int(pages.size()) > mostPages; }

// Keys and held drawings must go together, since the keys contain the drawings' addresses. Pixels
// still waiting for Upload are dropped too.
void Atlas::Clear() {
    pages.clear();
    fresh.clear();
    pieces.clear();
    drawings.clear();
}

void Atlas::Upload() {
    for (const Fresh& piece : fresh) piece.page->ReplacePart(piece.x, piece.y, piece.pixels);
    fresh.clear();
}

}
