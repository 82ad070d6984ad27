// How perks and their slots look wherever they are shown.
#pragma once

#include "game/armory/Quality.h"
#include "game/ui/GenericItemList.h"

namespace game {

struct PerkContentData;

Quality GetPerkQuality(const PerkContentData& perk);  // by its level; cards that run out rise faster
std::string GetPerkPicture(const PerkContentData& perk);
void ShowPerkSlots(GenericItemList& slots);  // of kit/ThingSlot; opens those that the rating has reached

}
