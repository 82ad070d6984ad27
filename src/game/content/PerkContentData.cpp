/*
 * Fills perk cards from table rows and turns them into a quality, a name and a description. Both
 * derived loaders share the base one, which reads the common columns, and then set the category
 * that GetPerkQuality needs. Get looks the finished rows up in GameDataHolder.
 */
#include "game/content/PerkContentData.h"

#include "game/content/GameDataHolder.h"
#include "game/content/StringManager.h"

namespace game {

// Any category but Permanent takes the quick scale: levels 1 and 2 are Uncommon, 3 Rare, 4 Epic, 5
// and above Legendary. A permanent card at level 5 is still Uncommon.
Quality GetPerkQuality(PerkCategory category, int level) {
    const int step = category != PerkCategory::Permanent ? std::clamp(level - 2, 0, 3)
                     : level >= 15                       ? 3
                     : level >= 10                       ? 2
                     : level >= 6                        ? 1
                                                         : 0;
    return Quality(int(Quality::Uncommon) + step);
}

void PerkContentData::LoadData(const TSVRow& row, const std::string& prefix) {
    // The prefix picks the columns of the effects, while the three ids have the same column names
    // for both kinds.
    row.Read({{"id", id},
              {"level_id", levelId},
              {"perk_id", type},
              {prefix + "passive_effect", passiveEffect},
              {prefix + "proc_chance", procChance},
              {prefix + "proc_effect", procEffect},
              {prefix + "proc_effect_duration", procDuration}});
}

void PermanentPerkContentData::LoadData(const TSVRow& row) {
    PerkContentData::LoadData(row, "");
    cat = PerkCategory::Permanent;
}

void TemporaryPerkContentData::LoadData(const TSVRow& row) {
    PerkContentData::LoadData(row, "temporary_");
    cat = PerkCategory::Temporary;
    // The column counts minutes and the field seconds, so 30 becomes 1800. Scaling only after a
    // successful read leaves the default alone.
    if (row.Read("temporary_perk_duration", TemporaryDuration)) TemporaryDuration *= 60;
}

const PermanentPerkContentData* PermanentPerkContentData::Get(int id) {
    return global<GameDataHolder>().permanentPerks.Find(id);
}
const TemporaryPerkContentData* TemporaryPerkContentData::Get(int id) {
    return global<GameDataHolder>().temporaryPerks.Find(id);
}

StringData PerkContentData::GetNameData() const {
    return StringManager::GetData("perk_name_" + std::to_string(int(type)));
}

StringData PerkContentData::GetDescriptionData() const {
    using enum PerkTypes;
    // The numbers go to the text in the order given here, so a new type needs them in the order
    // its text expects. None, or a value outside the enum, gives empty data.
    switch (type) {
    case None: return {};
    case RankedPerk: return StringManager::GetData("perk_desc_survival", {passiveEffect});
    case TokenPerk: return StringManager::GetData("perk_desc_extermination", {passiveEffect});
    case GoldDigger: return StringManager::GetData("perk_desc_gold", {passiveEffect});
    case WakeUp: return StringManager::GetData("perk_desc_respawn", {passiveEffect});
    case TimeWarp: return StringManager::GetData("perk_desc_qte", {passiveEffect});
    case FastHands: return StringManager::GetData("perk_desc_reload", {procChance});
    case FreezingShot: return StringManager::GetData("perk_desc_slow", {procChance, procEffect});
    case Headhunter: return StringManager::GetData("perk_desc_headshot", {procChance});
    case MultiShot: return StringManager::GetData("perk_desc_multishot", {procChance});
    case ToughSkin: return StringManager::GetData("perk_desc_dmg_reduction", {procChance, procEffect});
    case Hemorrage: return StringManager::GetData("perk_desc_bleed", {procChance, procEffect, procDuration});
    case BullsEye: return StringManager::GetData("perk_desc_crit", {procChance});
    }
    return {};
}

}
