// How perks and their slots look wherever they are shown.
#pragma once

#include "game/content/PerkCategory.h"
#include "game/content/PerkTypes.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/ThingLook.h"

namespace game {

struct OwnedPerk;
struct PerkContentData;

// Of any category there is a ground and a frame alone; of no type it is an empty slot.
ThingLook GetPerkLook(PerkCategory category, PerkTypes type, int level);
ThingLook GetPerkLook(const PerkContentData& perk);
// Of kit/PerkSlot; opens those that the rating has reached.
void ShowPerkSlots(GenericItemList& slots, const Callback<int>& onClick);
void ShowPerkCard(const Object& card, const OwnedPerk& perk, int secondsLeft = 0);  // a kit/ThingCard
void ShowPerkCell(GenericListItem& cell, const OwnedPerk& perk);

}
