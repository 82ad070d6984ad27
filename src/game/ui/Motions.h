#pragma once

#include "engine/canvas/Rectangle.h"

namespace game {

using namespace engine;

enum class Side { Left, Right };
Sequence SlideIn(Ref<Rectangle> pane, Side from, float seconds);  // from beyond the window, ever slower

}
