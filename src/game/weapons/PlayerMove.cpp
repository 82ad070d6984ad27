/*
 * Hands a place's aim limits to the player's view and tells which other places can be seen from
 * it. Sees goes by the list of hidden places, Glimpses also tries rays between the two.
 */
#include "game/weapons/PlayerMove.h"

#include "game/foundation/Ground.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/PlayerSpawnHelper.h"

#include "engine/core/Describe.h"

namespace game {

// Directions without an override keep the limits the view already has.
void PlayerMove::TryRestrictRotation(FPSController& view) const {
    if (overrideRotation && overrideVerticalRotation)
        view.SetAimArea(leftMaxRotation, rightMaxRotation, downMaxRotation, upMaxRotation);
    else if (overrideRotation) view.SetAimAreaHorizontal(leftMaxRotation, rightMaxRotation);
    else if (overrideVerticalRotation) view.SetAimAreaVertical(downMaxRotation, upMaxRotation);
}

bool PlayerMove::Sees(int index) const { return std::ranges::find(hiddenPlaces, index) == hiddenPlaces.end(); }

// The list is asked first, as it is cheap. Otherwise up to 75 rays follow, five starts by five
// ends by three body heights, and the first free one settles it.
bool PlayerMove::Glimpses(const PlayerMove& place) const {
    if (Sees(place.Index)) return true;
    constexpr Vec3 eye{-0.17f, 1.77f, -0.17f};  // of who looks there
    constexpr float parts[] = {0, 0.25f, 0.5f, 0.75f, 1}, body[] = {0.3f, 1.1f, 1.56f};
    const auto aside = [](const PlayerMove& at, float part) {  // from his left end to the right one
        // With 2 to the left and 4 to the right, part 0.25 stands at -0.5.
        return at.Owner().Rotation() * Vec3{Blend(-at.distanceLeft, at.distanceRight, part), 0, 0};
    };
    const Vec3 feet = PlayerSpawnHelper::StandsAt(*this), there = PlayerSpawnHelper::StandsAt(place);
    // The eye's offset is turned towards the other place on the level, so a difference in height
    // doesn't tilt it.
    const Vec3 here = feet + Quat::Looking({there.x - feet.x, 0, there.z - feet.z}) * eye;
    for (const float from : parts)
        for (const float to : parts)
            for (const float height : body) {
                const Vec3 start = here + aside(*this, from);
                const Vec3 way = there + aside(place, to) + Vec3{0, height, 0} - start;
                // Stops 0.4 short of the body, so that what touches that point doesn't count as
                // cover.
                if (!CastRay({start, Normalized(way)}, Length(way) - 0.4f, sceneLayers)) return true;
            }
    return false;
}

DESCRIBE(PlayerMove, Component) {
    FIELDS(Index, distanceLeft, distanceRight, overrideRotation, leftMaxRotation, rightMaxRotation,
           overrideVerticalRotation, upMaxRotation, downMaxRotation, overrideStartXRotation, startXRot, startYRot,
           raycastHeight, axisObject, surroundings, botLeftMaxRotation, botRightMaxRotation, botUpMaxRotation,
           botDownMaxRotation, hiddenPlaces);
}

}
