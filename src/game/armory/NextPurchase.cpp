/*
 * Picks one purchase that brings the player nearer to a hunt. NextPurchase::Find lets PlanParts
 * work out the missing parts for the rifles he owns, and turns to FindBest and FindRifle only when
 * none of them can be made fit. Plans are tried on copies, so nothing here changes the player's
 * rifles. Find names a single step with its own price, though it chooses by the price of the whole
 * plan.
 */
#include "game/armory/NextPurchase.h"

#include "game/armory/WeaponPart.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/foundation/Constants.h"
#include "game/modes/BasicMission.h"
#include "game/player/OwnedGunData.h"
#include "game/weapons/WeaponStats.h"

namespace game {

namespace {

// In what the rifle lacks first.
float GainOf(const WeaponPart& part, const BaseGunStats& has, const MissionRequirementsData& needs) {
    // The order of these tests decides: while damage is short, a part that adds only stability
    // gains nothing, even if stability is short too.
    if (has.damage < float(needs.damage)) return part.damageUpgrade;
    if (has.stability < float(needs.stability)) return part.stabilityUpgrade;
    if (has.maxZoom < float(needs.maxZoom)) return part.zoomUpgrade;
    if (has.magazineSize < float(needs.magazine)) return part.magazineSizeUpgrade;
    if (has.lifeDetectionTime < needs.lifeDetection) return part.lifeDetectionUpgrade;
    // A better part has a negative number here, as it takes time off reloading; the sign is turned
    // so that more is better.
    return -part.reloadTimeUpgrade;
}

// The part whose next levels gain most for their gold. One that is on its way comes last: it can't be ordered yet.
std::optional<UpgradableParts> FindBestPart(const OwnedGunData& rifle, const MissionRequirementsData& needs) {
    const BaseGunStats has = WeaponStats::GetOwnedWeaponStats(rifle).gunStats;
    std::optional<UpgradableParts> best;
    // Pairs compare their first member first, and false is less than true: any part that can be
    // ordered beats one on its way, whatever the prices.
    std::pair lowest{true, std::numeric_limits<float>::max()};  // gold for each point
    for (int i = 0; i < Constants::PARTS_UPGRADE_COUNT; ++i) {
        const UpgradableParts part = UpgradableParts(i);
        float gain = 0, price = 0;
        // Goes on over levels that gain nothing and adds up their prices. If the next level costs
        // 100 for no gain and the one after costs 200 for 5 points, the part counts as 300 / 5 =
        // 60 gold for each point.
        for (int level = rifle.GetUpgradePartLvl(part) + 1; gain <= 0 && level <= PartState::maxLevel; ++level) {
            const WeaponPart* next = GameDataHolder::GetCurrentPart(rifle.weaponType, rifle.gunID, part, level);
            // A missing row or a negative cost ends the search with no gain, which rules the part
            // out below.
            if (!next || next->softUpgradeCost < 0) break;
            price += float(next->GetSoftUpgradeCost());
            gain = GainOf(*next, has, needs);
        }
        const std::pair value{rifle.GetPartState(part)->delivery.IsOnItsWay(), price / gain};
        // The test of the gain also throws out what a division by zero has left in value. Of equal
        // parts the first stays.
        if (gain > 0 && value < lowest) lowest = value, best = part;
    }
    return best;
}

// For how many story hunts a rifle of so much damage will do, from this hunt on.
int CountHunts(const BasicMission& hunt, int damage) {
    constexpr int hunts = Constants::MISSIONS_PER_TIER;
    int number = 1;
    if (hunt.type == MissionModes::Mission) number = hunt.mission;
    // Bosses are spread evenly over the tier: with 30 hunts and 3 bosses to a tier, boss 2 would
    // stand at hunt 20. Other kinds of hunt count from the tier's first.
    if (hunt.type == MissionModes::Boss) number = hunt.mission * hunts / Constants::BOSSES_PER_TIER;
    const int first = (hunt.mapGroupID - 1) * hunts + number, count = CountStoryHunts(first, damage);
    // The count ran past the last hunt, so nothing in the story is too hard. A whole tier is given
    // then, or the few hunts left would make a strong rifle look weak.
    return first + count > global<GameDataHolder>().missions.Count() ? hunts : count;
}

// What can be bought for a hunt: its price with all parts that the hunt needs, and for how many hunts it will do.
struct Road {
    // `first` holds the price of the rifle alone, `price` that of the rifle and its parts
    // together.
    NextPurchase first;
    int price = 0, hunts = 0;
};

// The map's best rifle, when it is missing and the gold suffices for it: that is what a full purse is for.
std::optional<NextPurchase> FindBest(const BasicMission& hunt, const MissionRequirementsData& needs,
                                     const std::vector<const OwnedGunData*>& owned, int gold) {
    // Map groups count from 1, the array from 0.
    const int id = Constants::premiumGunsArray[hunt.mapGroupID - 1];
    if (std::ranges::find(owned, id, &OwnedGunData::gunID) != owned.end()) return {};
    const int price = GameDataHolder::GetGun(WeaponType::SniperRifle, id)->GetSoftPrice();
    // A rifle with nothing built yet, so the plan holds all parts that the hunt asks for.
    const auto plan = PlanParts({WeaponType::SniperRifle, id}, needs);
    if (price <= 0 || !plan || price + plan->price > gold) return {};
    return NextPurchase{id, {}, price};
}

// A rifle for gold. Who can pay for several gets the one that goes farthest for its gold,
// others the cheapest.
std::optional<NextPurchase> FindRifle(const BasicMission& hunt, const MissionRequirementsData& needs,
                                      const std::vector<const OwnedGunData*>& owned, int gold) {
    std::optional<Road> found;
    for (const auto& [id, gun] : global<GameDataHolder>().sniperRifles) {
        const bool isOwned = std::ranges::find(owned, id, &OwnedGunData::gunID) != owned.end();
        const int price = gun.GetSoftPrice();
        if (isOwned || price <= 0 || gun.premiumGun || gun.gunTier > hunt.mapGroupID) continue;
        const auto plan = PlanParts({WeaponType::SniperRifle, id}, needs);
        if (!plan) continue;
        const Road road{{id, {}, price}, price + plan->price, CountHunts(hunt, gun.maxedDamage)};
        // Compares gold for each hunt without dividing, so a count of 0 does no harm. 1500 gold
        // for 10 hunts against 1000 for 5: 1500 * 5 is less than 1000 * 10, so the dearer one goes
        // farther.
        const bool goesFarther = found && road.price <= gold && road.price * found->hunts < found->price * road.hunts;
        if (!found || road.price < found->price || goesFarther) found = road;
    }
    return found ? std::optional(found->first) : std::nullopt;
}

}

// Hunts are numbered from 1. The count stops at the first one that asks for more damage: from hunt
// 5, with hunt 8 too hard, it is 3. It is 0 when hunt 5 itself is too hard.
int CountStoryHunts(int first, int damage) {
    const auto& story = global<GameDataHolder>().missions;
    int next = first;
    while (next <= story.Count() && story.Find(next)->missionRequired.damage <= damage) ++next;
    return next - first;
}

std::optional<PartsPlan> PlanParts(const OwnedGunData& rifle, const MissionRequirementsData& needs) {
    OwnedGunData built = rifle;
    for (int i = 0; i < Constants::PARTS_UPGRADE_COUNT; ++i) {
        PartState& state = *built.GetPartState(UpgradableParts(i));
        // Adds 1 for a part on its way. The delivery stays marked in the copy, so FindBestPart
        // still puts further levels of that part last.
        state.level += state.delivery.IsOnItsWay();
    }
    PartsPlan plan;
    // One level at a time, then the numbers are looked at again, as the rifle may now lack
    // something else. It ends because levels are limited: when no part gains any more, there is no
    // plan.
    while (!WeaponStats::GetOwnedWeaponStats(built).gunStats.CheckStats(needs)) {
        const auto part = FindBestPart(built, needs);
        if (!part) return {};
        const int level = ++built.GetPartState(*part)->level;
        plan.steps.push_back({*part, level});
        plan.price += GameDataHolder::GetCurrentPart(rifle.weaponType, rifle.gunID, *part, level)->GetSoftUpgradeCost();
    }
    return plan;
}

std::optional<AwaitedPart> AwaitedPart::Find(const OwnedGunData& rifle, const MissionRequirementsData& needs) {
    std::vector<AwaitedPart> coming;
    for (int i = 0; i < Constants::PARTS_UPGRADE_COUNT; ++i)
        if (const PartState& state = *rifle.GetPartState(UpgradableParts(i)); state.delivery.IsOnItsWay())
            coming.push_back({UpgradableParts(i), std::max(state.SecondsToImport(), 1)});
    // Tried in the order of arrival. If parts come in 60 and 300 seconds and only both together
    // suffice, the one of 300 is the answer.
    std::ranges::sort(coming, {}, &AwaitedPart::seconds);
    OwnedGunData built = rifle;
    for (const AwaitedPart& next : coming) {
        ++built.GetPartState(next.part)->level;
        if (WeaponStats::GetOwnedWeaponStats(built).gunStats.CheckStats(needs)) return next;
    }
    return {};
}

std::optional<NextPurchase> NextPurchase::Find(const BasicMission& hunt, const MissionRequirementsData& needs,
                                               const std::vector<const OwnedGunData*>& owned, int inHand, int gold) {
    // The rifle in hand, if it would suffice with all its parts at their highest.
    const auto kept = std::ranges::find_if(owned, [&](const OwnedGunData* rifle) {
        return rifle->gunID == inHand &&
               GameDataHolder::GetGun(rifle->weaponType, inHand)->GetMaxedStats().CheckStats(needs);
    });
    const OwnedGunData* toBuild = nullptr;
    PartsPlan parts;
    for (const OwnedGunData* rifle : owned) {
        if (kept != owned.end() && rifle != *kept) continue;
        const auto plan = PlanParts(*rifle, needs);
        // No steps: the rifle is fit already, or will be once its deliveries are in. Nothing needs
        // to be bought then.
        if (plan && plan->steps.empty()) return {};
        if (plan && (!toBuild || plan->price < parts.price)) toBuild = rifle, parts = *plan;
    }
    if (!toBuild) {
        const auto best = FindBest(hunt, needs, owned, gold);
        // If the numbers are merely recommended, no ordinary rifle is offered, only the map's
        // best.
        return best || !needs.isRequired ? best : FindRifle(hunt, needs, owned, gold);
    }
    constexpr int farEnough = 10;
    const int reach = GameDataHolder::GetGun(toBuild->weaponType, toBuild->gunID)->maxedDamage;
    if (!needs.isRequired && CountHunts(hunt, reach) < farEnough) return {};

    // What is on its way must come before more of it can be bought.
    const auto step = std::ranges::find_if(parts.steps, [&](const PartsPlan::Step& step) {
        // Compares with the real level, without deliveries. At level 3 with 4 on its way the plan
        // begins at 5, which isn't 3 + 1, so another part's step is taken.
        return step.level == toBuild->GetUpgradePartLvl(step.part) + 1;
    });
    // All steps wait for deliveries, so nothing can be ordered now.
    if (step == parts.steps.end()) return {};
    const WeaponPart& row =
        *GameDataHolder::GetCurrentPart(toBuild->weaponType, toBuild->gunID, step->part, step->level);
    return NextPurchase{toBuild->gunID, step->part, row.GetSoftUpgradeCost()};
}

}
