// How addons and their slots look wherever they are shown.
#pragma once

#include "game/ui/ThingLook.h"

namespace game {

struct AddonContentData;
struct AddonSlotData;

ThingLook GetAddonLook(const AddonContentData& addon);
// Fills a kit/ThingSlot. A closed slot names the level that opens it; `isNext`: the next one to open.
void ShowAddonSlot(GenericListItem& place, const AddonSlotData& slot, int slotID, bool isNext);

}
