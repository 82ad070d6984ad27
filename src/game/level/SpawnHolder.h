// What each map has for the hunts on it.
#pragma once

#include "game/foundation/SingleInstances.h"

namespace game {

class SpawnHolder : public SceneComponent<SpawnHolder> {
public:
    // Places that it keeps free, with the way to look there.
    Ref<Object> bossSpawnPos;     // where a boss makes his entrance
    Ref<Object> postGameHeroPos;  // where the player's hunter stands after a hunt
    // Of its day: light and weather. A hunt's playerSpawnID picks one, the room's name that of a match.
    std::vector<Ref<Object>> hours;
    void ShowHour(int hour);
    DESCRIBED(SpawnHolder)
};

}
