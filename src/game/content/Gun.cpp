/*
 * Fills the three weapon dictionaries from two tables and answers for the prices, levels, stats
 * and texts of one weapon. LoadGuns must run first: it checks the rows, replaces the dictionaries
 * and gives each weapon its level steps, still without costs. LoadBlueprints then fills those
 * steps in place, so it has to follow each new load of the weapons. The getters work from the
 * fields at each call and change nothing.
 */
#include "game/content/Gun.h"

#include "game/content/BaseGunStats.h"
#include "game/content/CountedRows.h"
#include "game/content/GameDataHolder.h"
#include "game/content/RemoteConfigHelper.h"
#include "game/content/StringManager.h"
#include "game/content/WeaponPart.h"
#include "game/foundation/Constants.h"

#include <algorithm>
#include <cmath>

namespace game {

// Null for a type without a dictionary of its own. LoadBlueprints tests for that; LoadGuns need
// not, as CountOf gives 0 for the same types and their rows are dropped. A new type needs a case
// in both.
static Gun::Guns* OfType(WeaponType type, Gun::Guns& sniperRifles, Gun::Guns& shotguns, Gun::Guns& assaultRifles) {
    switch (type) {
    case WeaponType::SniperRifle: return &sniperRifles;
    case WeaponType::Shotgun: return &shotguns;
    case WeaponType::AssaultRifle: return &assaultRifles;
    default: return nullptr;
    }
}

// As many as a player's state has records for.
static int CountOf(WeaponType type) {
    switch (type) {
    case WeaponType::SniperRifle: return Constants::SNIPER_RIFLES_COUNT;
    case WeaponType::Shotgun: return Constants::SHOTGUNS_COUNT;
    case WeaponType::AssaultRifle: return Constants::ASSAULT_RIFLES_COUNT;
    default: return 0;
    }
}

void Gun::LoadData(const TSVRow& row) {
    int resistance = 0;
    row.Read({{"gun_id", gunID},
              {"gun_type", weaponType},
              {"gun_order", gunOrder},
              {"gun_tier", gunTier},
              {"cost_id1", cost1Id},
              {"cost_quant1", cost1Quant},
              {"cost_id2", cost2Id},
              {"cost_quant2", cost2Quant},
              {"dmg", damage},
              {"dmg_water", damageUnderwater},
              {"max_zoom", maxZoom},
              {"infravision", lifeDetectionTime},
              {"stability", stability},
              {"cs", magazineSize},
              {"reload_clip", reloadTime},
              {"reload_bullet", boltTime},
              {"bolt_spd", boltSpeed},
              {"shoot_spd", shootSpeed},
              {"reload_zoom_spd", reloadZoomedSpeed},
              {"reload_unzoom_spd", reloadUnzoomedSpeed},
              {"slot_size", maxAddonSlots},
              {"shell_capacity", projectiles},
              {"shotgun_accuracy", shotAccuracy},
              {"recoil_scale_up", recoilRiseSpeed},
              {"recoil_scale_down", recoilCalmSpeed},
              {"max_recoil", maxRecoil},
              {"water_ressistance", resistance},
              {"maxed_max_zoom", maxedMaxZoom},
              {"maxed_infravision", maxedInfravisionTime},
              {"maxed_dmg", maxedDamage},
              {"maxed_stability", maxedStability},
              {"maxed_cs", maxedMagazineSize},
              {"maxed_reload_clip", maxedReloadTime}});
    waterRessistance = resistance != 0;
    std::vector<int> mapLock;
    // One number or three are reported and both limits stay 0: the two are set together or not at
    // all.
    if (row.Read("map_lock", mapLock)) {
        if (mapLock.size() == 2) mapLockMin = mapLock[0], mapLockMax = mapLock[1];
        else row.Report("map_lock", "needs two numbers");
    }
    premiumGun = std::ranges::find(Constants::premiumGunsArray, gunID) != std::end(Constants::premiumGunsArray);
    if (maxAddonSlots > Constants::MOST_WEAPON_LEVELS) {
        row.Report("slot_size", "is more than a weapon can have");
        maxAddonSlots = Constants::MOST_WEAPON_LEVELS;
    }
    // Level 1 needs no step: 4 slots give 3 entries, for levels 2 to 4. With 0 slots the bare
    // difference of -1 would become a huge size, hence the lower bound.
    weaponLevels.resize(std::max(maxAddonSlots - 1, 0));
}

void Gun::LoadGuns(const TSVData& table, Guns& sniperRifles, Guns& shotguns, Guns& assaultRifles) {
    Rows<Gun> rows;
    for (const TSVRow& row : table) {
        if (row.IsEmpty()) continue;
        Gun gun;
        gun.LoadData(row);
        const auto isSame = [&](const auto& other) {
            return other.second.weaponType == gun.weaponType && other.second.gunID == gun.gunID;
        };
        // The first check that fails drops the whole row. Ids are unique only within a type:
        // shotgun 1 and sniper rifle 1 can both stay.
        const int count = CountOf(gun.weaponType);
        if (count == 0) row.Report("gun_type", "is no weapon type");
        else if (gun.gunID < 1 || gun.gunID > count) row.Report("gun_id", "must be 1 to " + std::to_string(count));
        else if (std::ranges::any_of(rows, isSame)) row.Report("gun_id", "stands here a second time");
        else rows.emplace_back(&row, std::move(gun));
    }
    CheckOrders(rows, &Gun::weaponType, &Gun::gunOrder, "gun_order");
    sniperRifles = shotguns = assaultRifles = {};
    for (auto& [row, gun] : rows)
        (*OfType(gun.weaponType, sniperRifles, shotguns, assaultRifles))[gun.gunID] = std::move(gun);
}

void Gun::LoadBlueprints(const TSVData& table, Guns& sniperRifles, Guns& shotguns, Guns& assaultRifles) {
    for (const TSVRow& row : table) {
        if (row.IsEmpty()) continue;
        int id = row.HasColumn("gun_id") ? 0 : -1;  // a slip there costs no other row
        WeaponType type = WeaponType::All;
        row.Read({{"gun_id", id}, {"gun_type", type}});
        // Without the column no row can name its weapon, so the first filled row ends the load. An
        // id of 0 costs just its own row, since LoadGuns takes ids from 1 and none is found.
        if (id == -1) break;
        Guns* const guns = OfType(type, sniperRifles, shotguns, assaultRifles);
        if (!guns) continue;
        Gun* const gun = guns->Find(id);
        if (!gun) {
            row.Report("gun_id", "there is no such weapon");
            continue;
        }
        // The weapon's own steps decide how many columns are read. Entry 0 takes levelup_2,
        // levelup_wait_2 and Levelup2_skip_wait_cost_id2; the capital L belongs to the column's
        // name.
        for (std::size_t i = 0; i < gun->weaponLevels.size(); ++i) {
            const std::string level = std::to_string(i + 2);
            WeaponLevel& step = gun->weaponLevels[i];
            row.Read("levelup_" + level, step.blueprintsCost);
            row.Read("levelup_wait_" + level, step.waitTime);
            row.Read("Levelup" + level + "_skip_wait_cost_id2", step.skipCost);
        }
    }
}

// Without a price a level counts as the last one, as the armory says.
std::optional<WeaponLevel> Gun::GetNextWeaponLevel(int currentLevel) const {
    // With 3 entries, level 3 takes entry 2, which leads to level 4; level 4 is the last and gets
    // none, as do 0 and below.
    if (currentLevel < 1 || currentLevel > int(weaponLevels.size())) return {};
    const WeaponLevel& next = weaponLevels[currentLevel - 1];
    return next.blueprintsCost > 0 ? std::optional(next) : std::nullopt;
}

// cost1Quant keeps the table's price and the multiplier comes in at each call, so callers must not
// apply it again.
int Gun::GetSoftPrice() const { return RemoteConfigHelper::MultiplyWeaponPrice(cost1Quant, gunTier); }

// Filled by position: the order must stay that of BaseGunStats, and GetMaxedStats has to keep the
// same one.
BaseGunStats Gun::GetStats() const { return {maxZoom, damage, stability, magazineSize, reloadTime, lifeDetectionTime}; }

std::vector<std::string> Gun::GetStatTexts() const {
    const auto write = [](float number) { return TextArgument(number).text; };
    const auto inSeconds = [](float time) {
        // Two decimals at most: 2.346 becomes 234.6, then 235, then 2.35.
        return StringManager::Get("timer_second", {std::round(time * 100) / 100});
    };
    return {write(damage),       write(stability) + "%", "x" + write(maxZoom),
            write(magazineSize), inSeconds(reloadTime),  inSeconds(lifeDetectionTime)};
}

BaseGunStats Gun::GetMaxedStats() const {
    // The casts are needed: braces refuse to narrow an int variable to a float.
    return {float(maxedMaxZoom),      float(maxedDamage), float(maxedStability),
            float(maxedMagazineSize), maxedReloadTime,    maxedInfravisionTime};
}

int Gun::GetScopeNo(int scopeUpgradeLevel) const {
    const WeaponPart* scope =
        GameDataHolder::GetCurrentPart(weaponType, gunID, UpgradableParts::Scope, scopeUpgradeLevel);
    return scope ? scope->scopeId : 0;
}

// The text keys count from 0: weapon 1 reads gunName_0.
std::string Gun::GetGunName() const { return StringManager::Get("gunName_" + std::to_string(gunID - 1)); }
std::string Gun::GetWeaponTierName() const { return StringManager::Get("weapon_tier", {gunTier}); }

}
