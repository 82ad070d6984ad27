#pragma once

#include "engine/canvas/Rectangle.h"

namespace game {

using namespace engine;

// Moves a rectangle from there to its place, ever slower or evenly.
enum class Side { Left, Right };
Sequence SlideIn(Ref<Rectangle> pane, Vec2 from, float seconds);  // beside it
Sequence SlideIn(Ref<Rectangle> pane, Side from, float seconds);  // from beyond the window
Sequence SlideEvenly(Ref<Rectangle> pane, Vec2 from, float seconds);

}
