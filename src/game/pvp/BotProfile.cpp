/*
 * Turns a bot's table row into a rifle and character stats. The rifle follows from the row alone,
 * while rating and perks are drawn at random, so two calls of DrawStats can differ.
 */
#include "game/pvp/BotProfile.h"

#include "engine/core/Random.h"
#include "game/content/PerkContentData.h"
#include "game/content/PvpAIData.h"

namespace game {

OwnedGunData GetRifle(const PvpAIData& bot) {
    OwnedGunData gun(WeaponType::SniperRifle, bot.weaponId);
    for (PartState* part : {&gun.scopeUpgradeLvl, &gun.ammoUpgradeLvl, &gun.bodyUpgradeLvl, &gun.gripUpgradeLvl,
                            &gun.barrelUpgradeLvl, &gun.magazineUpgradeLvl})
        part->level = bot.upgradesLevel;
    return gun;
}

CharacterStats DrawStats(const PvpAIData& bot) {
    CharacterStats stats;
    // The upper end is not drawn itself, so it has to lie above the lower: 100 to 100 becomes 100
    // to 101 and gives 100.
    stats.eqRating = RandomWhole(bot.equipmentRatingMin, std::max(bot.equipmentRatingMax, bot.equipmentRatingMin + 1));
    std::vector<int> kinds = bot.perksId;
    for (int i = 0; i < bot.perkAmount && !kinds.empty(); ++i) {
        const auto kind = kinds.begin() + RandomWhole(0, int(kinds.size()));
        const int level = RandomWhole(bot.minPerkLevel, bot.maxPerkLevel + 1);
        // Fifteen ids to a kind: kind 3 at level 4 is (3 - 1) * 15 + 4 = 34. An id without a row
        // adds nothing but uses up the draw.
        if (const auto* perk = PermanentPerkContentData::Get((*kind - 1) * 15 + level)) stats.AddPerk(*perk);
        // Taken out of the copied list, so that no entry is drawn twice.
        kinds.erase(kind);
    }
    return stats;
}

}
