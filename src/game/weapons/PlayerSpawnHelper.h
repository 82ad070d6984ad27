// Puts fighters at the map's places: those objects with a PlayerMove, found by their Index. A hunt's number of a place
// tells its hour, too: 32 is place 2 at the hour 3, unless the map has a place 32.
#pragma once

#include "game/Precompiled.h"

namespace game {

class Fighter;
class PlayerMove;

class PlayerSpawnHelper : public Component {
public:
    void SpawnPlayer(int index);  // who looks where the mission wants it
    void SpawnPlayerOn(Fighter& fighter, int index);
    static Ref<PlayerMove> FindPlace(int index);    // another one, with a line in the log, when there is no such
    static Vec3 StandsAt(const PlayerMove& place);  // a little above the ground
    static void Face(Vec3 place);
    DESCRIBED(PlayerSpawnHelper)

protected:
    void Created() override;
};

}
