// How perks and their slots look wherever they are shown.
#pragma once

#include "game/content/PerkCategory.h"
#include "game/content/PerkTypes.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/ThingLook.h"

#include <optional>

namespace game {

struct OwnedPerk;
struct PerkContentData;

// Category Any has only a ground and a frame; type None looks like an empty slot.
ThingLook GetPerkLook(PerkCategory category, PerkTypes type, int level);
ThingLook GetPerkLook(const PerkContentData& perk);
// Fills a list of kit/PerkSlots, and opens those that the player's rating has reached.
void ShowPerkSlots(GenericItemList& slots, const Callback<int>& onClick);
// A kit/ThingCard; secondsLeft: of one that runs out, once it lies in a slot.
void ShowPerkCard(const Object& card, const OwnedPerk& perk, std::optional<int> secondsLeft = {});
void ShowPerkCell(GenericListItem& cell, const OwnedPerk& perk);

}
