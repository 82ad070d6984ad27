/*
 * Reads how a bot plays and draws the rank that it shows. Perk levels arrive as one list and are
 * split into two bounds.
 */
#include "game/content/PvpAIData.h"

#include "engine/core/Random.h"

namespace game {

void PvpAIData::LoadData(const TSVRow& row) {
    std::vector<int> perkLevels;
    row.Read({{"ai_id", id},
              {"weapon_id", weaponId},
              {"upgrades_level", upgradesLevel},
              {"equipment_rating_min", equipmentRatingMin},
              {"equipment_rating_max", equipmentRatingMax},
              {"shoot_delay", shotDelay},
              {"rotation_speed", scanningRotationTime},
              {"aiming_time", aimingTime},
              {"scan_rate", fov},
              {"rotation_min_angle", minScanAngle},
              {"rotation_max_angle", maxScanAngle},
              {"scan_delay", scanDelay},
              {"pvp_ranks", pvpRanks},
              {"perk_amount", perkAmount},
              {"pvp_perks_id", perksId},
              {"pvp_perks_level", perkLevels}});
    // Only a list of exactly two sets the bounds, lowest first. An empty one leaves them as they
    // were without a report; any other length is reported and changes nothing.
    if (perkLevels.size() == 2) minPerkLevel = perkLevels[0], maxPerkLevel = perkLevels[1];
    else if (!perkLevels.empty()) row.Report("pvp_perks_level", "needs two numbers");
}

// The check for an empty list comes first, as there would be nothing to index; rank 2 stands in.
int PvpAIData::RandomPvPRank() const { return pvpRanks.empty() ? 2 : pvpRanks[RandomWhole(0, int(pvpRanks.size()))]; }

}
