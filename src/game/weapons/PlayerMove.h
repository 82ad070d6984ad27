// A place of the map where the player may stand: how far he can step aside, and where he can look.
#pragma once

#include "game/Precompiled.h"

namespace game {

class FPSController;

class PlayerMove : public Component {
public:
    int Index = 0;
    float distanceLeft = 3, distanceRight = 3;
    bool overrideRotation = false;
    float leftMaxRotation = 0, rightMaxRotation = 0;
    bool overrideVerticalRotation = false;
    float upMaxRotation = 0, downMaxRotation = 0;
    // The same for one whom the computer plays: degrees to each side.
    float botLeftMaxRotation = 0, botRightMaxRotation = 0;
    float botUpMaxRotation = 0, botDownMaxRotation = 0;
    std::vector<int> hiddenPlaces;  // that can't be seen from here, by their Index
    bool overrideStartXRotation = false;
    float startXRot = 0;
    float startYRot = 0;        // in a match: so far to the right of his place's own way he looks at first
    bool raycastHeight = true;  // he stands on the ground below
    Ref<Object> axisObject;     // which way he looks at first; as the place itself when left out
    Ref<Object> surroundings;   // shown only while he stands here

    void TryRestrictRotation(FPSController& view) const;
    bool Sees(int index) const;                    // that place
    bool Glimpses(const PlayerMove& place) const;  // once both have stepped aside, or even without
    DESCRIBED(PlayerMove)
};

}
