/*
 * Loads the camouflages and decals and words their buffs. PatternContent reads the columns that
 * both share, and each kind then adds its own buff type and the id of its look. A description is
 * chosen by the buff type and filled with the buff's amount.
 */
#include "game/content/PatternContent.h"

#include "game/content/GameDataHolder.h"
#include "game/content/StringManager.h"

#include <cmath>

namespace game {

ENUM_NAMES(PvPCamouflageContent::BuffType, None, DmgBoost, FireRate)
ENUM_NAMES(PvPDecalContent::BuffType, None, GearRating, RespawnTime)

void PatternContent::LoadData(const TSVRow& row) {
    // The table gives hours, perhaps with a fraction, and the game keeps whole seconds: 1.5
    // becomes 5400.
    float hours = 0;
    row.Read({{"id", id},
              {"buff_amount", buffAmount},
              {"buff_duration", hours},
              {"pvp_rank_req", pvpRankRequired},
              {"cost_id", costId},
              {"cost_amount", cost}});
    Duration = int(std::lround(hours * 3600));
    // A cost of 0 passes; only a negative one is reported. The values stay as read in either case.
    if (cost < 0) row.Report("cost_amount", "is missing, so nobody can buy this");
    // Tested after rounding, so 0.0001 hours, which is 0.36 seconds, counts as missing too.
    if (Duration <= 0) row.Report("buff_duration", "is missing, so nobody can buy this");
}

void PvPCamouflageContent::LoadData(const TSVRow& row) {
    // The base's method is hidden by this one, so without this call the id, cost and duration
    // would not be read.
    PatternContent::LoadData(row);
    row.Read({{"buff_type", buffType}, {"pattern_id", patternId}});
}

void PvPDecalContent::LoadData(const TSVRow& row) {
    PatternContent::LoadData(row);
    row.Read({{"buff_type", buffType}, {"decal_id", decalId}});
}

const PvPCamouflageContent* PvPCamouflageContent::Get(int id) { return global<GameDataHolder>().camouflages.Find(id); }
const PvPDecalContent* PvPDecalContent::Get(int id) { return global<GameDataHolder>().decals.Find(id); }

StringData PvPCamouflageContent::GetDesription() const {
    // The text numbers run against the order of the enum names: FireRate is listed after DmgBoost
    // but has the first text. Other types give an empty text.
    switch (buffType) {
    case BuffType::FireRate: return StringManager::GetData("camouflage_stat1", {buffAmount});
    case BuffType::DmgBoost: return StringManager::GetData("camouflage_stat2", {buffAmount});
    default: return {};
    }
}

StringData PvPDecalContent::GetDesription() const {
    // Here too the type that is listed last, RespawnTime, has the first text.
    switch (buffType) {
    case BuffType::RespawnTime: return StringManager::GetData("emblem_stat1", {buffAmount});
    case BuffType::GearRating: return StringManager::GetData("emblem_stat2", {buffAmount});
    default: return {};
    }
}

}
