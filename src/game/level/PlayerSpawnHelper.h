// Puts the player at one of the map's places: those objects with a PlayerMove, found by their Index.
#pragma once

#include "game/foundation/SingleInstances.h"

namespace game {

class PlayerMove;

class PlayerSpawnHelper : public SceneComponent<PlayerSpawnHelper> {
public:
    void SpawnPlayer(int index);
    static void Face(Vec3 place);
    DESCRIBED(PlayerSpawnHelper)
};

}
