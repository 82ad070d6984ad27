/*
 * Describes a place where the player can stand: how far the view may turn from there and which
 * other places are hidden from it.
 */
#include "game/level/PlayerMove.h"

#include "game/weapons/FPSController.h"

#include "engine/core/Describe.h"

namespace game {

// Each axis is limited only if its override flag is set. With neither flag the view isn't touched
// and keeps the limits it had before.
void PlayerMove::TryRestrictRotation(FPSController& view) const {
    if (overrideRotation && overrideVerticalRotation)
        view.SetAimArea(leftMaxRotation, rightMaxRotation, downMaxRotation, upMaxRotation);
    else if (overrideRotation) view.SetAimAreaHorizontal(leftMaxRotation, rightMaxRotation);
    else if (overrideVerticalRotation) view.SetAimAreaVertical(downMaxRotation, upMaxRotation);
}

bool PlayerMove::Sees(int index) const { return std::ranges::find(hiddenPlaces, index) == hiddenPlaces.end(); }

DESCRIBE(PlayerMove, Component) {
    FIELDS(Index, distanceLeft, distanceRight, overrideRotation, leftMaxRotation, rightMaxRotation,
           overrideVerticalRotation, upMaxRotation, downMaxRotation, overrideStartXRotation, startXRot, raycastHeight,
           axisObject, surroundings, botOverrideRotation, botLeftMaxRotation, botRightMaxRotation,
           botOverrideVerticalRotation, botUpMaxRotation, botDownMaxRotation, hiddenPlaces);
}

}
