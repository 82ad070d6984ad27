/*
 * Answers questions about a slot's addon and exchanges addons with the backpack. The slot stores
 * only an id; its content is looked up at each question, and without any the checks are false.
 */
#include "game/player/AddonSlotData.h"

#include "engine/core/Describe.h"
#include "game/content/AddonContentData.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

const AddonContentData* AddonSlotData::GetAddon() const { return AddonContentData::Get(addonPlaced); }

bool AddonSlotData::IsQuality(Quality quality) const {
    const AddonContentData* addon = GetAddon();
    return addon && addon->quality == quality;
}

bool AddonSlotData::IsAddonType(AddonType type) const {
    const AddonContentData* addon = GetAddon();
    return addon && addon->addonType == type;
}

void AddonSlotData::SetAddon(int addonID) {
    addonPlaced = addonID;
    PlayerData::Prefs().itemsBackPack.UseAddon(addonID);
}

void AddonSlotData::RemoveAndReturnAddon() {
    // Empties the slot while its old id goes back, so a second call returns nothing.
    if (!IsEmpty()) PlayerData::Prefs().itemsBackPack.AddAddon(std::exchange(addonPlaced, -1), 1);
}

DESCRIBE(AddonSlotData) { FIELDS(slotID, unlocked, addonPlaced); }

}
