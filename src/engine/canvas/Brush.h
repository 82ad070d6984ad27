// Takes what a graphic draws, as flat pictures in pixels, cuts it at the masks and keeps it for the graphics card.
#pragma once

#include "engine/canvas/Rectangle.h"
#include "engine/draw/Paint.h"
#include "engine/text/Atlas.h"

namespace engine {

class Brush {
public:
    struct Range {  // consecutive points with the same picture
        Resource<Texture> picture;
        int count = 0;
    };
    struct Ground {  // what a graphic is drawn on
        Area area;   // of its rectangle, from the pivot
        Matrix toCanvas;
        Area seen;  // of the canvas's pixels
        float alpha = 1;
        bool operator==(const Ground&) const = default;
    };
    Brush(const Ground& ground, Colour colour, Vec2 effect, std::vector<PaintPoint>& points,
          std::vector<Range>& ranges);

    const Area area;
    float sharpness;         // pixels a unit
    bool isGrowing = false;  // or shrinking: the graphic is drawn once more when its size rests

    // The pixels that this brush draws in: those of the screen, before any turn. Turned graphics are turned at the end.
    Vec2 ToPixels(Vec2 local) const;
    Area ToPixels(const Area& local) const;  // rounded, so that edges are sharp

    // Places on the picture go from its lower left corner to its upper right one.
    void Add(const Area& pixels, const Resource<Texture>& picture, const Area& place, Colour tint = {});
    void Add(const std::array<Vec2, 4>& pixels, const Resource<Texture>& picture, const std::array<Vec2, 4>& places,
             Colour tint = {});
    void Add(const Area& pixels, const Atlas::Piece& piece, Colour tint = {}) {
        Add(pixels, piece.page, {piece.low, piece.high}, tint);
    }

    void Cut(const Area& pixels) { seen = seen.Common(pixels); }  // not for turned graphics

    Colour colour;  // of the graphic, all parents' alpha included

private:
    void Keep(const std::array<PaintPoint, 4>& quad, const Resource<Texture>& picture);
    PaintPoint MakePoint(Vec3 at, Vec2 place, Colour tint) const;

    const Matrix toCanvas;
    Area seen;
    bool isUpright;
    std::array<unsigned char, 4> effect;
    std::vector<PaintPoint>& points;
    std::vector<Range>& ranges;
};

}
