/*
 * Puts an addon's picture, quality and gloss onto its place in the interface, and decides whether
 * a slot is drawn as filled, empty or locked.
 */
#include "game/armory/AddonLook.h"

#include "engine/core/NamedValues.h"
#include "game/armory/AddonContentData.h"
#include "game/armory/AddonSlotData.h"
#include "game/ui/StringManager.h"
#include "game/ui/ThingLook.h"

namespace game {

std::string GetAddonPicture(const AddonContentData& addon) {
    return "goods/addon-" + std::to_string(int(addon.addonType));
}

void ShowShine(const Object& picture, const AddonContentData& addon) {
    picture.FindChild("Gloss")->SetActive(addon.quality >= Quality::Epic);
}

void ShowAddonPicture(const Object& place, const AddonContentData& addon) {
    ShowThingPicture(place, GetAddonPicture(addon), addon.quality);
    ShowShine(place, addon);
}

// An addon counts before the lock state. Without one, the next slot is drawn as empty even if it
// isn't unlocked yet. slotID counts from zero, so slot 2 shows level 3.
void ShowAddonSlot(GenericListItem& place, const AddonSlotData& slot, int slotID, bool isNext) {
    const StringData level = StringManager::GetData("perk_level_short", {slotID + 1});
    const AddonContentData* addon = slot.GetAddon();
    place.SetLabelColor(0, NamedColour(isNext ? "special" : "quietText"));
    if (addon) {
        ShowFilledSlot(place, GetAddonPicture(*addon), addon->quality);
        ShowShine(*place.Owner().FindChild("Filled"), *addon);
    } else if (slot.unlocked || isNext) ShowEmptySlot(place, isNext);
    else ShowLockedSlot(place, level);
    // Set last, so the next slot shows its level whether it is filled or empty.
    if (isNext) place.SetLabel(0, level);
}

}
