/*
 * Turns sprites and lines into flat triangles that suit the view of the list they are drawn into.
 * Each Draw empties the renderer's own flat mesh, fills it with points in the world and hands it
 * over through Show. WorldBounds works without a view, so it has to leave room for what a camera
 * can turn.
 */
#include "engine/draw/DrawList.h"

#include "engine/core/Describe.h"

#include <algorithm>

namespace engine {

void FlatRenderer::Show(DrawList& list, const Texture* picture) { list.Add(*this, *MaterialOf(0), flat, picture); }

DESCRIBE(SpriteRenderer, Renderer) { FIELDS(picture, size, colour, facesCamera); }

Box SpriteRenderer::WorldBounds() const {
    // A sprite that faces the camera can lie in any direction, so half its diagonal counts on
    // every axis: a size of 3 by 4 gives 2.5.
    const float reach = facesCamera ? Length(size) / 2 : 0;
    const Vec3 half{std::max(size.x / 2, reach), std::max(size.y / 2, reach), reach};
    return Moved({-half, half}, Owner().Placement());
}

void SpriteRenderer::Draw(DrawList& list) {
    const Object& object = Owner();
    const Vec3 middle = object.Position(), scale = object.Scale();
    const Vec3 across = (facesCamera ? list.view.right : object.Right()) * (size.x * scale.x / 2);
    const Vec3 up = (facesCamera ? list.view.up : object.Up()) * (size.y * scale.y / 2);
    const auto point = [&](float x, float y) {
        return PaintPoint{middle + across * x + up * y, {(x + 1) / 2, (y + 1) / 2}, ToBytes(colour)};
    };
    flat.Clear();
    flat.AddQuad({point(-1, -1), point(1, -1), point(1, 1), point(-1, 1)});
    Show(list, picture.Pointer().get());
}

DESCRIBE(LineRenderer, Renderer) {
    FIELDS(points, startWidth, endWidth, startColour, endColour, picture, isLoop, isInWorld);
}

Box LineRenderer::WorldBounds() const {
    const float reach = std::max(startWidth, endWidth) / 2;
    const Vec3 half{reach, reach, reach}, here = Owner().Position();
    Box bounds{here, here};
    for (std::size_t i = 0; i < points.size(); ++i) {
        const Vec3 at = isInWorld ? points[i] : Owner().ToWorld(points[i]);
        // The first point replaces the object's position, which may be far from points given in
        // the world. Without points the box stays at that position.
        if (i == 0) bounds = {at, at};
        bounds.Include(at - half);
        bounds.Include(at + half);
    }
    return bounds;
}

void LineRenderer::Draw(DrawList& list) {
    flat.Clear();
    std::vector<Vec3> way = points;
    if (!isInWorld)
        for (Vec3& point : way) point = Owner().ToWorld(point);
    // The first point comes again at the end, so the closing stretch gets corners like any other.
    if (isLoop && way.size() > 2) way.push_back(way.front());
    if (way.size() < 2) return;

    float length = 0, gone = 0;
    for (std::size_t i = 1; i < way.size(); ++i) length += Distance(way[i - 1], way[i]);
    const std::size_t last = way.size() - 1;
    for (std::size_t i = 0; i <= last; ++i) {
        // Both ends of a loop are the same point and must get the same neighbours, or the seam
        // would gape. For A B C A both have C before and B after.
        const bool isJoined = isLoop && (i == 0 || i == last);
        const Vec3 before = isJoined ? way[last - 1] : way[i == 0 ? 0 : i - 1];
        const Vec3 after = isJoined ? way[1] : way[std::min(i + 1, last)];
        // At right angles to the line and to the sight from the eye, so the band shows its full
        // width.
        const Vec3 side = Normalized(Cross(Normalized(after - before), way[i] - list.view.eye));
        if (i > 0) gone += Distance(way[i - 1], way[i]);
        // The share of the way that is behind this point. A line without length stays at 0 instead
        // of dividing by zero.
        const float t = length > 0 ? gone / length : 0;
        const Vec3 half = side * (Blend(startWidth, endWidth, t) / 2);
        const auto colour = ToBytes(Blend(startColour, endColour, t));
        flat.points.push_back({way[i] - half, {t, 0}, colour});
        flat.points.push_back({way[i] + half, {t, 1}, colour});
        if (i == 0) continue;
        // Each point adds two corners, so the pair before begins at 2i - 2: for i = 1 the
        // triangles are 0 1 2 and 2 1 3.
        const unsigned first = unsigned(i) * 2 - 2;
        for (const unsigned corner : {0, 1, 2, 2, 1, 3}) flat.corners.push_back(first + corner);
    }
    Show(list, picture.Pointer().get());
}

}
