/*
 * Fills the same fields from either the "req_" or the "rec_" columns of a mission's row and marks
 * which of them it was. The result can be had as gun stats, tested against a weapon's tier or
 * written out as text.
 */
#include "game/content/MissionRequirementsData.h"

#include <algorithm>

namespace game {

void MissionRequirementsData::LoadRequired(const TSVRow& row) {
    LoadData("req_", row);
    isRequired = true;
}

void MissionRequirementsData::LoadRecommended(const TSVRow& row) {
    LoadData("rec_", row);
    isRequired = false;
}

void MissionRequirementsData::LoadData(const std::string& prefix, const TSVRow& row) {
    row.Read({{prefix + "damage", damage},
              {prefix + "stability", stability},
              {prefix + "max_zoom", maxZoom},
              {prefix + "magazine", magazine},
              {prefix + "reload", reload},
              {prefix + "life_detection", lifeDetection},
              {prefix + "tier", tiers}});
    // A cell with only 0 thus becomes an empty list, which TestWeaponTier passes for any tier. If
    // the 0 stayed, tiers 1 and up would be refused.
    std::erase(tiers, 0);
}

BaseGunStats MissionRequirementsData::GetStats() const {
    // Designated initialisers must keep the order in which BaseGunStats declares its fields.
    return {.maxZoom = float(maxZoom),
            .damage = float(damage),
            .stability = float(stability),
            .magazineSize = float(magazine),
            .reloadTime = reload,
            .lifeDetectionTime = lifeDetection};
}

bool MissionRequirementsData::TestWeaponTier(int tier) const {
    return tiers.empty() || std::ranges::find(tiers, tier) != tiers.end();
}

std::string MissionRequirementsData::GetTierNumerals() const {
    // The tier is the index, so place 0 is a filler. Tiers outside 1 to 5 are left out of the
    // text.
    constexpr const char* numerals[] = {"", "I", "II", "III", "IV", "V"};
    std::string text;
    for (const int tier : tiers)
        if (tier > 0 && tier < int(std::size(numerals)))
            text += (text.empty() ? "" : "–") + std::string(numerals[tier]);
    return text;
}

std::string MissionRequirementsData::GetTierRequiredString() const {
    // Two tiers are joined by a dash even if they aren't neighbours: 2 and 4 give "2-4".
    const bool isList = tiers.size() > 2;
    std::string text;
    for (const int tier : tiers) text += (text.empty() ? "" : isList ? ", " : "-") + std::to_string(tier);
    return isList ? "[" + text + "]" : text;
}

}
