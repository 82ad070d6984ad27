// An addon: a kind and a quality, and what it changes at the weapon that carries it. Also the sum of several.
#pragma once

#include "game/content/AddonType.h"
#include "game/content/Quality.h"
#include "game/content/TSVData.h"

namespace game {

struct StringData;

struct AddonContentData {
    int id = 0;  // its place in the table: quality - 1 + 5 * (kind - 1)
    AddonType addonType = {};
    Quality quality = {};
    int diamondCost = 0;  // of taking it out of a slot
    float dmgMod = 0;     // percent of the gun's own damage; the others are added
    float maxZoomMod = 0, stabilityMod = 0, reloadMod = 0, magazineMod = 0, lifeDetectionMod = 0;

    void LoadData(const TSVRow& row);
    static const AddonContentData* Get(int id);  // none when there is no such
    void Sum(const AddonContentData& addonData);

    std::string AddonTypeString() const;
    std::string AddonQuality() const;
    StringData GetAddonName() const;
    std::string GetAddonDescription() const;
};

}
