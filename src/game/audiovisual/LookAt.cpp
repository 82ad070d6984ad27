/*
 * Turns its owner towards another object late in each frame, and leaves it alone while none is
 * set.
 */
#include "game/audiovisual/LookAt.h"

#include "engine/core/Describe.h"

namespace game {

DESCRIBE(LookAt, Component) { FIELDS(point); }

void LookAt::SetPoint(const Ref<Object>& wanted) {
    point = wanted;
    LateFrame();
}

void LookAt::LateFrame() {
    if (point) Owner().LookAt(point->Position());
}

}
