// Addons and perks stand in slots: a ground, a picture, and a frame before both. A slot may be closed or empty.
#pragma once

#include "game/content/Quality.h"
#include "game/ui/GenericListItem.h"

namespace game {

struct ThingLook {
    std::string ground, picture, frame;  // sprites; a slot that holds nothing has no frame
    Colour frameColour;
    bool shines = false;  // light runs over it
};

void ShowThingPicture(const Object& place, const ThingLook& look);  // a kit/ThingPicture

// Fill a kit/ThingSlot or PerkSlot. A closed slot names what opens it.
void ShowSlot(GenericListItem& slot, const ThingLook& look);
void ShowLockedSlot(GenericListItem& slot, const std::string& ground, const StringData& whatOpensIt);

// A kit/ThingCard without its foot.
void ShowThingCard(const Object& card, const ThingLook& look, Quality quality, const StringData& name,
                   const StringData& text);
void ShowNoThing(const Object& card);

}
