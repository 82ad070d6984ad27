/*
 * Advances its own clock and samples noise by it into a two-axis offset.
 */
#include "game/weapons/CamSway.h"

#include "engine/core/Describe.h"

namespace game {

DESCRIBE(CamSway, Component) { FIELDS(swaySpeed, baseSwayAmount); }

void CamSway::Frame() {
    if (swaySpeed * speedMult == 0) return;
    time += swaySpeed * speedMult * FrameTime();
    // The second axis reads 100 further along, so that the two do not move alike.
    noise = Vec2{Noise(0, time) - 0.5f, Noise(0, time + 100) - 0.5f} * baseSwayAmount;
}

}
