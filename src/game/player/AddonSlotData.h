// One addon slot of an owned weapon. Taking an addon in or out moves it from or to the backpack.
#pragma once

#include "game/content/AddonType.h"
#include "game/content/Quality.h"

namespace game {

struct AddonContentData;

struct AddonSlotData {
    int slotID = -1;
    bool unlocked = false;
    int addonPlaced = -1;  // its id; -1: empty

    bool IsEmpty() const { return addonPlaced == -1; }
    bool IsQuality(Quality quality) const;
    bool IsAddonType(AddonType type) const;
    const AddonContentData* GetAddon() const;  // none when empty, or no longer part of the content

    void SetAddon(int addonID);  // what was there before is lost
    void RemoveAndReturnAddon();
    DESCRIBED(AddonSlotData)
};

}
