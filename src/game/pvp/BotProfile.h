// What a row of the bots gives its bot: a rifle, and what his clothes and perks do.
#pragma once

#include "game/character/CharacterStats.h"
#include "game/player/OwnedGunData.h"

namespace game {

struct PvpAIData;

OwnedGunData GetRifle(const PvpAIData& bot);
CharacterStats DrawStats(const PvpAIData& bot);

}
