// What a weapon must be able to do in a mission, or better could. 0: no matter.
#pragma once

#include "game/content/BaseGunStats.h"
#include "game/content/TSVData.h"

namespace game {

struct MissionRequirementsData {
    int damage = 0, stability = 0, maxZoom = 0, magazine = 0;  // at least
    float reload = 0;                                          // at most, seconds
    float lifeDetection = 0;                                   // at least, seconds
    std::vector<int> tiers;                                    // one of them; empty: any
    bool isRequired = false;                                   // else only recommended

    void LoadRequired(const TSVRow& row);
    void LoadRecommended(const TSVRow& row);

    BaseGunStats GetStats() const;  // its numbers, as those of a weapon
    bool TestWeaponTier(int tier) const;
    bool RequireTier() const { return !tiers.empty(); }
    std::string GetTierRequiredString() const;  // "2", "2-3" or "[2, 3, 4]"
    std::string GetTierNumerals() const;        // "II" or "II–III"

private:
    void LoadData(const std::string& prefix, const TSVRow& row);
};

}
