// Rectangles that place or measure themselves.
#pragma once

#include "engine/canvas/Rectangle.h"

namespace engine {

class Line : public Component {  // places its children in a row or a column
public:
    bool isColumn = false, isReversed = false;
    float gap = 0, left = 0, right = 0, top = 0, bottom = 0;
    Vec2 align{0, 1};                          // of the children in what is left: 0 left or bottom
    bool setsWidth = true, setsHeight = true;  // to what each child wants
    bool fillsWidth = false, fillsHeight = false;
    DESCRIBED(Line)
};

class Grid : public Component {
public:
    Vec2 cell{100, 100}, gap;
    float left = 0, right = 0, top = 0, bottom = 0;
    int columns = 0;  // 0: as many as fit
    DESCRIBED(Grid)
};

class FitSize : public Component {  // takes the size that its content wants
public:
    bool width = false, height = false;
    DESCRIBED(FitSize)
};

class WantedSize : public Component {  // what layouts give it; below 0: what its content wants
public:
    Vec2 least{-1, -1}, wanted{-1, -1}, share{-1, -1};
    bool isIgnored = false;
    DESCRIBED(WantedSize)
};

}
