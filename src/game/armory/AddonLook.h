// How addons and their slots look wherever they are shown.
#pragma once

#include "game/ui/GenericListItem.h"

namespace game {

struct AddonContentData;
struct AddonSlotData;

std::string GetAddonPicture(const AddonContentData& addon);
void ShowAddonPicture(const Object& place, const AddonContentData& addon);  // a kit/ThingPicture
void ShowShine(const Object& picture, const AddonContentData& addon);       // light runs over those of rare quality
// A kit/ThingSlot. A closed one names the level that opens it; `isNext`: the one that is being looked at.
void ShowAddonSlot(GenericListItem& place, const AddonSlotData& slot, int slotID, bool isNext);

}
