/*
 * Picks sprite names, frame and colour for an addon or its slot and passes them to ShowSlot or
 * ShowLockedSlot.
 */
#include "game/ui/AddonLook.h"

#include "engine/core/NamedValues.h"
#include "game/content/AddonContentData.h"
#include "game/content/StringManager.h"
#include "game/player/AddonSlotData.h"
#include "game/ui/QualityLook.h"

namespace game {

constexpr const char* ground = "slots/addon";

ThingLook GetAddonLook(const AddonContentData& addon) {
    // Quality is clamped to 1 to 5 for the frame's name alone; the colour takes it unclamped.
    return {ground, "goods/addon-" + std::to_string(int(addon.addonType)),
            "slots/frame-" + std::to_string(std::clamp(int(addon.quality), 1, 5)), QualityColour(addon.quality),
            addon.quality >= Quality::Rare};
}

void ShowAddonSlot(GenericListItem& place, const AddonSlotData& slot, int slotID, bool isNext) {
    // An addon wins over the slot's flags, and an open slot over isNext.
    if (const AddonContentData* addon = slot.GetAddon()) ShowSlot(place, GetAddonLook(*addon));
    else if (slot.unlocked) ShowSlot(place, {ground, "slots/empty", "", {}});
    else if (isNext) ShowSlot(place, {ground, "slots/next", "slots/frame-1", NamedColour("special")});
    else ShowLockedSlot(place, ground, StringManager::GetData("perk_level_short", {slotID + 1}));
}

}
