// Lets a limb of two bones reach for a place: a hand for a rifle, a foot for the ground.
#pragma once

#include "engine/core/Object.h"

namespace engine {

// Turns the upper and the lower bone so that the end comes to the place, or as near as it can. The limb keeps the
// side to which it bends. A share below 1 goes only a part of the way.
void Reach(Object& upper, Object& lower, Object& end, Vec3 place, float share = 1);

}
