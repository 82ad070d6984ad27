// The calls in clips. For the players of this area.
#pragma once

#include "engine/animation/Clip.h"

namespace engine {

// Those that a player passes on its way, in order; times in rounds of the clip. A player that has just begun at
// `from` also passes those right there.
std::vector<const Clip::Call*> CallsBetween(const Clip& clip, float from, float to, bool hasJustBegun);

// Of the first component on the player's object that has the operation. A throw ends only this call.
void MakeCall(const Clip::Call& call, Component& player);

}
