// The calls in clips. For the players of this area.
#pragma once

#include "engine/animation/Clip.h"

namespace engine {

using Calls = std::vector<const Clip::Call*>;

// Those right where a player begins, and those that it passes on its way: in order, times in rounds of the clip.
Calls CallsAt(const Clip& clip, float start, bool isForwards);
Calls CallsBetween(const Clip& clip, float from, float to);

// Of the first component on the player's object that has the operation. A throw ends only this call.
void MakeCall(const Clip::Call& call, Component& player);

}
