/*
 * Activates the one of a map's hours whose index is given and deactivates the others.
 */
#include "game/level/SpawnHolder.h"

#include "engine/core/Describe.h"

namespace game {

// A number outside the list, such as -1, turns them all off.
void SpawnHolder::ShowHour(int hour) {
    for (std::size_t i = 0; i < hours.size(); ++i) hours[i]->SetActive(int(i) == hour);
}

DESCRIBE(SpawnHolder, Component) { FIELDS(bossSpawnPos, postGameHeroPos, hours); }

}
