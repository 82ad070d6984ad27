/*
 * Finds out which parts a rifle needs by raising levels on a copy until its numbers suffice.
 * PlanParts takes deliveries as arrived and then adds the best part that FindBestPart names, again
 * and again. AwaitedPart::Find adds deliveries only, soonest first, to learn which of them makes
 * the rifle fit. The rifle passed in stays as it is.
 */
#include "game/armory/PartsPlan.h"

#include "game/armory/WeaponDeals.h"
#include "game/content/BasicMission.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/WeaponPart.h"
#include "game/foundation/Constants.h"
#include "game/player/OwnedGunData.h"
#include "game/player/WeaponStats.h"

namespace game {

namespace {

// Gain in the first number that the rifle lacks.
float GainOf(const WeaponPart& part, const BaseGunStats& has, const MissionRequirementsData& needs) {
    // Only the first shortage counts, so a part that helps with a later one has no gain until the
    // earlier ones are made good.
    if (has.damage < float(needs.damage)) return part.damageUpgrade;
    if (has.stability < float(needs.stability)) return part.stabilityUpgrade;
    if (has.maxZoom < float(needs.maxZoom)) return part.zoomUpgrade;
    if (has.magazineSize < float(needs.magazine)) return part.magazineSizeUpgrade;
    if (has.lifeDetectionTime < needs.lifeDetection) return part.lifeDetectionUpgrade;
    return -part.reloadTimeUpgrade;
}

// The part whose next levels gain most for their gold. One that is on its way comes last: it can't be ordered yet.
std::optional<UpgradableParts> FindBestPart(const OwnedGunData& rifle, const MissionRequirementsData& needs) {
    const BaseGunStats has = WeaponStats::GetOwnedWeaponStats(rifle).gunStats;
    std::optional<UpgradableParts> best;
    // Starts as if on its way at the highest price, so whatever can be ordered at a finite price
    // beats it.
    std::pair lowest{true, std::numeric_limits<float>::max()};  // gold for each point
    for (int i = 0; i < Constants::PARTS_UPGRADE_COUNT; ++i) {
        const UpgradableParts part = UpgradableParts(i);
        float gain = 0, price = 0;
        // Levels without gain are paid for on the way to one that has it: 50 for nothing, then 150
        // for 4 points, makes 200 / 4 = 50 gold for each point.
        for (int level = rifle.GetUpgradePartLvl(part) + 1; gain <= 0 && level <= PartState::maxLevel; ++level) {
            const WeaponPart* next = GameDataHolder::GetCurrentPart(rifle.weaponType, rifle.gunID, part, level);
            if (!next || next->softUpgradeCost < 0) break;
            // While parts are free, all prices are 0 and the first part with a gain wins.
            price += float(WeaponDeals::PriceInGold(*next));
            gain = GainOf(*next, has, needs);
        }
        const std::pair value{rifle.GetPartState(part)->delivery.IsOnItsWay(), price / gain};
        // Value may be infinite or no number when there is no gain, hence the first test.
        if (gain > 0 && value < lowest) lowest = value, best = part;
    }
    return best;
}

}

int CountStoryHunts(int first, int damage) {
    const auto& story = global<GameDataHolder>().missions;
    int next = first;
    while (next <= story.Count() && story.Find(next)->missionRequired.damage <= damage) ++next;
    // With a first hunt beyond the end of the story this is 0.
    return next - first;
}

std::optional<PartsPlan> PlanParts(const OwnedGunData& rifle, const MissionRequirementsData& needs) {
    OwnedGunData built = rifle;
    for (int i = 0; i < Constants::PARTS_UPGRADE_COUNT; ++i) {
        PartState& state = *built.GetPartState(UpgradableParts(i));
        // The level counts as reached, but the delivery stays marked; the next level of this part
        // is chosen only if no other part gains.
        state.level += state.delivery.IsOnItsWay();
    }
    PartsPlan plan;
    while (!WeaponStats::GetOwnedWeaponStats(built).gunStats.CheckStats(needs)) {
        const auto part = FindBestPart(built, needs);
        // Nothing left gains in what is lacking: the whole plan is given up, not returned in part.
        if (!part) return {};
        const int level = ++built.GetPartState(*part)->level;
        const int price =
            WeaponDeals::PriceInGold(*GameDataHolder::GetCurrentPart(rifle.weaponType, rifle.gunID, *part, level));
        // Steps stand in the order in which they were chosen, and levels of the same part rise by
        // one from step to step.
        plan.steps.push_back({*part, level, price});
        plan.price += price;
    }
    return plan;
}

std::optional<AwaitedPart> AwaitedPart::Find(const OwnedGunData& rifle, const MissionRequirementsData& needs) {
    std::vector<AwaitedPart> coming;
    for (int i = 0; i < Constants::PARTS_UPGRADE_COUNT; ++i)
        if (const PartState& state = *rifle.GetPartState(UpgradableParts(i)); state.delivery.IsOnItsWay())
            coming.push_back({UpgradableParts(i), std::max(state.SecondsToImport(), 1)});
    std::ranges::sort(coming, {}, &AwaitedPart::seconds);
    OwnedGunData built = rifle;
    // Holds `built` by reference, so each call sees the levels added since.
    const auto isFit = [&] { return WeaponStats::GetOwnedWeaponStats(built).gunStats.CheckStats(needs); };
    // Without this, a rifle that is already fit would be given its first delivery as the one to
    // wait for.
    if (isFit()) return {};
    for (const AwaitedPart& next : coming) {
        ++built.GetPartState(next.part)->level;
        if (isFit()) return next;
    }
    return {};
}

}
