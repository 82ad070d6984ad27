/*
 * Turns flat pictures into quads of four points, cut to what is seen, and appends them to the
 * caller's lists. The constructor decides between two ways. For an upright graphic the brush's
 * pixels are the canvas's own, and cutting trims a rectangle. For others they are local units
 * times sharpness, which Add takes to the canvas at the end and cuts as a polygon. Both ways end
 * in Keep, where each range covers the next points in turn, so the two lists must grow together.
 */
#include "engine/canvas/Brush.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// The half rounds to the nearest: 0.5 becomes 128. Clamping first keeps the number within a byte.
unsigned char ToByte(float part) { return static_cast<unsigned char>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); }

PaintPoint Between(const PaintPoint& a, const PaintPoint& b, float t) {
    // Colour and effect come from the first point, which is enough as a quad's points share them.
    PaintPoint point = a;
    point.at = FreeBlend(a.at, b.at, t);
    point.place = a.place + (b.place - a.place) * t;
    return point;
}

// Keeps the part of the polygon that lies on the positive side.
template<class Side> std::vector<PaintPoint> CutBy(const std::vector<PaintPoint>& shape, Side side) {
    std::vector<PaintPoint> left;
    for (std::size_t i = 0; i < shape.size(); ++i) {
        const PaintPoint &a = shape[i], &b = shape[(i + 1) % shape.size()];
        const float ofA = side(a.at), ofB = side(b.at);
        // The corner goes in before the crossing behind it, which keeps the points in order around
        // the outline.
        if (ofA >= 0) left.push_back(a);
        // With 3 at one end and -1 at the other, the cut lies 3/4 of the way. The signs differ
        // here, so the divisor is never 0.
        if ((ofA >= 0) != (ofB >= 0)) left.push_back(Between(a, b, ofA / (ofA - ofB)));
    }
    return left;
}

bool IsAlong(Vec3 axis, float& length, float Vec3::* part) {
    length = axis.*part;
    // What is left is how far the axis leans to other directions. The length has to be positive,
    // so a mirrored graphic is not along.
    axis.*part = 0;
    return length > 0 && Length(axis) < 0.0001f * length;
}

}

Brush::Brush(const Ground& ground, Colour colour, Vec2 effect, std::vector<PaintPoint>& points,
             std::vector<Range>& ranges)
    : area(ground.area), colour(colour), toCanvas(ground.toCanvas), seen(ground.seen),
      effect{ToByte(effect.x), ToByte(effect.y), 0, 0}, points(points), ranges(ranges) {
    const Vec3 across = toCanvas.Direction({1, 0, 0}), up = toCanvas.Direction({0, 1, 0});
    float width = 0, height = 0;
    // Both axes must also have the same scale, to a thousandth; a stretched graphic goes the way
    // of the turned ones.
    isUpright =
        IsAlong(across, width, &Vec3::x) && IsAlong(up, height, &Vec3::y) && std::abs(width - height) < 0.001f * width;
    // The larger scale, so that a stretched graphic has enough pixels in both directions.
    sharpness = std::max(Length(across), Length(up));
    // The parameter has the same name, hence this: the member is what gets the alpha.
    this->colour.a *= ground.alpha;
}

Vec2 Brush::ToPixels(Vec2 local) const {
    if (!isUpright) return local * sharpness;
    const Vec3 point = toCanvas.Point({local.x, local.y, 0});
    return {point.x, point.y};
}

Area Brush::ToPixels(const Area& local) const {
    const auto round = [](float low, float high, float& roundLow, float& roundHigh) {
        roundLow = std::round(low);
        roundHigh = std::round(high);
        // From 10.2 to 10.4 both ends round to 10, so the higher one is moved to 11. An area
        // without any width stays so.
        if (high > low) roundHigh = std::max(roundHigh, roundLow + 1);  // the thinnest line stays a line
    };
    const Vec2 low = ToPixels(local.low), high = ToPixels(local.high);
    Area pixels;
    round(low.x, high.x, pixels.low.x, pixels.high.x);
    round(low.y, high.y, pixels.low.y, pixels.high.y);
    return pixels;
}

PaintPoint Brush::MakePoint(Vec3 at, Vec2 place, Colour tint) const {
    return {
        at,
        place,
        {ToByte(colour.r * tint.r), ToByte(colour.g * tint.g), ToByte(colour.b * tint.b), ToByte(colour.a * tint.a)},
        effect};
}

void Brush::Keep(const std::array<PaintPoint, 4>& quad, const Resource<Texture>& picture) {
    // Only the last range is compared, as joining an earlier one would change the order of
    // drawing.
    if (ranges.empty() || !(ranges.back().picture == picture)) ranges.push_back({picture, 0});
    ranges.back().count += 4;
    points.insert(points.end(), quad.begin(), quad.end());
}

void Brush::Add(const Area& pixels, const Resource<Texture>& picture, const Area& place, Colour tint) {
    if (pixels.IsEmpty()) return;
    if (!isUpright) {
        const auto around = [](const Area& area) {
            return std::array<Vec2, 4>{area.low, {area.high.x, area.low.y}, area.high, {area.low.x, area.high.y}};
        };
        // The corners go round in the same order for pixels and places, so each keeps its own
        // place on the picture.
        return Add(around(pixels), picture, around(place), tint);
    }
    const Area shown = pixels.Common(seen);
    if (shown.IsEmpty()) return;
    Area part = place;
    // The place is trimmed in proportion, or the picture would be squeezed: of pixels 0 to 100
    // seen from 25 on, a place from 0 to 1 starts at 0.25.
    if (!(shown == pixels)) {
        const Vec2 size = pixels.Size(), placed = place.Size();
        const auto toPlace = [&](Vec2 at) {
            return Vec2{place.low.x + placed.x * (at.x - pixels.low.x) / size.x,
                        place.low.y + placed.y * (at.y - pixels.low.y) / size.y};
        };
        part = {toPlace(shown.low), toPlace(shown.high)};
    }
    const PaintPoint first = MakePoint({shown.low.x, shown.low.y, 0}, part.low, tint);
    std::array<PaintPoint, 4> quad{first, first, first, first};
    // Corners go from low to high x, then up, then back, the order that the other Add takes too.
    quad[1].at.x = quad[2].at.x = shown.high.x;
    quad[2].at.y = quad[3].at.y = shown.high.y;
    quad[1].place.x = quad[2].place.x = part.high.x;
    quad[2].place.y = quad[3].place.y = part.high.y;
    Keep(quad, picture);
}

void Brush::Add(const std::array<Vec2, 4>& pixels, const Resource<Texture>& picture, const std::array<Vec2, 4>& places,
                Colour tint) {
    std::array<PaintPoint, 4> quad;
    bool isWhole = true;
    for (std::size_t i = 0; i < 4; ++i) {
        Vec3 at{pixels[i].x, pixels[i].y, 0};
        // Takes back the sharpness that ToPixels multiplied by, then places the point on the
        // canvas, where seen is measured.
        if (!isUpright) at = toCanvas.Point(at * (1 / sharpness));
        isWhole = isWhole && seen.Holds({at.x, at.y});
        quad[i] = MakePoint(at, places[i], tint);
    }
    // What is seen is a rectangle, so a quad with all four corners inside lies inside as a whole.
    if (isWhole) return Keep(quad, picture);
    std::vector<PaintPoint> shape(quad.begin(), quad.end());
    // Each cut works on what the last one left and can add a corner. A shape wholly outside ends
    // up empty, and the loop below keeps nothing.
    shape = CutBy(shape, [&](Vec3 at) { return at.x - seen.low.x; });
    shape = CutBy(shape, [&](Vec3 at) { return seen.high.x - at.x; });
    shape = CutBy(shape, [&](Vec3 at) { return at.y - seen.low.y; });
    shape = CutBy(shape, [&](Vec3 at) { return seen.high.y - at.y; });
    // Splits the shape into quads that share its first point. Five corners give 0, 1, 2, 3 and 0,
    // 3, 4, 4, where the repeated corner makes up for the missing one. Fewer than three give none.
    for (std::size_t i = 1; i + 1 < shape.size(); i += 2)
        Keep({shape[0], shape[i], shape[i + 1], shape[std::min(i + 2, shape.size() - 1)]}, picture);
}

}
