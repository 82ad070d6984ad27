// Two places that each map keeps free, with the way to look there.
#pragma once

#include "game/foundation/SingleInstances.h"

namespace game {

class SpawnHolder : public SceneComponent<SpawnHolder> {
public:
    Ref<Object> bossSpawnPos;     // where a boss makes his entrance
    Ref<Object> postGameHeroPos;  // where the player's hunter stands after a hunt
    DESCRIBED(SpawnHolder)
};

}
