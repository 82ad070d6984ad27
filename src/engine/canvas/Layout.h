// Rectangles that place or measure themselves. Derive from CanvasPart for layouts of the game's own.
#pragma once

#include "engine/canvas/Rectangle.h"

namespace engine {

class Line : public CanvasPart {  // places its children in a row or a column
public:
    bool isColumn = false, isReversed = false;
    float gap = 0, left = 0, right = 0, top = 0, bottom = 0;
    Vec2 align{0, 1};                              // of the children in what is left: 0 left or bottom
    bool setsWidth = true, setsHeight = true;      // to what each child wants
    bool fillsWidth = false, fillsHeight = false;  // what is left over goes to the children

    Wish GetWish(Axis axis) const override;
    void PlaceChildren(Axis axis) override;
    bool IsLayout() const override { return true; }
    DESCRIBED(Line)
};

class Grid : public CanvasPart {
public:
    Vec2 cell{100, 100}, gap;
    float left = 0, right = 0, top = 0, bottom = 0;
    int columns = 0;  // 0: as many as fit
    Vec2 align{0, 1};

    Wish GetWish(Axis axis) const override;
    void PlaceChildren(Axis axis) override;
    bool IsLayout() const override { return true; }
    DESCRIBED(Grid)

private:
    int CountColumns(int children) const;
};

class Flow : public CanvasPart {  // places its children in lines, as a text its words
public:
    Vec2 gap;
    float left = 0;

    Wish GetWish(Axis axis) const override;
    void PlaceChildren(Axis axis) override;
    bool IsLayout() const override { return true; }
    DESCRIBED(Flow)
};

class FitSize : public CanvasPart {  // takes the size that its content wants
public:
    bool width = false, height = false;

    void SetOwnSize(Axis axis) override;
    bool IsLayout() const override { return true; }
    DESCRIBED(FitSize)
};

class WantedSize : public CanvasPart {  // what layouts give it; below 0: what its content wants
public:
    Vec2 least{-1, -1}, wanted{-1, -1}, share{-1, -1};
    bool isIgnored = false;  // by layouts: keeps its place
    DESCRIBED(WantedSize)
};

class SafeArea : public CanvasPart {  // keeps away from what a notch covers; the given edges are added
public:
    float left = 0, right = 0, top = 0, bottom = 0;

    void SetOwnSize(Axis axis) override;
    DESCRIBED(SafeArea)
};

}
