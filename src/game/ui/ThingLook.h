// Addons and perks look alike: a sign on a ground of their quality, in a kit/ThingSlot that may be closed or empty.
#pragma once

#include "game/armory/Quality.h"
#include "game/ui/GenericListItem.h"

namespace game {

void ShowLockedSlot(GenericListItem& slot, const StringData& whatOpensIt);
void ShowEmptySlot(GenericListItem& slot, bool isNext = false);  // next: it opens with what is being looked at
void ShowFilledSlot(GenericListItem& slot, const std::string& picture, Quality quality);

// A kit/ThingPicture, or any card with the same four: Ground, Icon, Pips, Rim.
void ShowThingPicture(const Object& place, const std::string& picture, Quality quality);
// A kit/ThingCard without its foot.
void ShowThingCard(const Object& card, const std::string& picture, Quality quality, const StringData& name,
                   const StringData& text);
void ShowNoThing(const Object& card);

}
