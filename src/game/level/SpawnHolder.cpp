#include "game/level/SpawnHolder.h"

#include "engine/core/Describe.h"

namespace game {

DESCRIBE(SpawnHolder, Component) { FIELDS(bossSpawnPos, postGameHeroPos, hours); }

}
