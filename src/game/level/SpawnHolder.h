// What each map has for the hunts on it.
#pragma once

#include "game/foundation/SingleInstances.h"

namespace game {

class SpawnHolder : public SceneComponent<SpawnHolder> {
public:
    // Places that it keeps free, with the way to look there.
    Ref<Object> bossSpawnPos;        // where a boss makes his entrance
    Ref<Object> postGameHeroPos;     // where the player's hunter stands after a hunt
    std::vector<Ref<Object>> hours;  // of its day: light and weather; a hunt's playerSpawnID picks one
    DESCRIBED(SpawnHolder)
};

}
