/*
 * Checks the shipped rifles, their parts and their addons against each other and against the hunts
 * they are meant for. Prices and places are checked row by row, while the totals of the parts are
 * first gathered from six tables and then compared with the best values in the table of guns. Two
 * tests go through the hunts: one buys the gold rifles in their order as the story grows harder,
 * the other takes the premium rifle of each map without upgrades.
 */
#include "ShippedContent.h"
#include "game/armory/PartsPlan.h"
#include "game/content/AddonContentData.h"
#include "game/content/BasicMission.h"
#include "game/content/BossMission.h"
#include "game/content/Gun.h"
#include "game/content/WeaponPart.h"
#include "game/economy/Deal.h"
#include "game/foundation/Constants.h"
#include "game/pages/armory/WeaponStatsWindow.h"
#include "game/player/OwnedGunData.h"

#include <cmath>

namespace tests {

class ShippedRiflesTest : public ShippedContent {
protected:
    // Of skipping a wait. Else a player would pay more for a short one than for a long one.
    static bool HasUsualPrice(int seconds, int most) {
        // Asks for the price with and without the row's own number. If the two differ, that number
        // bends the price away from what waits of this length cost elsewhere. A 0 sets no such
        // number and passes.
        return most == 0 || GetSkipCost(seconds, most) == GetSkipCost(seconds);
    }
    static constexpr const char* notUsual = "has a wait that costs less to skip than others of its length";
};

TEST_F(ShippedRiflesTest, EveryRifleHasItsPlacePriceAndLevels) {
    const int count = Each<Gun>("guns", [](const Gun& gun, const TSVRow& row, int position) {
        Rule(row, "gun_id", gun.gunID >= 1 && gun.gunID <= Constants::SNIPER_RIFLES_COUNT);
        // Places count from 0 and tiers from 1, with three rifles to a tier: row 7 has order 7 and
        // tier 7 / 3 + 1 = 3.
        Rule(row, "gun_order", gun.gunOrder == position, "is not its place in the table");
        Rule(row, "gun_tier", gun.gunTier == position / 3 + 1, "is not the tier of its order");
        // A negative price means that the rifle is not sold for that currency. A price of 0 is
        // allowed, so one of the two must be 0 or more.
        Rule(row, "cost_quant1", gun.cost1Quant >= 0 || gun.cost2Quant >= 0, "and no other price: it is not for sale");
        Rule(row, "max_zoom", gun.maxZoom > 2);
        Rule(row, "slot_size", gun.maxAddonSlots >= 1);
        Rule(row, "bolt_spd", gun.boltSpeed > 0 && gun.shootSpeed > 0 && gun.reloadZoomedSpeed > 0);
        Rule(row, "reload_unzoom_spd", gun.reloadUnzoomedSpeed > 0);
        // The names in the texts count from 0: rifle 1 is called by gunName_0.
        Text(row, "gun_id", "gunName_" + std::to_string(gun.gunID - 1));
        if (gun.premiumGun) {
            // The array has one premium rifle for each tier, tier 1 at index 0. A second premium
            // rifle in a tier would fail here.
            Rule(row, "gun_tier", Constants::premiumGunsArray[gun.gunTier - 1] == gun.gunID);
            Rule(row, "cost_quant2", gun.cost2Quant > 0);
        }
        for (const WeaponLevel& level : GameDataHolder::GetGun(gun.weaponType, gun.gunID)->weaponLevels) {
            // A slot without a cost in blueprints is taken for a level that its table does not
            // have.
            Rule(row, "slot_size", level.blueprintsCost > 0, "is more than the levels in 'blueprints'");
            Rule(row, "gun_id", HasUsualPrice(level.waitTime, level.skipCost), notUsual);
        }
    });
    EXPECT_EQ(count, Constants::SNIPER_RIFLES_COUNT);
}

TEST_F(ShippedRiflesTest, BarsOfTheArmoryShowAllThatPartsAdd) {
    const Ref<Object> armory = global<Scenes>().FindTemplate("menu/Armory");
    WeaponStatsWindow& bars = *armory->FindChild("Safe/Stats")->Get<WeaponStatsWindow>();
    // The field is found by its name and cast by hand. If it is renamed or gets another type, the
    // compiler will not notice, so this line must be changed along with the window.
    const auto& most = *static_cast<std::vector<float>*>(FindField(bars.GetType(), &bars, "max").Place());
    Each<Gun>("guns", [&](const Gun& gun, const TSVRow& row, int) {
        for (std::size_t i = 1; i < std::size(allGunStats); ++i) {  // the damage finds its own scale
            const GunStat& stat = allGunStats[i];
            // The bar must hold the largest value it will ever show. Where less is better, that is
            // the one before any upgrade: a reload that goes from 4 down to 3 needs room for 4.
            const BaseGunStats longest = stat.lessIsBetter ? gun.GetStats() : gun.GetMaxedStats();
            // The scales of the window and allGunStats share their index, so a stat that is added
            // or moved in one must be moved in the other. A list that is too short throws at this
            // point.
            Rule(row, "gun_id", longest.*stat.value <= most.at(i), std::string("is too good for the bar ") + stat.icon);
        }
    });
}

TEST_F(ShippedRiflesTest, PartsAddUpToTheBestValuesOfTheirRifle) {
    struct Gain {
        float damage = 0, stability = 0, zoom = 0, magazine = 0, reload = 0, detection = 0;
    };
    // By rifle, summed over all six tables, since several kinds of parts may raise the same value.
    std::map<int, Gain> gains;
    for (const char* table : {"scopepart", "ammopart", "bodypart", "grippart", "barrelpart", "magazinepart"}) {
        // The row before within the same table. The rows of a rifle must therefore follow each
        // other with rising levels.
        WeaponPart before;
        const int count = Each<WeaponPart>(table, [&](const WeaponPart& part, const TSVRow& row, int) {
            Rule(row, "id", part.id == GameDataHolder::GetPartID(part.gunID, part.upgradeLvl));
            Rule(row, "gun", GameDataHolder::GetGun(part.weaponType, part.gunID), "is no weapon");
            Rule(row, "cost_id1", part.softUpgradeCost >= 0 || part.hardUpgradeCost >= 0, "and no other price");
            Rule(row, "skip_upgr_cost_id2", HasUsualPrice(part.importTime, part.skipCost), notUsual);
            // Only parts with a delivery time are compared. If skipping costs 5, buying at once
            // must cost 6 or more, or nobody would have a reason to wait.
            Rule(row, "cost_id2", part.importTime == 0 || part.hardUpgradeCost > part.skipCost,
                 "costs no more at once than skipping its delivery does");
            // Level 1 begins a new rifle, whose totals start from 0 again.
            if (part.upgradeLvl == 1) before = {};
            const auto add = [&](const char* column, float total, float step, float totalBefore, float& sum) {
                // The total must grow by exactly this step: after a total of 10, a step of 5 needs
                // 15. The small tolerance is for the rounding of floats.
                Rule(row, column, std::abs(total - totalBefore - step) < 0.01f, "is not the sum of the steps");
                // Sums up the steps and not the totals, so a wrong total is reported here and does
                // not spoil the comparison with the rifle below.
                sum += step;
            };
            Gain& gain = gains[part.gunID];
            add("upgr_dmg_total", part.damageUpgradeTotal, part.damageUpgrade, before.damageUpgradeTotal, gain.damage);
            add("upgr_stability_total", part.stabilityUpgradeTotal, part.stabilityUpgrade, before.stabilityUpgradeTotal,
                gain.stability);
            add("upgr_max_zoom_total", part.zoomUpgradeTotal, part.zoomUpgrade, before.zoomUpgradeTotal, gain.zoom);
            add("upgr_magazine_size_total", part.magazineSizeUpgradeTotal, part.magazineSizeUpgrade,
                before.magazineSizeUpgradeTotal, gain.magazine);
            add("upgr_reload_time_total", part.reloadTimeUpgradeTotal, part.reloadTimeUpgrade,
                before.reloadTimeUpgradeTotal, gain.reload);
            add("upgr_max_life_detection_total", part.lifeDetectionUpgradeTotal, part.lifeDetectionUpgrade,
                before.lifeDetectionUpgradeTotal, gain.detection);
            // Must stay behind all calls of add, which compare with the row before.
            before = part;
        });
        EXPECT_EQ(count, Constants::SNIPER_RIFLES_COUNT * Constants::PARTS_UPGRADE_COUNT) << table;
    }
    // Can only run once all six tables are summed up.
    Each<Gun>("guns", [&](const Gun& gun, const TSVRow& row, int) {
        const Gain& gain = gains[gun.gunID];
        const auto best = [&](const char* column, float maxed, float base, float gained) {
            // A rifle with 50 damage whose parts add 12 and 8 must state 70. For the reload time
            // the steps are negative if the best value is the shorter one.
            Rule(row, column, std::abs(maxed - base - gained) < 0.01f, "is not what the parts make of it");
        };
        best("maxed_dmg", float(gun.maxedDamage), gun.damage, gain.damage);
        best("maxed_stability", float(gun.maxedStability), gun.stability, gain.stability);
        best("maxed_max_zoom", float(gun.maxedMaxZoom), gun.maxZoom, gain.zoom);
        best("maxed_cs", float(gun.maxedMagazineSize), gun.magazineSize, gain.magazine);
        best("maxed_reload_clip", gun.maxedReloadTime, gun.reloadTime, gain.reload);
        best("maxed_infravision", gun.maxedInfravisionTime, gun.lifeDetectionTime, gain.detection);
    });
}

TEST_F(ShippedRiflesTest, WhoHadToBuyARifleCanHuntWithItAtOnce) {
    std::vector<const Gun*> rifles;  // for gold, from first to last
    for (const auto& [id, gun] : global<GameDataHolder>().sniperRifles)
        if (!gun.premiumGun) rifles.push_back(&gun);
    // The container does not follow the order of the rifles, which both the prices and the walk
    // through the story need.
    std::ranges::sort(rifles, {}, &Gun::gunOrder);
    for (std::size_t i = 1; i < rifles.size(); ++i)
        EXPECT_GE(rifles[i]->cost1Quant, rifles[i - 1]->cost1Quant) << rifles[i]->GetGunName() << " is a bargain";
    std::size_t newest = 0;
    Each<Mission>("normalmissions", [&](const Mission& hunt, const TSVRow& row, int) {
        // Compares with the best damage that the current rifle can reach. At a maximum of 100, a
        // hunt that requires 101 calls for the next rifle.
        const bool isTooWeak = hunt.missionRequired.damage > rifles[newest]->maxedDamage;
        // Adds 1 or 0, so the player moves on by one rifle at most with each hunt and never goes
        // back.
        const Gun& gun = *rifles[newest += isTooWeak];
        const OwnedGunData bought{WeaponType::SniperRifle, gun.gunID};
        const auto required = PlanParts(bought, hunt.missionRequired),
                   wished = PlanParts(bought, hunt.missionRecommended);
        // Both plans are read below, and an empty one means that no parts of this rifle meet the
        // needs.
        ASSERT_TRUE(required && wished);
        // The hunt that forces the purchase must be open to the rifle as it comes from the shop.
        if (isTooWeak) Rule(row, "req_damage", required->steps.empty(), "needs parts for " + gun.GetGunName());
        // Between the two steps of a rifle lie some hunts: no more than they pay, and no long list of upgrades.
        Rule(row, "req_damage", required->price <= 10 * hunt.rewardAmountSuccess,
             "needs parts that nobody can pay yet");
        Rule(row, "rec_damage", wished->steps.size() <= 8, "asks for too many upgrades");
    });
    // The walk must end at the last gold rifle, or some rifle would never be required by the
    // story.
    EXPECT_EQ(newest, rifles.size() - 1) << "no hunt needs the last one";
}

TEST_F(ShippedRiflesTest, TheBestRifleIsStrongEnoughForItsWholeMapAsItIsBought) {
    // Generic, so that story hunts and bosses go through the same rule. It reads the plain damage,
    // not the upgraded one, and takes map 1 at index 0.
    const auto check = [](const auto& hunt, const TSVRow& row, int) {
        const Gun& best =
            *GameDataHolder::GetGun(WeaponType::SniperRifle, Constants::premiumGunsArray[hunt.mapGroupID - 1]);
        Rule(row, "req_damage", best.damage >= float(hunt.missionRequired.damage),
             "is too much for " + best.GetGunName());
    };
    Each<Mission>("normalmissions", check);
    Each<BossMission>("bossmissions", check);
}

TEST_F(ShippedRiflesTest, AddonsStandByKindAndQuality) {
    const int count =
        Each<AddonContentData>("addons", [](const AddonContentData& addon, const TSVRow& row, int position) {
            Rule(row, "id", addon.id == position, "is not its place in the table");
            // Five qualities for each kind: row 13 is kind 13 / 5 + 1 = 3 with quality 13 % 5 + 1
            // = 4.
            Rule(row, "mod", int(addon.addonType) == position / 5 + 1);
            Rule(row, "quality_lvl", int(addon.quality) == position % 5 + 1);
            // The order must be that of the kinds in the table, as the row picks the entry: row 13
            // reads values[2], the zoom.
            const float values[] = {addon.dmgMod,    addon.stabilityMod, addon.maxZoomMod,
                                    addon.reloadMod, addon.magazineMod,  addon.lifeDetectionMod};
            Rule(row, "mod", values[position / 5] != 0, "changes nothing");
        });
    EXPECT_EQ(count, 30);
}

}
