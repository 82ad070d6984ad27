/*
 * Plays the game through as one imagined player, with dice in place of aiming and a simulated
 * clock, and records what he earns, spends and waits for. Live runs the days, each with two
 * sittings of Sit, and Sit lets Step or a side mode choose the next hunt until the minutes or the
 * energy run out. Step sends him to a boss, a story hunt, the shop or a hunt for gold, and Play
 * settles the result that Shoot rolled. Spend moves time on and Tick then delivers parts and
 * energy, while Earn and Pay keep the books of gold. A text in trouble stops the loops over
 * sittings and days.
 */
#include "SimulatedPlayer.h"

#include "engine/core/Random.h"
#include "game/armory/PartsPlan.h"
#include "game/content/AchievementData.h"
#include "game/content/BossMission.h"
#include "game/content/DailyHunting.h"
#include "game/content/DailyMissionData.h"
#include "game/content/DailyRewardData.h"
#include "game/content/Enemy.h"
#include "game/content/ExterminationLocalRewards.h"
#include "game/content/ExterminationMission.h"
#include "game/content/Gun.h"
#include "game/content/LevelUpPrize.h"
#include "game/content/LootboxData.h"
#include "game/content/ModificatorsManager.h"
#include "game/content/SurvivalMission.h"
#include "game/content/WantedMission.h"
#include "game/content/WeaponPart.h"
#include "game/economy/LootboxDraw.h"
#include "game/foundation/Constants.h"
#include "game/modes/MissionRequirements.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/SurvivalLeaderboard.h"
#include "game/player/WeaponStats.h"

#include "online/ads/AdNetwork.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace tests {

namespace {

constexpr double menuSeconds = 45;  // loading and menus around a hunt
constexpr double day = 86400;
constexpr int goldOfDaysBoard = 1000, goldOfWeeksBoard = 4000;  // for most places; the best ones win crates
// Compared with story[0], the number of the next hunt on the first map, so "story[0] > 6" holds
// once six hunts are won, the one of the tutorial included.
constexpr int dailyHuntOpens = 6, survivalOpens = 12, exterminationOpens = 18;  // after so many hunts of the story

const GameDataHolder& Content() { return global<GameDataHolder>(); }
const Gun& GunOf(int id) { return *Content().sniperRifles.Find(id); }
int Tuning(const char* key) { return ModificatorsManager::GetInt(key); }
float Chance() { return RandomReal(0, 1); }

BaseGunStats StatsOf(const OwnedGunData& rifle) { return GunOf(rifle.gunID).GetStats() + rifle.SumParts(); }

std::string NameOf(HitBoxType organ) { return std::string(EnumNames(organ)[std::size_t(organ)].name); }

// Builds the key of a tuning value from the target and the organ. Against a boss it matters only
// whether the organ is the one asked for; otherwise enemy 1 has its own set of keys and the other
// enemies share "All".
float DamageFactor(const BasicMission& mission, int enemy, HitBoxType organ) {
    const std::string hit = mission.type == MissionModes::Boss
                                ? organ == mission.killType ? "BossDesiredShot" : "BossOtherShot"
                            : enemy == 1 ? "Zombie" + NameOf(organ)
                                         : "All" + NameOf(organ);
    return ModificatorsManager::GetFloat("SM_" + hit + "DmgChange");
}

// The organ that the close fight chooses: the one that the hunt asks for, or one where a shot kills.
HitBoxType CloseFightOrgan(const BasicMission& mission, int enemy) {
    if (enemy == 1 && mission.type != MissionModes::Boss) return HitBoxType::BrainShot;
    // Relies on the order of HitBoxType: a kill type up to BodyShot names no organ to aim for, so
    // the brain is taken.
    return mission.killType > HitBoxType::BodyShot ? mission.killType : HitBoxType::BrainShot;
}

// Where a shot kills that is not asked for a certain organ.
HitBoxType AnyOrgan() {
    constexpr HitBoxType organs[] = {HitBoxType::BodyShot, HitBoxType::HeadShot, HitBoxType::LungShot,
                                     HitBoxType::HeartShot, HitBoxType::BrainShot};
    // The weights belong to the organs above by position and add up to 100, so a body shot comes
    // in 45 of 100 cases. Change both lists together.
    return organs[DropRandom::RandomItemWithProbalility({45, 12, 25, 13, 5})];
}

// The gold of an average story hunt of the map.
double HuntOf(int map) {
    // The average serves as the unit of the statistics, so that sums from maps with different pay
    // can be compared. Ids run on from map to map, 30 a map: map 2 has 31 to 60.
    double sum = 0;
    constexpr int count = 30;
    for (int number = 1; number <= count; ++number)
        sum += Content().missions.Find((map - 1) * count + number)->rewardAmountSuccess;
    return sum / count;
}

struct Animal {
    const Enemy* enemy;
    float life;
    double time;  // from the first shot to its attack or its escape
    bool isTarget;
};

}

// ------------------------------------------------------------------ rifles
OwnedGunData* SimulatedPlayer::FindRifle(const BasicMission& mission) {
    // Of the rifles that meet the requirements, the one with the most damage; null when none does.
    // Many callers use it only as the question whether the hunt can be played.
    OwnedGunData* best = nullptr;
    for (auto& [id, rifle] : rifles)
        if (StatsOf(rifle).CheckStats(mission.missionRequired) &&
            (!best || StatsOf(rifle).damage > StatsOf(*best).damage))
            best = &rifle;
    return best;
}

// A rifle that he does not own is planned from a bare one, so the plan's price covers the parts
// but not the rifle itself.
std::optional<PartsPlan> SimulatedPlayer::MakePlan(int gun, const BasicMission& mission) const {
    const auto owned = rifles.find(gun);
    return PlanParts(owned == rifles.end() ? OwnedGunData(WeaponType::SniperRifle, gun) : owned->second,
                     mission.missionRequired);
}

// Takes the gold without asking whether it is there, so the callers compare the price first. The
// entry in inUse lets Own find out later whether the purchase was soon replaced.
void SimulatedPlayer::Pay(int price, int gun) {
    gold -= price, goldSpent += price;
    advice[std::size_t(tier) - 1].spent += price / HuntOf(tier);
    inUse.push_back({gun, price, storyDone, tier});
}

void SimulatedPlayer::BuyPart(int gun, UpgradableParts part) {
    PartState& state = *rifles[gun].GetPartState(part);
    // The row of the next level must exist; callers have it from a plan or have tested it for
    // null.
    const WeaponPart& row = *GameDataHolder::GetCurrentPart(WeaponType::SniperRifle, gun, part, state.level + 1);
    Pay(row.softUpgradeCost, gun);
    // A part with an import time keeps its old level until Tick delivers it. The Importing state
    // keeps Shop and BuyWhatHeLikes from ordering it again meanwhile.
    if (row.importTime) {
        deliveries.push_back({clock + row.importTime, gun, part});
        state.delivery.state = ImportState::Importing;
    } else {
        state.UpgradePart();
    }
}

void SimulatedPlayer::BuyRifle(int gun) {
    // Own must come before Pay: it empties inUse and judges the purchases in it. The other way
    // round, the new rifle's own price would be counted at once as soon replaced.
    Own(gun);
    Pay(GunOf(gun).cost1Quant, gun);
}

void SimulatedPlayer::Own(int gun) {
    constexpr int soon = 10;
    // Gold counts as soon replaced when fewer than ten story hunts lie between that purchase and
    // the new rifle. A part bought after 12 hunts counts if the rifle comes after 20, but not
    // after 22. It is charged to the map where it was spent.
    for (const Purchase& old : std::exchange(inUse, {}))
        if (storyDone - old.story < soon) advice[std::size_t(old.map) - 1].soonReplaced += old.price / HuntOf(old.map);
    const double minutes = (played - std::exchange(boughtAt, played)) / 60;
    // Keeps the shortest time between two rifles for each map: try_emplace stores the first value
    // and afterwards returns the one already there, which min can then lower.
    double& shortest = minutesWithRifle.try_emplace(tier, minutes).first->second;
    shortest = std::min(shortest, minutes);
    rifles.emplace(gun, OwnedGunData(WeaponType::SniperRifle, gun));
    inHand = gun;
}

// None of his rifles will do for the story hunt to which he has come.
void SimulatedPlayer::CountStop() {
    // One running number across maps, so hunt 30 of map 1 is 60 and hunt 1 of map 2 is 61. Coming
    // back to the same hunt is not a new stop, and a stop at most two hunts after the last one
    // continues the row: after 47, hunt 49 does and hunt 50 starts at 1.
    const int hunt = tier * 30 + story[tier - 1];
    if (hunt == lastStop) return;
    stopsInARow = hunt <= lastStop + 2 ? stopsInARow + 1 : 1;
    lastStop = hunt;
    Advice& here = advice[std::size_t(tier) - 1];
    ++here.stops;
    here.stopsInARow = std::max(here.stopsInARow, stopsInARow);
}

// Which rifle is offered: DailyHunting.cpp.
void SimulatedPlayer::ConsiderDailyRifle() {
    const auto missing = [&](int map) { return !rifles.contains(Constants::premiumGunsArray[map - 1]); };
    int map = tier;
    // Looks at higher maps once he owns this map's rifle or has beaten two of its bosses, and
    // stops at the first rifle he lacks. If there is none, map stays at tier and the test for
    // missing below decides.
    if (!missing(tier) || boss[tier - 1] >= 3)
        for (int higher = tier + 1; higher <= 5 && map == tier; ++higher)
            if (missing(higher)) map = higher;
    const int gun = Constants::premiumGunsArray[map - 1];
    // The discount is read from the first of the map's three rows, row 4 for map 2. A price of 200
    // with a discount of 30 becomes 140.
    const int discount = Content().dailyHuntingMissions.Find(3 * (map - 1) + 1)->gunDiscount;
    const int price = int(std::lround(GunOf(gun).GetHardPrice() * (100 - discount) / 100.));
    if (!buysDailyRifle || !missing(map) || diamonds < price) return;
    // Paid in diamonds, so Own is called without Pay and the books of gold stay as they are.
    diamonds -= price, diamondsSpent += price;
    Own(gun);
}

// Buys what the game names when he presses Hunt, if the gold is there.
bool SimulatedPlayer::FollowAdvice(const BasicMission& mission, bool isRequired) {
    using enum MissionRequirements::RequirementsStatus;
    // Copies his rifles into the game's own PlayerWeapons, with the others marked as not owned,
    // before the checks of MissionRequirements, which are handed only the stats of the rifle in
    // hand.
    for (const auto& [id, gun] : Content().sniperRifles) {
        OwnedGunData& shown = *PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, id);
        const auto owned = rifles.find(id);
        shown = owned == rifles.end() ? OwnedGunData(WeaponType::SniperRifle, id) : owned->second;
        shown.status = owned == rifles.end() ? ItemStatus::NotOwned : ItemStatus::Owned;
    }
    const OwnedGunData& rifle = rifles[inHand];
    const WeaponStats stats = WeaponStats::GetOwnedWeaponStats(rifle);
    const auto [status, better] = isRequired ? MissionRequirements::CheckWeaponRequiredCondition(mission, &stats)
                                             : MissionRequirements::CheckWeaponRecommendedCondition(mission, &stats);
    // Set before the early return below, so that LooksForBetter can count the warning even for a
    // player who ignores recommendations.
    isWarned = status != Fullfilled;
    lacksGold = false;
    if (!isRequired && buysOnlyForNeed) return false;
    if (status == EquipGun) {
        // Takes the rifle that the game names and asks again, since that one may itself need an
        // upgrade.
        inHand = better;
        return FollowAdvice(mission, isRequired);
    }
    if (status == NeedUpgrade) {
        const auto plan = PlanParts(rifle, isRequired ? mission.missionRequired : mission.missionRecommended);
        if (plan->steps.empty()) return false;  // it is on its way
        // Buys one step a call, and only the level right above the present one: with a part at
        // level 2, a step to level 4 buys nothing. When the gold is short, lacksGold stays set for
        // PlayForGold to read.
        const PartsPlan::Step& next = plan->steps.front();
        lacksGold = next.price > gold;
        if (lacksGold || next.level != rifle.GetUpgradePartLvl(next.part) + 1) return false;
        BuyPart(inHand, next.part);
        return true;
    }
    const auto gun = status == BuyGun ? MissionRequirements::FindWeaponWithRequirements(mission) : std::nullopt;
    lacksGold = gun && GunOf(*gun).cost1Quant > gold;
    if (!gun || lacksGold) return false;
    BuyRifle(*gun);
    return true;
}

// Than the rifle with which he could hunt: true when he has bought what the hunt recommends, or some of it.
bool SimulatedPlayer::LooksForBetter(const BasicMission& mission) {
    // Needs a rifle that can do the hunt, so callers test FindRifle first. It starts from the
    // strongest such rifle, whatever he held before.
    inHand = FindRifle(mission)->gunID;
    const bool hasBought = FollowAdvice(mission, false);
    if (hasBought) Spend(15);
    else advice[std::size_t(tier) - 1].warnings += isWarned;
    // With buysOneThing he goes hunting right after a purchase. Otherwise true makes the caller
    // return, and the next Step asks again until nothing more is bought.
    return hasBought && !buysOneThing;
}

void SimulatedPlayer::BuyWhatHeLikes() {
    const Gun& best = GunOf(Constants::premiumGunsArray[tier - 1]);
    if (!rifles.contains(best.gunID) && gold >= best.cost1Quant) return BuyRifle(best.gunID);
    const UpgradableParts part = UpgradableParts(RandomWhole(0, Constants::PARTS_UPGRADE_COUNT));
    const PartState& state = *rifles[inHand].GetPartState(part);
    const WeaponPart* next = GameDataHolder::GetCurrentPart(WeaponType::SniperRifle, inHand, part, state.level + 1);
    if (!next || state.delivery.IsOnItsWay() || next->softUpgradeCost > gold) return;
    // Cheap means below a twelfth of his gold, so below 100 when he has 1200. Dearer parts that he
    // can still pay for are bought in 12 of 100 tries, and a try comes with each Step.
    const bool isCheap = next->softUpgradeCost < gold / 12;  // for him
    if (isCheap || Chance() < 0.12f) BuyPart(inHand, part);
}

// Buys what the hunt needs, by the cheapest road to it and to a later one. True when something was bought.
bool SimulatedPlayer::Shop(const BasicMission& mission, const BasicMission& later) {
    int bestCost = std::numeric_limits<int>::max(), bestGun = 0;
    PartsPlan bestPlan;
    for (const auto& [id, gun] : Content().sniperRifles) {
        const int price = rifles.contains(id) ? 0 : gun.cost1Quant;
        // Skips rifles with a negative price, and rifles of a higher tier that he would have to
        // pay for. Those he owns count as price 0 and pass whatever their tier.
        if (price < 0 || (price > 0 && gun.gunTier > tier)) continue;
        const auto near = MakePlan(id, mission), far = MakePlan(id, later);
        if (!near) continue;
        // Compares the whole road to the later hunt. A rifle that can never do that hunt pays a
        // penalty instead: price 500, near parts 100 and a reward of 50 give 500 + 300 + 200 =
        // 1000, so one for 500 with 400 of parts up to the later hunt wins at 900.
        const int cost = price + (far ? far->price : near->price * 3 + 4 * mission.rewardAmountSuccess);
        if (cost < bestCost) bestCost = cost, bestGun = id, bestPlan = *near;
    }
    if (!bestGun) return trouble = "no rifle can do hunt " + std::to_string(mission.id), false;
    // The rifle is bought alone; its parts follow in a later call, planned anew from the gold that
    // is left.
    if (!rifles.contains(bestGun)) {
        lacksGold = gold < GunOf(bestGun).cost1Quant;
        if (lacksGold) return false;
        BuyRifle(bestGun);
        return true;
    }
    bool hasBought = false;
    lacksGold = false;
    for (const auto& [part, partLevel, price] : bestPlan.steps) {
        const PartState& state = *rifles[bestGun].GetPartState(part);
        // Levels must be bought in order. A part without import time rises at once, so its next
        // level can follow in this same loop; an imported one blocks its further levels until it
        // arrives.
        if (state.delivery.IsOnItsWay() || partLevel != state.level + 1) continue;
        if (gold < price) {
            // Goes on after a part that is too dear, since a cheaper one later in the plan may
            // still be affordable.
            lacksGold = true;
            continue;
        }
        BuyPart(bestGun, part);
        hasBought = true;
    }
    return hasBought;
}

// ------------------------------------------------------------------ hunts
bool SimulatedPlayer::Shoot(const BasicMission& mission, const OwnedGunData& rifle, double& seconds, int& pay,
                            Counts& counts) {
    // Rolls one hunt and returns whether it was won. The time, the gold for hits and the kills go
    // out through the references, and they hold what happened so far when the hunt is lost too.
    const BaseGunStats stats = StatsOf(rifle);
    const HitBoxType wanted = mission.killType;
    const bool isBoss = mission.type == MissionModes::Boss;
    const int farthest = std::ranges::max(mission.GetMissionRoutes());
    // Far routes add up: with the farthest at 6 on map 2 he needs 5 + 2 + 3 + 3 = 13.
    const float neededZoom = 5 + (farthest > 2 ? 2.f : 0) + (farthest > 5 ? 3.f : 0) + 1.5f * float(mission.mapGroupID);
    // Stability and zoom only scale his aim. Stability 50 gives 0.9 and half the needed zoom gives
    // 0.85, so he hits with 0.765 of his aim; zoom beyond the need adds nothing.
    const float hitChance =
        aim * (0.8f + 0.2f * stats.stability / 100) * std::min(1.f, 0.7f + 0.3f * stats.maxZoom / neededZoom);

    std::vector<Animal> animals;
    for (const BaseRouteData& route : mission.spawns.singleSpawn)
        for (const EnemySpawnData& spawn : route.enemies) {
            const Enemy* enemy = Content().enemies.Find(spawn.enemyID);
            const float pace = isBoss ? spawn.alertSpeedOverride : 1;
            // Predators reach him sooner than prey gets away. A faster boss shortens the way: 20
            // seconds at pace 2 with a reaction delay of 1 leave 11.
            const float way = enemy->IsHunter() ? RandomReal(14, 26) + (farthest > 5 ? 4.f : 0) : RandomReal(26, 48);
            animals.push_back({enemy, float(enemy->hp + mission.bonusHP), way / pace + enemy->reactionDelay,
                               mission.IsTarget(enemy->id)});
        }

    const auto countKill = [&](const Animal& animal) {
        ++counts[animal.enemy->IsHunter() ? "kill_enemy_hunt" : "kill_enemy_prey"];
        if (animal.enemy->id == 1) ++counts["kill_enemy_zombie"];
    };
    int done = 0, rounds = int(stats.magazineSize);
    double alarm = -1;  // when the first shot woke them
    seconds = 8 + 1.5 * double(animals.size());
    while (true) {
        // The close fights.
        for (std::size_t i = 0; alarm >= 0 && i < animals.size();) {
            // A copy, because the erase below would leave a reference pointing at the next animal.
            // After an erase i stays, as the next animal has moved into its place.
            const Animal animal = animals[i];
            if (alarm + animal.time > seconds) {
                ++i;
                continue;
            }
            animals.erase(animals.begin() + std::ptrdiff_t(i));
            if (!animal.enemy->IsHunter()) continue;  // it has run away
            seconds += 6;
            const float hit =
                stats.damage * DamageFactor(mission, animal.enemy->id, CloseFightOrgan(mission, animal.enemy->id));
            // He loses if one hit does not kill, and in a tenth of the close fights even if it
            // would.
            if (animal.life > hit || Chance() > 0.9f) return false;
            done += animal.isTarget;
            countKill(animal);
        }
        const int left = int(std::ranges::count_if(animals, &Animal::isTarget));
        if (done >= mission.targetsToKill) break;
        // Too few targets are left, because some ran away or died by the wrong organ: with 3 to
        // kill, 1 done and 1 left, the hunt is lost. The win is tested first, so a last kill
        // counts even when the time is over.
        if (left + done < mission.targetsToKill) return false;
        if (mission.timeForKill && seconds > mission.timeForKill) return false;

        // Predators first once they are awake, then who leaves first.
        const bool isAwake = alarm >= 0;
        const bool hasThreat =
            isAwake && std::ranges::any_of(animals, [](const Animal& a) { return a.enemy->IsHunter(); });
        // The search below finds someone: with a threat there is a predator, and without one the
        // tests above ensure that at least one target is left.
        auto prey = animals.end();
        for (auto animal = animals.begin(); animal != animals.end(); ++animal)
            if ((hasThreat ? animal->enemy->IsHunter() : animal->isTarget) &&
                (prey == animals.end() || animal->time < prey->time))
                prey = animal;
        if (!isAwake && wanted != HitBoxType::Any) seconds += 3;  // looks for the organ
        if (Chance() < hitChance * (isAwake ? 0.75f : 1)) {
            HitBoxType organ = AnyOrgan();
            // The organ asked for is hit in 90 of 100 hits while they are calm and in 75 once they
            // are awake. For enemy 1 the next line can still turn it into a head shot.
            if (wanted > HitBoxType::BodyShot && Chance() < (isAwake ? 0.75f : 0.9f)) organ = wanted;
            if (prey->enemy->id == 1 && Chance() < 0.6f) organ = HitBoxType::HeadShot;
            prey->life -= stats.damage * DamageFactor(mission, prey->enemy->id, organ);
            const std::string kind = prey->enemy->id == 1 ? "Zombie" : "All";
            // Gold is paid for each hit, not only for the kill, and is kept when the hunt is lost.
            pay += Tuning(("SM_" + kind + NameOf(organ) + "BonusGold").c_str());
            if (prey->life <= 0) {
                // A target killed by the wrong organ is gone without counting, which can make the
                // hunt impossible to win. A brain shot also passes for a head shot, and against a
                // boss the organ only changes the damage.
                const bool isRight = wanted == HitBoxType::Any || isBoss || organ == wanted ||
                                     (organ == HitBoxType::BrainShot && wanted == HitBoxType::HeadShot);
                done += prey->isTarget && isRight;
                countKill(*prey);
                if (organ == HitBoxType::HeadShot) ++counts["kill_head"];
                if (organ == HitBoxType::BrainShot) ++counts["kill_brain"];
                if (organ == HitBoxType::HeartShot) ++counts["kill_heart"];
                if (organ == HitBoxType::LungShot) ++counts["kill_lung"];
                animals.erase(prey);
            }
        }
        // The first shot wakes them whether it hits or not. From here on each animal's time runs,
        // counted from this moment.
        if (!isAwake) alarm = seconds;
        seconds += GunOf(rifle.gunID).boltTime + 1.3;
        if (--rounds == 0) rounds = int(stats.magazineSize), seconds += stats.reloadTime;
    }
    seconds += 4;
    return true;
}

// The caller must know that a rifle fits, as the result of FindRifle is used without a test.
// Number is the place in the story or among the bosses, and 0 for a wanted hunt.
bool SimulatedPlayer::Play(const BasicMission& mission, int number, bool isForGold) {
    CountPurse();
    const OwnedGunData& rifle = *FindRifle(mission);
    inHand = rifle.gunID;
    double seconds = 0;
    int pay = 0;  // for hits
    Counts kills;
    const bool isWon = Shoot(mission, rifle, seconds, pay, kills);
    Spend(seconds + menuSeconds);
    // Taken after Spend: with full energy, Tick has just set the refill to start from the end of
    // the hunt, so the time spent hunting refills nothing.
    --energy;
    pay += isWon ? mission.rewardAmountSuccess : mission.rewardAmountFail;
    const bool isBoss = mission.type == MissionModes::Boss, isStory = mission.type == MissionModes::Mission;
    Earn(pay, isBoss ? Bosses : isStory ? Hunts : Wanted);
    // The video pays the same sum once more, under its own kind of income. The entry in hunts
    // keeps the single pay.
    if (isWon && !isBoss && clock >= nextVideo && Chance() < watchesVideos) {
        Earn(pay, Videos);
        Spend(30);
        nextVideo = clock + global<online::AdNetwork>().nextVideoAfter;
    }
    Learn(isWon ? mission.xpSuccess : mission.xpFail);
    Count(kills);
    const bool isProgress = isStory || isBoss;
    hunts.push_back({mission.type, mission.mapGroupID, number, isWon, tier, isForGold, pay, seconds + menuSeconds});
    lostInARow = isWon ? 0 : lostInARow + 1;

    // Counts the hunts since the story or a boss last moved on; losing a story hunt does not end
    // the row.
    if (!isProgress) longestRowForGold = std::max(longestRowForGold, ++rowForGold);
    if (!isProgress || !isWon) return isWon;
    rowForGold = 0;
    storyDone += isStory;
    // Uses the map of the hunt and not tier, since StepByAdvice also plays hunts left over on
    // earlier maps.
    ++(mission.type == MissionModes::Boss ? boss : story)[mission.mapGroupID - 1];
    Count({{"complete_map_" + std::to_string(mission.mapGroupID), 1}});
    const auto canDoIt = [&](const auto& entry) { return StatsOf(entry.second).CheckStats(mission.missionRequired); };
    // If no other rifle of his could have done this hunt, the rifle used gets the credit for
    // opening it.
    if (std::ranges::count_if(rifles, canDoIt) == 1) ++huntsOpened[rifle.gunID];
    return true;
}

int SimulatedPlayer::CountHuntsForGold(int map) const {
    // Goes by the map he had reached at the time, not the one he hunted on, as PlayWanted may fall
    // back to an earlier map.
    return int(std::ranges::count_if(hunts, [map](const Hunt& hunt) { return hunt.tier == map && hunt.isForGold; }));
}

// A run of the hardest level that the rifle allows. False when there is none, or no more today.
bool SimulatedPlayer::PlaySurvival(bool isForGold) {
    const SurvivalMission* run = nullptr;
    for (int difficulty = 1; difficulty <= 3; ++difficulty) {
        const SurvivalMission* harder = Content().survivalMissions.Find((tier - 1) * 3 + difficulty);
        if (FindRifle(*harder)) run = harder;
    }
    if (!run || survivalsToday == SurvivalLeaderboard::triesPerDay) return false;
    ++survivalsToday;
    const OwnedGunData& rifle = *FindRifle(*run);
    const double shot = GunOf(rifle.gunID).boltTime + 1.3;
    int kills = 0, streak = 0, points = 0;
    double seconds = 20;
    Counts counts;
    for (const WaveSpawn& wave : run->spawns.waves) {
        const bool isSurvived = Chance() < 0.7f + 0.25f * aim;
        double wait = kills ? run->spawns.delayBeetweenWaves + RandomReal(3, 9) : 0;  // until the next comes into sight
        // The first wave is recognised by its address, so the loop must go over references; a copy
        // would never match.
        const int all =
            wave.totalSpawned + (&wave == &run->spawns.waves.front() ? 1 : 0);  // one is there from the start
        // In the wave that ends the run he still gets half of them, rounded down: 2 of 5.
        for (int left = isSurvived ? all : all / 2; left > 0; --left) {
            wait += RandomReal(wave.minSpawnDelay, wave.maxSpawnDelay);
            while (Chance() > aim * 0.8f) wait += shot;
            // The wait holds the delay of the spawn and the time of missed shots. If it exceeds
            // the combo time the streak starts over; quick kills with 10 combo points add 0, 10,
            // 20.
            streak = wait > run->comboTime ? 0 : streak;
            const HitBoxType organ = AnyOrgan();
            points += run->pointForKill + run->PointsFor(organ) + run->comboPoints * streak++;
            if (organ == HitBoxType::LungShot) ++counts["kill_lung"];
            if (organ == HitBoxType::HeartShot) ++counts["kill_heart"];
            ++kills, seconds += std::exchange(wait, 0);
        }
        if (!isSurvived) break;
    }
    counts["kill_enemy_hunt"] = kills;
    Spend(seconds + menuSeconds);
    --energy;
    Earn(points * run->softForPoint, Survival);
    Learn(run->xpSuccess);
    Count(counts);
    hunts.push_back(
        {MissionModes::Survival, tier, 0, true, tier, isForGold, points * run->softForPoint, seconds + menuSeconds});
    if (isForGold) longestRowForGold = std::max(longestRowForGold, ++rowForGold);
    return true;
}

void SimulatedPlayer::PlayExtermination() {
    const ExterminationMission& run = *Content().exterminationMissions.Find((tier - 1) * 3 + RandomWhole(1, 4));
    const WaveSpawn& wave = run.spawns.waves[0];
    int earned = 0, kills = 0;
    double seconds = 8;
    for (; seconds < run.timeForKill && earned < run.maxBadgeReward; ++kills) {
        // He needs at least 3 / aim seconds for each, so 4 seconds with an aim of 0.75, however
        // fast they come. Unlike Play and PlaySurvival, this mode takes no energy.
        seconds += std::max(RandomReal(wave.minSpawnDelay, wave.maxSpawnDelay), 3 / aim);
        earned += run.BadgesFor(AnyOrgan());
    }
    Spend(seconds + menuSeconds);
    Learn(run.xpSuccess);
    Count({{"kill_enemy_hunt", kills}});
    // Remembered so that the entry in hunts shows the gold of the prizes, with what their crates
    // contained.
    const int goldBefore = gold;
    for (const int completed : badges.AddBadges(std::min(earned, run.maxBadgeReward))) {
        const auto& prizes = *Content().exterminationModeRewards.Find(completed);
        Give(prizes.reward1Id, prizes.reward1Amount, Goals);
        Give(prizes.reward2Id, prizes.reward2Amount, Goals);
        Give(prizes.reward3Id, prizes.reward3Amount, Goals);
    }
    hunts.push_back(
        {MissionModes::Extermination, tier, 0, true, tier, false, gold - goldBefore, seconds + menuSeconds});
    FinishDaily(DailyMissionData::Extermination);
}

// Wins half of them, and so a crate. One opens at a time: the others' places stay full.
void SimulatedPlayer::PlayMatches() {
    constexpr int arenaOpens = 24, matchSeconds = 180;
    // Opens the crate of an earlier sitting before the new matches, which frees its place. While a
    // crate waits, further matches take time but bring nothing.
    if (const LootboxData* opened = std::exchange(arenaCrate, nullptr)) Open(*opened);
    // Half of the day's matches, as Sit is called twice a day.
    for (int match = 0; story[0] > arenaOpens && match < matchesADay / 2; ++match) {
        Spend(matchSeconds + menuSeconds);
        if (arenaCrate || Chance() < 0.5f) continue;
        std::vector<const LootboxData*> crates;  // of the league; he climbs as he comes from map to map
        std::vector<float> weights;
        for (const auto& [id, crate] : Content().lootboxData)
            if (crate.pvpLeague == std::min(tier, 5)) crates.push_back(&crate), weights.push_back(crate.chance);
        arenaCrate = crates[std::size_t(DropRandom::RandomItemWithProbalility(weights))];
    }
}

bool SimulatedPlayer::PlayForFun() {
    constexpr float exterminates = 0.1f, playsWanted = 0.02f;
    // One roll is cut into bands. With playsSurvival at 0.2, a roll below 0.2 is survival, up to
    // 0.22 a wanted hunt, and from 0.9 an extermination; the rest returns false and leaves the
    // turn to Step.
    const float wish = Chance();
    if (story[0] > survivalOpens && wish < playsSurvival) return PlaySurvival(false);
    if (story[0] > survivalOpens && wish < playsSurvival + playsWanted) return PlayWanted(false);
    // The exchange has to stay last: it marks the day's extermination as used only when the tests
    // before it have let him through.
    if (story[0] <= exterminationOpens || wish < 1 - exterminates || std::exchange(hasExterminatedToday, true))
        return false;
    PlayExtermination();
    return true;
}

void SimulatedPlayer::PlayForGold() {
    // Notes whether the shop lacked gold and clears the flag, so that only hunts with a purchase
    // in view count as hunts for gold.
    const bool isForGold = std::exchange(lacksGold, false);
    ++huntsSinceOpen;
    if (rowForGold > 200) trouble = "hunts for gold without end on map " + std::to_string(tier);
    else if (story[0] > survivalOpens && Chance() < 0.4f && PlaySurvival(isForGold)) return;
    if (!PlayWanted(isForGold)) trouble = "nothing left to hunt on map " + std::to_string(tier);
}

// On the last map for which he has a rifle.
bool SimulatedPlayer::PlayWanted(bool isForGold) {
    for (int map = tier; map > 0; --map) {
        const WantedMission& wanted = *Content().wantedMissions.Find((map - 1) * 10 + RandomWhole(1, 11));
        // True means that a hunt was played, not that it was won.
        if (FindRifle(wanted)) return Play(wanted, 0, isForGold), true;
    }
    return false;
}

// For how long neither a story hunt nor a boss of any map could be played.
void SimulatedPlayer::MeasureStandstill() {
    const auto isOpen = [&](const BasicMission* hunt) { return hunt && FindRifle(*hunt); };
    for (int map = 1; map <= tier; ++map) {
        const int hunt = story[map - 1], animal = boss[map - 1];
        // One open story or boss hunt on any map reached ends the standstill. A number past 30 or
        // past 6 means that the map has no more of that kind.
        if (isOpen(hunt > 30 ? nullptr : Content().missions.Find((map - 1) * 30 + hunt)) ||
            isOpen(animal > 6 ? nullptr : Content().bosses.Find((map - 1) * 6 + animal)))
            openAt = played, huntsSinceOpen = 0;
    }
    Standstill& longest = standstills[std::size_t(tier) - 1];
    longest.hunts = std::max(longest.hunts, huntsSinceOpen);
    longest.minutes = std::max(longest.minutes, (played - openAt) / 60);
}

// One thing at a time: the boss when the story has come that far, the story, else the shop or gold for it.
void SimulatedPlayer::Step() {
    MeasureStandstill();
    if (buysWhatHeLikes) BuyWhatHeLikes();
    int &nextStory = story[tier - 1], &nextBoss = boss[tier - 1];
    // Numbers beyond the last hunt are held at 30, so looking 11 hunts ahead still gives a mission
    // near the end of the map.
    const auto storyHunt = [&](int number) { return Content().missions.Find((tier - 1) * 30 + std::min(number, 30)); };
    const BossMission& bossHunt = *Content().bosses.Find((tier - 1) * 6 + std::min(nextBoss, 6));
    const bool hasStory = nextStory <= 30;
    const BasicMission& next = hasStory ? static_cast<const BasicMission&>(*storyHunt(nextStory)) : bossHunt;

    // Boss 2 waits until story hunt 10 is won, and boss 6 until the story of the map is finished.
    // On the first map boss 1 comes after the first hunt, on the others after the fifth.
    const int storyBefore = tier == 1 && nextBoss == 1 ? 1 : 5 * nextBoss;  // the first boss comes early
    if (nextBoss <= 6 && (!hasStory || bossesFirst || nextStory > storyBefore) && FindRifle(bossHunt) &&
        lostInARow < 3) {
        if (followsAdvice && LooksForBetter(bossHunt)) return;
        // Play raises nextBoss through the array, so the second test sees the new value and is
        // true only after the sixth boss. Only this takes him to the next map.
        if (Play(bossHunt, nextBoss) && nextBoss > 6) {
            minutesAtBoss.push_back(played / 60);
            ++tier;
        }
        return;
    }
    lacksGold = false;
    if (followsAdvice) return StepByAdvice(next, bossHunt);
    // Orders parts ahead, since they take time to arrive.
    const BasicMission& soon = hasStory ? static_cast<const BasicMission&>(*storyHunt(nextStory + 5)) : bossHunt;
    const BasicMission& later = hasStory ? static_cast<const BasicMission&>(*storyHunt(nextStory + 11)) : bossHunt;
    // Shops for the hunt five ahead while he can still play the next one, and then goes on to hunt
    // in the same step, so that delivery time passes while he plays.
    if (FindRifle(next) && !FindRifle(soon) && Shop(soon, later)) Spend(15);
    if (hasStory && FindRifle(next) && lostInARow < 3) {
        Play(next, nextStory);
        return;
    }
    // After three losses in a row he does something else once, and then the hunt may be tried
    // again.
    lostInARow = 0;
    const BasicMission& wish = hasStory && !FindRifle(next) ? next : bossHunt;
    if (!FindRifle(wish) && Shop(wish, soon)) Spend(20);
    else PlayForGold();
}

// Presses Hunt and buys what he is led to, or hunts for gold until he can.
void SimulatedPlayer::StepByAdvice(const BasicMission& next, const BossMission& bossHunt) {
    const bool isStory = next.type == MissionModes::Mission;
    if (isStory && !FindRifle(next)) CountStop();
    if (bossesFirst && boss[tier - 1] <= 6 && !FindRifle(bossHunt) && FollowAdvice(bossHunt, true)) return Spend(15);
    if (FindRifle(next) && lostInARow < 3) {
        if (!LooksForBetter(next)) Play(next, isStory ? story[tier - 1] : boss[tier - 1]);
        return;
    }
    if (!FindRifle(next) && FollowAdvice(next, true)) return Spend(15);
    // With a rifle for the next hunt, this point is reached only after three losses in a row; he
    // then prepares for the boss.
    if (boss[tier - 1] <= 6 && FindRifle(next) && FollowAdvice(bossHunt, true)) return Spend(15);
    // Story hunts remain on earlier maps only for a player who takes bosses first, since otherwise
    // the sixth boss waits for hunt 30.
    for (int map = 1; map < tier; ++map) {
        const int number = story[map - 1];
        const BasicMission* old = number > 30 ? nullptr : Content().missions.Find((map - 1) * 30 + number);
        if (old && FindRifle(*old) && lostInARow < 3) return void(Play(*old, number));
    }
    lostInARow = 0;
    PlayForGold();
}

// ------------------------------------------------------------------ rewards
void SimulatedPlayer::Earn(int amount, Income from) {
    gold += amount;
    // After the last boss tier is 6, and BeginDay still pays out once more. Without the limit that
    // income would look for a sixth map.
    purses[std::size_t(std::min(tier, 5)) - 1].earned[from] += amount / HuntOf(std::min(tier, 5));
}

double SimulatedPlayer::Purse::Earned() const { return std::accumulate(earned.begin(), earned.end(), 0.0); }

void SimulatedPlayer::CountPurse() { purses[std::size_t(tier) - 1].held.push_back(gold / HuntOf(tier)); }

void SimulatedPlayer::Give(int item, int amount, Income from) {
    if (item == Constants::GOLD_ID) Earn(amount, from);
    if (item == Constants::DIAMOND_ID) diamonds += amount;
    if (item == Constants::SNIPER_RIFLE_BLUEPRINT) blueprints += amount;
    // A crate is opened on the spot, and what it contains comes back through Give as income from
    // crates, whatever the source of the crate was.
    if (const int box = Constants::GetLootboxOfItem(item)) Open(*LootboxData::Get(box));
}

void SimulatedPlayer::Open(const LootboxData& box) {
    for (const RewardedItem& reward : DrawRewards(box))
        if (reward.type == RewardType::Item) Give(reward.rewardId, reward.amount, Crates);
        else (reward.type == RewardType::Mod ? addons : perks) += reward.amount;
}

void SimulatedPlayer::Learn(int gained) {
    xp += gained;
    // One gain can bring several levels: 250 points against 100 and then 120 give two levels and
    // leave 30. The loop ends where the table has no row for the level.
    for (const LevelUpPrize* prize; (prize = Content().levelUpPrizes.Find(level)) && xp >= prize->xpNeeded; ++level) {
        xp -= prize->xpNeeded;
        energy = Tuning("MaximumEnergy");
        Give(prize->normalReward.rewardId, prize->normalReward.amount, Goals);
    }
}

void SimulatedPlayer::Count(const Counts& counts) {
    for (const auto& [key, amount] : counts) {
        counted[key] += amount;
        // Each kill is counted under one of these two keys, so the zombie key must stay out or
        // such a kill would count twice for the day.
        if (key == "kill_enemy_hunt" || key == "kill_enemy_prey") killsToday += amount;
        const AchievementData* bounty = Content().achievements.Find(key);
        int& done = claimed[key];
        // Pays each level once, several in one go if the count jumps: with levels at 10 and 50,
        // going from 8 to 60 pays two. The reference done keeps claimed up to date.
        while (bounty && done < bounty->GetMaxLevel() && counted[key] >= bounty->GetRequiredAmount(done))
            Give(bounty->rewardID, bounty->GetReward(done++), Goals);
    }
}

void SimulatedPlayer::FinishDaily(int id) {
    if (std::ranges::find(dailiesDone, id) != dailiesDone.end()) return;
    dailiesDone.push_back(id);
    const DailyMissionData& mission = *Content().dailyMissions.Find(id);
    Give(mission.rewardId, mission.rewardsAmount[std::size_t(std::min(tier, 5)) - 1], Days);
    const int others = Content().dailyMissions.Find(DailyMissionData::AllOthers)->targetQuantity;
    // The equality makes this happen once: the call adds its own entry, and the number of finished
    // missions is then past the target.
    if (int(dailiesDone.size()) == others) FinishDaily(DailyMissionData::AllOthers);
}

void SimulatedPlayer::BeginDay() {
    const LootboxData& rare = *LootboxData::Get(Constants::GetLootboxOfItem(Constants::RARE_LOOT_BOX));
    // Diamonds are compared again after each crate, as a crate may itself contain some.
    for (; buysCrates && diamonds >= rare.cost; ++cratesBought) {
        diamonds -= rare.cost, diamondsSpent += rare.cost;
        Open(rare);
    }
    // The row is written before the day's gifts. Gold plus goldSpent does not fall when he buys,
    // so rows show income apart from spending.
    calendar.push_back(
        {tier, gold, diamonds, gold + goldSpent, diamonds + diamondsSpent, cratesBought, blueprints, addons, perks});
    // The gifts go round: with 7 rows, days 0 to 6 take rows 1 to 7 and day 7 takes row 1 again.
    const DailyRewardData& reward = *Content().dailyRewards.Find(days++ % Content().dailyRewards.Count() + 1);
    Give(reward.reward.rewardId, reward.reward.amount, Days);
    // Still reads the count of the day that has ended, so it must come before the counters are
    // cleared below.
    if (survivalsToday > 0) Earn(goldOfDaysBoard, Goals);
    // Each seventh day ends the badge count whether or not he has any; the gold is paid only if he
    // had some.
    if (days % 7 == 0) Earn(std::exchange(badges, {}).totalBadges ? goldOfWeeksBoard : 0, Goals);
    Count({{"play_row", 1}});
    dailiesDone.clear();
    killsToday = survivalsToday = 0;
    hasHuntedToday = hasExterminatedToday = false;
}

// ------------------------------------------------------------------ time
void SimulatedPlayer::Spend(double seconds) {
    // The clock also covers the time away from the game and drives deliveries, energy and free
    // crates; played grows only while he plays.
    clock += seconds;
    played += seconds;
    Tick();
}

void SimulatedPlayer::Tick() {
    std::erase_if(deliveries, [&](const Delivery& delivery) {
        if (delivery.arrives > clock) return false;
        rifles[delivery.gun].GetPartState(delivery.part)->UpgradePart();
        return true;
    });
    const int most = Tuning("MaximumEnergy"), wait = Tuning("EnergyRefillTime");
    // Moves energySince on by whole waits and so keeps the rest: after 1500 seconds with a wait of
    // 600 he gets 2 and 300 seconds count towards the next. At full energy the waiting time is
    // dropped.
    for (; energy < most && clock - energySince >= wait; energySince += wait) ++energy;
    if (energy >= most) energySince = clock;
}

void SimulatedPlayer::Sit(double seconds) {
    // Fixed before the matches, so the time they take is missing from the hunts of this sitting.
    const double end = played + seconds;
    if (tier <= 5 && clock >= nextCrate) {
        const Freebox& crate = *Freebox::Get(tier - 1);
        Open(crate);
        nextCrate = clock + crate.freeboxWaitTime;
        Count({{"open_freebox", 1}});
        FinishDaily(DailyMissionData::FreeCrate);
    }
    PlayMatches();
    while (played < end && tier <= 5 && trouble.empty()) {
        Tick();
        // Enough kills finish the head shot mission as well. FinishDaily ignores a mission already
        // done, so the test may be repeated in each round.
        if (killsToday >= Content().dailyMissions.Find(DailyMissionData::Kill)->targetQuantity)
            FinishDaily(DailyMissionData::Kill), FinishDaily(DailyMissionData::HeadShot);
        // Stands before the test for energy because the daily hunt takes none.
        if (!hasHuntedToday && story[0] > dailyHuntOpens) {  // with a built premium rifle, so nearly always won
            hasHuntedToday = true;
            Spend(100 + menuSeconds);
            if (Chance() < aim + 0.15f) {
                Give(Constants::DIAMOND_ID, Content().dailyHuntingMissions.Find(3 * (tier - 1) + 1)->rewardQuant, Days);
                FinishDaily(DailyMissionData::DailyHunt);
                ConsiderDailyRifle();
            }
        } else if (energy < 1) {
            return;
        } else {
            const double before = played;
            // Time spent for fun is moved out of the standstill, which would otherwise seem longer
            // than he was really held up.
            if (PlayForFun()) openAt += played - before;
            else Step();
        }
    }
}

void SimulatedPlayer::Live() {
    // The tutorial: a hunt with a borrowed rifle, then the first rifle, its first part and the first crate.
    constexpr int longest = 400;
    const Gun& first = *GameDataHolder::GetGunByOrder(WeaponType::SniperRifle, 0);
    // Set directly and not through Earn and Pay, so the tutorial appears neither in the income nor
    // in the spending.
    gold = Tuning("StartGoldAmount") + Content().missions.Find(1)->rewardAmountSuccess - first.cost1Quant;
    diamonds = Tuning("StartPremiumAmount");
    energy = Tuning("MaximumEnergy");
    rifles.emplace(first.gunID, OwnedGunData(WeaponType::SniperRifle, first.gunID)).first->second.ammoUpgradeLvl.level =
        1;
    inHand = first.gunID;
    story[0] = 2;
    // Raises days to 1, so during the first day the sittings below start at 0 and at half a day.
    BeginDay();
    Open(*LootboxData::Get(Constants::TUTORIAL_BOX));
    Spend(420);
    while (tier <= 5 && trouble.empty() && days < longest) {
        for (const double start : {0., day / 2}) {
            // The clock never goes back: if the last sitting ran over, the next begins where it
            // ended. Each lasts half of the daily minutes, in seconds: 40 minutes a day give two
            // of 1200.
            clock = std::max(clock, (days - 1) * day + start);
            Tick();
            Sit(minutesADay * 30);
        }
        clock = std::max(clock, days * day);
        BeginDay();
    }
    if (tier <= 5 && trouble.empty()) trouble = "not done after " + std::to_string(longest) + " days";
}

}
