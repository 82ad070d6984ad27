/*
 * On creation a fighter marked as local enters itself as the level's player; if several are
 * marked, the last one created stays.
 */
#include "game/weapons/Fighter.h"

#include "engine/core/Describe.h"
#include "game/level/Level.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/GunController.h"
#include "game/weapons/HeroAim.h"
#include "game/weapons/PlayerMoveController.h"

namespace game {

DESCRIBE(Fighter, Component) { FIELDS(isLocal, body, aim, rifle, steps); }

void Fighter::Created() {
    if (isLocal) Level::Current()->player = this;
}

}
