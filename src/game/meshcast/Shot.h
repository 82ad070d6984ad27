// What one bullet has met.
#pragma once

#include "engine/physics/Physics.h"
#include "game/content/HitBoxType.h"
#include "game/meshcast/DRCHitInfo.h"

namespace game {

struct Shot {
    std::optional<DRCHitInfo> firstHit;  // where it went through the skin
    std::optional<DRCHitInfo> bestHit;   // the organ that it is counted for
    std::optional<Hit> ground;           // where it ended when it met no body
    HitBoxType type = {};
    float modificator = 0;  // of the damage
};

}
