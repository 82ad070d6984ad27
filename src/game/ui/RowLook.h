#pragma once

#include "engine/core/Maths.h"

namespace game {

engine::Colour RowColour(int place, bool isOwn = false);  // of a list's row, from 0: every other one is darker

}
