/*
 * Draws the graphics of a canvas by handing a Brush textured areas in pixels. A setter stores a
 * new value and calls Changed() only when it differs from the old one. When an Image is drawn, its
 * area is fitted and turned into pixels, FindPicture picks the texture and the place on it, Mirror
 * turns that place round, and the image's kind decides how the pixels are cut up. The screen and
 * the picture are cut by the same fractions from 0 to 1, which Blend turns into positions on
 * either.
 */
#include "engine/canvas/Graphics.h"

#include "engine/canvas/Canvases.h"
#include "engine/core/Describe.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

namespace {

const Area wholePicture{{0, 0}, {1, 1}};

// Works on each axis by itself and doesn't need low to be below high. On a mirrored place that
// runs from 1 to 0, part 0.25 is 0.75.
Vec2 Blend(const Area& area, Vec2 part) {
    return {FreeBlend(area.low.x, area.high.x, part.x), FreeBlend(area.low.y, area.high.y, part.y)};
}
// A part of a part: from 0.5 to 1 of a place that runs from 0.2 to 0.6 is 0.4 to 0.6.
Area Blend(const Area& area, const Area& part) { return {Blend(area, part.low), Blend(area, part.high)}; }

struct Picture {  // what an image shows, and the part of the texture where it stands
    Resource<Texture> texture;
    Area place = wholePicture;
};

// There is no such file. What names none is a plain area.
template<class T> bool IsMissing(const Resource<T>& named) { return !named && !named.Name().empty(); }

// Drawings are made for the size at which they are shown: exactly that of their pixels unless they are stretched.
Picture FindPicture(const Sprite* sprite, Vec2 pixels, bool isStretched) {
    Atlas& atlas = global<Atlas>();
    if (!sprite) {
        const Atlas::Piece& white = atlas.White();
        return {white.page, {white.low, white.high}};
    }
    // A sprite without a drawing has just its texture, which is used whole at whatever size.
    if (!sprite->drawing) return {sprite->texture, wholePicture};
    const Pixels& drawing = *sprite->drawing;
    int width = int(std::lround(pixels.x)), height = int(std::lround(pixels.y));
    // A drawing is not made larger than it is. If one side is too long, both fall back to the
    // drawing's own, so that its proportions stay.
    if (width > drawing.width || height > drawing.height) {
        width = drawing.width;
        height = drawing.height;
    } else if (isStretched) {  // sizes that may change with every frame share a few pieces
        // Divides the drawing by a whole number and never gets a piece smaller than asked for. A
        // drawing of 256 by 256 wanted at 100 by 60 gives min(2, 4) = 2 and so 128 by 128; at 90
        // by 60 it gets the same piece again. The inner max keeps a side that rounds to 0 from
        // being divided by.
        const int times =
            std::max(1, std::min(drawing.width / std::max(width, 1), drawing.height / std::max(height, 1)));
        width = drawing.width / times;
        height = drawing.height / times;
    }
    const Atlas::Piece& piece = atlas.GetDrawing(sprite->drawing, width, height);
    return {piece.page, {piece.low, piece.high}};
}

}

Graphic::Graphic() : drawn(std::make_unique<Drawn>()) {}
Graphic::~Graphic() = default;

void Graphic::SetColour(Colour changed) {
    if (colour == changed) return;
    colour = changed;
    Changed();
}

// Writes only x, since y belongs to the material.
void Graphic::SetGreyness(float changed) {
    if (effect.x == changed) return;
    effect.x = changed;
    Changed();
}

void Graphic::SetTint(Colour changed) {
    if (tint == changed) return;
    tint = changed;
    Changed();
}

void Graphic::SetCover(Colour changed, float part) {
    if (cover == changed && covered == part) return;
    cover = changed;
    covered = part;
    Changed();
}

void Graphic::FadeTo(float alpha, float seconds, bool inRealTime) {
    // The old fade has to stop first, or two of them would write fadedAlpha in turn. The new one
    // starts from wherever the old one had got to.
    Stop(fading);
    // This also keeps Fade from dividing by zero seconds.
    if (seconds > 0 && Owner().IsActiveInScene()) {
        fading = Fade(alpha, seconds, inRealTime);
        Start(fading);
    } else {
        fadedAlpha = alpha;
        Changed();
    }
}

Sequence Graphic::Fade(float alpha, float seconds, bool inRealTime) {
    const Clock& clock = global<Clock>();
    const auto now = [&] { return inRealTime ? clock.realTime : clock.time; };
    const float from = fadedAlpha;
    // Blends by the time since the start, not by steps, so the length of frames doesn't change how
    // long it takes. From 1 to 0 in 2 seconds, it stands at 0.75 after half a second.
    for (const double start = now(); now() < start + seconds;) {
        fadedAlpha = FreeBlend(from, alpha, float((now() - start) / seconds));
        Changed();
        co_await NextFrame();
    }
    // The loop ends without having blended at the full time, so the exact end value is set here.
    fadedAlpha = alpha;
    Changed();
}

void Image::SetSprite(const Resource<Sprite>& changed) {
    if (sprite == changed) return;
    sprite = changed;
    Changed();
}

void Image::SetFill(float amount) {
    if (fillAmount == amount) return;
    fillAmount = amount;
    Changed();
}

void Image::TakeSpriteSize() {
    if (sprite) Rect().SetSize(sprite->size);
}

// Sliced and tiled images ask only for room for their borders, as their middle can have any size.
// With 8 units left and right, a sliced one wants 16 across, however wide its sprite is.
Wish Image::GetWish(Axis axis) const {
    if (!sprite) return {};
    if (kind == Kind::Sliced || kind == Kind::Tiled)
        return {.wanted = axis == Axis::Across ? sprite->left + sprite->right : sprite->bottom + sprite->top};
    return {.wanted = axis == Axis::Across ? sprite->size.x : sprite->size.y};
}

void Image::Draw(Brush& brush) {
    if (IsMissing(sprite)) return;
    Area area = brush.area;
    // The largest area with the sprite's proportions, around the same centre. Half the scale is
    // used because it reaches out to both sides: a sprite of 100 by 50 in 200 by 200 has min(2, 4)
    // / 2 = 1 and covers 200 by 100. Sprites without a size are left out, as they would divide by
    // zero.
    if (keepsShape && sprite && sprite->size.x > 0 && sprite->size.y > 0) {
        const Vec2 size = area.Size(), centre = area.Centre();
        const float scale = std::min(size.x / sprite->size.x, size.y / sprite->size.y) / 2;
        area = {centre - sprite->size * scale, centre + sprite->size * scale};
    }
    const Area pixels = brush.ToPixels(area);
    if (pixels.IsEmpty()) return;
    if (kind == Kind::Sliced && sprite) return DrawSliced(brush, pixels);
    if (kind == Kind::Tiled && sprite) return DrawTiled(brush, pixels);

    const Vec2 size = pixels.Size();
    // With equal proportions both products are the same. Rounding to pixels may put them apart by
    // 1.5 times the longer side: a sprite of 40 by 20 at 81 by 40 differs by 20, which is below
    // 60, and gets a piece of exactly that size. At 100 by 40 it differs by 400 and counts as
    // stretched.
    const bool isStretched = sprite && (brush.isGrowing || std::abs(size.x * sprite->size.y - size.y * sprite->size.x) >
                                                               std::max(sprite->size.x, sprite->size.y) * 1.5f);
    Picture picture = FindPicture(sprite.Pointer().get(), size, isStretched);
    Mirror(picture.place);
    if (kind == Kind::Filled) return DrawFilled(brush, pixels, picture.texture, picture.place);
    brush.Add(pixels, picture.texture, picture.place);
}

// Only the place on the picture is turned, not the area on the screen, so a mirrored image still
// fills in the direction that it names.
void Image::Mirror(Area& place) const {
    if (isMirrored) std::swap(place.low.x, place.high.x);
    if (isUpsideDown) std::swap(place.low.y, place.high.y);
}

void Image::DrawSliced(Brush& brush, const Area& pixels) const {
    // The picture is made for the sprite's own size, not for the area, so that the borders keep
    // their pixels while the middle stretches.
    const Vec2 whole = sprite->size * brush.sharpness, size = pixels.Size();
    Picture picture = FindPicture(sprite.Pointer().get(), whole, brush.isGrowing);
    Mirror(picture.place);
    // Where the borders end, on the screen and on the picture.
    const auto columns = [](float low, float high, float spriteSize, float sharpness, float room, float columnsAt[4],
                            float placesAt[4]) {
        // Borders that don't fit shrink together. With 10 units on both sides, sharpness 2 and
        // room for 20 pixels, shrink is 0.5 and each border gets 10, with nothing between them.
        // The lower limit is for sprites without borders.
        const float shrink = std::min(1.0f, room / std::max((low + high) * sharpness, 0.001f));
        columnsAt[0] = 0;
        columnsAt[1] = std::round(low * sharpness * shrink);
        columnsAt[2] = room - std::round(high * sharpness * shrink);
        columnsAt[3] = room;
        placesAt[0] = 0;
        placesAt[1] = low / spriteSize;
        placesAt[2] = 1 - high / spriteSize;
        placesAt[3] = 1;
    };
    float x[4], y[4], u[4], v[4];
    // The place is mirrored already, so the first column shows the sprite's right border and must
    // have its width. With a right border of 4 in 32, it ends at 0.125, which is 0.875 on the
    // picture.
    const bool isTurned = isMirrored, isOver = isUpsideDown;
    columns(isTurned ? sprite->right : sprite->left, isTurned ? sprite->left : sprite->right, sprite->size.x,
            brush.sharpness, size.x, x, u);
    columns(isOver ? sprite->top : sprite->bottom, isOver ? sprite->bottom : sprite->top, sprite->size.y,
            brush.sharpness, size.y, y, v);
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            brush.Add({pixels.low + Vec2{x[column], y[row]}, pixels.low + Vec2{x[column + 1], y[row + 1]}},
                      picture.texture, Blend(picture.place, {{u[column], v[row]}, {u[column + 1], v[row + 1]}}));
}

void Image::DrawTiled(Brush& brush, const Area& pixels) const {
    // At least one pixel, or the loops below would never get on.
    const Vec2 tile{std::max(std::round(sprite->size.x * brush.sharpness), 1.0f),
                    std::max(std::round(sprite->size.y * brush.sharpness), 1.0f)};
    Picture picture = FindPicture(sprite.Pointer().get(), tile, brush.isGrowing);
    Mirror(picture.place);
    constexpr float most = 4096;  // tiles
    const Vec2 size = pixels.Size();
    // Too many tiles become a single stretched picture: tiles of one pixel on 100 by 100 would be
    // 10000.
    if (size.x / tile.x * (size.y / tile.y) > most) return brush.Add(pixels, picture.texture, picture.place);
    for (float y = 0; y < size.y; y += tile.y)
        for (float x = 0; x < size.x; x += tile.x) {
            // The last tiles are cut, not squeezed. With tiles of 40 in a width of 100, the third
            // begins at 80 and shows half of its picture on 20 pixels.
            const Vec2 part{std::min(1.0f, (size.x - x) / tile.x), std::min(1.0f, (size.y - y) / tile.y)};
            const Vec2 low = pixels.low + Vec2{x, y};
            brush.Add({low, low + Vec2{tile.x * part.x, tile.y * part.y}}, picture.texture,
                      Blend(picture.place, {{0, 0}, part}));
        }
}

void Image::DrawFilled(Brush& brush, const Area& pixels, const Resource<Texture>& texture, const Area& place) const {
    const float amount = Clamp(fillAmount, 0, 1);
    if (amount <= 0) return;
    Area part = wholePicture;
    // The same part is taken from area and picture, so filling uncovers the picture instead of
    // stretching it. ToLeft with 0.25 shows the quarter at the right.
    switch (fill) {
    case Fill::ToRight: part.high.x = amount; break;
    case Fill::ToLeft: part.low.x = 1 - amount; break;
    case Fill::ToTop: part.high.y = amount; break;
    case Fill::ToBottom: part.low.y = 1 - amount; break;
    case Fill::Clockwise:
    case Fill::CounterClockwise: return DrawRound(brush, pixels, texture, place, amount);
    }
    brush.Add(Blend(pixels, part), texture, Blend(place, part));
}

// Slices from the centre to the edge, from the top on. No slice goes round a corner.
void Image::DrawRound(Brush& brush, const Area& pixels, const Resource<Texture>& texture, const Area& place,
                      float amount) const {
    const float side = fill == Fill::Clockwise ? 1.0f : -1.0f;
    const auto onEdge = [&](float turn) {
        const float angle = turn * 2 * std::numbers::pi_v<float>;
        const float x = std::sin(angle) * side, y = std::cos(angle);
        // Lengthens the direction until its longer side reaches the edge of the square. At an
        // eighth of a turn both sides are equal and the point is the corner (1, 1).
        const float reach = 0.5f / std::max(std::abs(x), std::abs(y));
        return Vec2{0.5f + x * reach, 0.5f + y * reach};
    };
    // Corners lie at odd eighths, so steps of an eighth end on them. An amount of 0.3 gives slices
    // to 0.125, 0.25 and 0.3.
    for (float turn = 0; turn < amount; turn += 0.125f) {
        // The brush takes four corners; with the centre given twice, they make a triangle.
        const Vec2 parts[] = {{0.5f, 0.5f}, onEdge(turn), onEdge(std::min(turn + 0.125f, amount)), {0.5f, 0.5f}};
        std::array<Vec2, 4> at, places;
        for (std::size_t i = 0; i < 4; ++i) {
            at[i] = Blend(pixels, parts[i]);
            places[i] = Blend(place, parts[i]);
        }
        brush.Add(at, texture, places);
    }
}

void RawImage::SetTexture(const Resource<Texture>& changed) {
    if (texture == changed) return;
    texture = changed;
    Changed();
}

void RawImage::Draw(Brush& brush) {
    if (IsMissing(texture)) return;
    if (texture) return brush.Add(brush.ToPixels(brush.area), texture, part);
    // Reached only when no texture is named; it gives a plain area.
    const Atlas::Piece& white = global<Atlas>().White();
    brush.Add(brush.ToPixels(brush.area), white);
}

DESCRIBE(Graphic, CanvasPart) { FIELDS(colour, effect, takesTouches, material); }
DESCRIBE(Image, Graphic) {
    FIELDS(sprite, kind, fill, fillAmount, keepsShape, isMirrored, isUpsideDown);
    OPERATIONS(TakeSpriteSize);
}
DESCRIBE(RawImage, Graphic) { FIELDS(texture, part); }
DESCRIBE(Mask, CanvasPart) {}

}
