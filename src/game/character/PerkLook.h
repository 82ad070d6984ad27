// How perks and their slots look wherever they are shown.
#pragma once

#include "game/armory/Quality.h"
#include "game/ui/GenericItemList.h"

namespace game {

struct OwnedPerk;
struct PerkContentData;

Quality GetPerkQuality(const PerkContentData& perk);  // by its level; cards that run out rise faster
std::string GetPerkPicture(const PerkContentData& perk);
// Of kit/ThingSlot; opens those that the rating has reached.
void ShowPerkSlots(GenericItemList& slots, const Callback<int>& onClick);
void ShowPerkCard(const Object& card, const OwnedPerk& perk, int secondsLeft = 0);  // a kit/ThingCard
void ShowPerkCell(GenericListItem& cell, const OwnedPerk& perk);

}
