/*
 * Holds the shipped tables of hunts, bosses and enemies to the rules that keep every row playable.
 * Each test walks one table in the order of its rows and reports the column that breaks a rule.
 * CheckMission carries what all five mission tables share and CheckTargets what concerns aims and
 * routes, while DamageFor and LastHit give them the strength of a player to measure an animal's
 * life against. The tests share nothing but the loaded content, yet some carry values from row to
 * row, so the order of the rows matters to them.
 */
#include "ShippedContent.h"
#include "game/content/BaseGunStats.h"
#include "game/content/BossMission.h"
#include "game/content/DailyHunting.h"
#include "game/content/Enemy.h"
#include "game/content/ExterminationMission.h"
#include "game/content/Gun.h"
#include "game/content/ModificatorsManager.h"
#include "game/content/SurvivalMission.h"
#include "game/content/WantedMission.h"
#include "game/content/WeaponPart.h"
#include "game/enemies/MissionEnemyBundles.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"

namespace tests {

class ShippedHuntsTest : public ShippedContent {
protected:
    // Gives null for an unknown id, which the rules use as their test that an enemy exists.
    static const Enemy* FindEnemy(int id) { return global<GameDataHolder>().enemies.Find(id); }

    // The name is put together here: "AllHeadShot" reads SM_AllHeadShotDmgChange. The result is
    // multiplied with a rifle's damage.
    static float Factor(const std::string& hit) { return ModificatorsManager::GetFloat("SM_" + hit + "DmgChange"); }

    // Factor on the damage of the close fight's hit: in the demanded organ, else where a shot kills.
    static float LastHit(const BasicMission& mission, int enemyID) {
        // Must come first: in a boss mission neither the kind of enemy nor the demanded organ
        // changes the factor.
        if (mission.type == MissionModes::Boss) return Factor("BossDesiredShot");
        // Enemy 1 is the zombie. Its factor goes before the demanded organ, so killType has no
        // effect on it.
        if (enemyID == 1) return Factor("ZombieBrainShot");
        // Leans on the order of HitBoxType: what comes after BodyShot counts as a demanded organ.
        // Its name becomes part of the key, so LungShot reads SM_AllLungShotDmgChange, and a new
        // value there needs a tuning value of its own.
        if (mission.killType > HitBoxType::BodyShot)
            return Factor("All" + std::string(EnumNames(mission.killType)[int(mission.killType)].name));
        // With no organ demanded the player may choose, so the best of the three counts.
        return std::max({Factor("AllLungShot"), Factor("AllHeartShot"), Factor("AllBrainShot")});
    }

    // That the player has at least.
    static float DamageFor(const BasicMission& mission) {
        // The rifle at place 0 of the order has to exist, as it is used without a test.
        const Gun& first = *GameDataHolder::GetGunByOrder(WeaponType::SniperRifle, 0);
        const int required = mission.missionRequired.damage;
        // The required damage counts if there is one, else the recommended one, but never less
        // than the first rifle's damage, capped at 60. With no damage asked for, a first rifle of
        // 45 gives 45 and one of 80 gives 60; a required damage of 120 gives 120 with either.
        return std::max(float(required > 0 ? required : mission.missionRecommended.damage),
                        std::min(first.damage, 60.f));
    }

    // Measures the rifle with all its upgrades, so a need that only the last upgrade meets still
    // passes. The tier is tested apart from the stats.
    static bool CanBeDoneWith(const Gun& gun, const MissionRequirementsData& needs) {
        return gun.GetMaxedStats().CheckStats(needs) && needs.TestWeaponTier(gun.gunTier);
    }

    // What holds for the missions of all modes. Ids run through the maps.
    static void CheckMission(const BasicMission& mission, const TSVRow& row, int position, int missionsPerTier) {
        // Rows count from 0 and ids from 1. With 3 missions for each map, row 7 must have id 8,
        // map 7 / 3 + 1 = 3 and mission 7 % 3 + 1 = 2.
        Rule(row, "id", mission.id == position + 1, "leaves a gap");
        Rule(row, "map_group_id", mission.mapGroupID == position / missionsPerTier + 1);
        Rule(row, "mission", mission.mission == position % missionsPerTier + 1);
        Rule(row, "QTEAngleMod", mission.qtePart1SuccessAngleMod > 0);
        Rule(row, "QTEDropSpeedMod", mission.qtePart2DropSpeedMod > 0);
        // The last digit of the player's place names the spawn group: place 23 belongs to group 3.
        Rule(row, "spawn_group_id", mission.spawnGroupID == mission.playerSpawnID % 10,
             "is not the place where the hunter stands");

        const Assets& assets = global<Assets>();
        const std::string map = "scenes/" + Global::GetMapName(mission.mapGroupID);
        Rule(row, "map_group_id", !assets.Find(Assets::FileOf(map)).empty(), "leads to no scene");

        // One and the same rifle of the map's tier has to meet both the required and the
        // recommended needs; two rifles that meet one each are not enough. Rifles whose first
        // price is 0 or less do not count.
        bool isPossible = false;
        for (const auto& [id, gun] : global<GameDataHolder>().sniperRifles)
            if (gun.gunTier == mission.mapGroupID && gun.cost1Quant > 0)
                isPossible |=
                    CanBeDoneWith(gun, mission.missionRequired) && CanBeDoneWith(gun, mission.missionRecommended);
        Rule(row, "req_damage", isPossible, "and the other needs are met by no rifle that costs gold");

        // A close fight can be won with the damage that is asked for; with a boss, once it is wounded.
        const float damage = DamageFor(mission);
        // Without this rule a mission with no enemies would pass, because the loop below would
        // have nothing to check.
        Rule(row, "kill_by", !mission.GetMissionUniqueEnemies().empty(), "but there are no enemies");
        for (const int id : mission.GetMissionUniqueEnemies()) {
            const Enemy* enemy = FindEnemy(id);
            // The checks below read the enemy, so an unknown id is reported and passed over while
            // the others are still checked.
            if (!enemy) {
                row.Report("id", "enemy " + std::to_string(id) + " does not exist");
                continue;
            }
            const std::string animal = "templates/" + MissionEnemyBundles::GetTemplateName(*enemy);
            Rule(row, "id", !assets.Find(Assets::FileOf(animal)).empty(), "needs " + animal);
            // The bonus may be negative, which is why the sum must stay above 0: 50 hp with a
            // bonus of -50 is reported.
            const int life = enemy->hp + mission.bonusHP;
            Rule(row, "mod_hp", life > 0, "leaves enemy " + std::to_string(id) + " no life");
            // Prey and bosses are exempt. For the others one hit must be enough: damage 60 with a
            // factor of 1.5 takes 90, so a life of 90 passes and 91 is reported.
            Rule(row, "mod_hp",
                 enemy->IsPrey() || mission.type == MissionModes::Boss || float(life) <= damage * LastHit(mission, id),
                 "lets enemy " + std::to_string(id) + " survive any close fight");
            // The first story hunt is exempt because ShippedTutorialTest demands the opposite of
            // it: its animal has to survive a shot in the heart.
            const bool isLesson = mission.type == MissionModes::Mission && mission.id == 1;
            // The smaller factor counts, so that a hit in either place kills, not just one in the
            // better place.
            const float aimedHit =
                id == 1 ? Factor("ZombieHeadShot") : std::min(Factor("AllHeadShot"), Factor("AllHeartShot"));
            Rule(row, "mod_hp", isLesson || mission.type == MissionModes::Boss || float(life) <= damage * aimedHit,
                 "lets enemy " + std::to_string(id) + " survive a shot in the head or heart");
        }
        for (const int id : mission.spawns.targetsID) Rule(row, "target_enemy_id", FindEnemy(id), "is no enemy");
    }

    static void CheckTargets(const BasicMission& mission, const TSVRow& row) {
        const int targets = mission.spawns.CountTargets();
        // Both ends are allowed: with 3 targets an aim of 1 to 3 passes, while 0 and 4 are
        // reported.
        Rule(row, "aim_mission", mission.targetsToKill >= 1 && mission.targetsToKill <= targets,
             "of " + std::to_string(targets) + " targets");
        // An override of 0 stands for the unchanged pace, so it compares as 1. A husk with a
        // normal override of 1.2 and an alert one of 0 is reported, since 1 is less than 1.2.
        const auto pace = [](float factor) { return factor == 0 ? 1 : factor; };
        for (const BaseRouteData& route : mission.spawns.singleSpawn) {
            Rule(row, "enemy_id", !route.enemies.empty() && route.enemies.size() <= 4, "crowds a route");
            for (const EnemySpawnData& enemy : route.enemies)  // husks run from the start
                Rule(row, "speed2_override",
                     enemy.enemyID != 1 || pace(enemy.alertSpeedOverride) >= pace(enemy.normalSpeedOverride),
                     "slows husks down once they have heard a shot");
        }
    }
};

TEST_F(ShippedHuntsTest, Story) {
    // Both belong to the row before and are renewed only after they are compared. The -1 and the 0
    // let the first row pass.
    int lookOut = -1, pay = 0;
    std::map<int, std::set<int>> views;  // by map: places, each at its hours
    const int count = Each<Mission>("normalmissions", [&](const Mission& mission, const TSVRow& row, int position) {
        CheckMission(mission, row, position, Constants::MISSIONS_PER_TIER);
        CheckTargets(mission, row);
        // The first hunt of a map follows one on another map, where the same group number is a
        // different place.
        const bool isNewMap = position % Constants::MISSIONS_PER_TIER == 0;
        Rule(row, "spawn_group_id", isNewMap || mission.spawnGroupID != lookOut, "is where the hunt before began");
        lookOut = mission.spawnGroupID;
        views[mission.mapGroupID].insert(mission.playerSpawnID);
        Rule(row, "gold_success", mission.rewardAmountSuccess >= pay, "is less than the hunt before pays");
        pay = mission.rewardAmountSuccess;
        Text(row, "descr_no", "missionDescription_" + mission.descriptionNo, 2);
        Text(row, "descr_no", "gameplay_objective_" + mission.descriptionNo, 4);
        // A text with {0} needs an aim above 1, and a text without it an aim of exactly 1.
        const bool tellsNumber =
            StringManager::Get("missionDescription_" + mission.descriptionNo).find("{0}") != std::string::npos;
        Rule(row, "aim_mission", tellsNumber == (mission.targetsToKill > 1), "is not the number that its text tells");
    });
    EXPECT_EQ(count, Constants::TIERS_COUNT * Constants::MISSIONS_PER_TIER);
    // Places are kept in a set, so hunts that begin at the same place count once: ten hunts from
    // seven places are too few.
    for (const auto& [map, seen] : views) EXPECT_GE(seen.size(), 8u) << "pictures of map " << map;
}

// Compares plain damage, with no factor for the place of the hit. If the first rifle does 50 and
// its first barrel adds 10, a life of 51 to 60 passes.
TEST_F(ShippedHuntsTest, AnEarlyTargetSurvivesTheFirstRifleByAHairUntilItHasABarrel) {
    const Mission& hunt = *global<GameDataHolder>().missions.Find(5);
    const float life = float(FindEnemy(hunt.GetMainTargetEnemyID())->hp + hunt.bonusHP);
    const Gun& first = *GameDataHolder::GetGunByOrder(WeaponType::SniperRifle, 0);
    const WeaponPart& barrel =
        *GameDataHolder::GetCurrentPart(WeaponType::SniperRifle, first.gunID, UpgradableParts::Barrel, 1);
    EXPECT_GT(life, first.damage);
    EXPECT_LE(life, first.damage + barrel.damageUpgradeTotal);
}

TEST_F(ShippedHuntsTest, Bosses) {
    const int count =
        Each<BossMission>("bossmissions", [](const BossMission& mission, const TSVRow& row, int position) {
            CheckMission(mission, row, position, Constants::BOSSES_PER_TIER);
            CheckTargets(mission, row);
            const Enemy* boss = FindEnemy(mission.GetMainTargetEnemyID());
            // A boss borrows the template of another enemy, so its id and prefab id must differ,
            // and the zombie's may not be used.
            Rule(row, "target_enemy_id", boss && boss->id != boss->prefabID && boss->prefabID != 1, "is no boss");
            Rule(row, "target_enemy_id", boss && (boss->height > 0 || boss->length > 0), "has no size to tell");
            // Counts shots in the demanded place at the damage that the mission asks for. An
            // unknown boss gives 0 and so fails the rule below as well.
            const float shots = boss ? float(boss->hp) / (DamageFor(mission) * LastHit(mission, boss->id)) : 0;
            const float strongest = ModificatorsManager::GetFloat("CrystalBulletModDmg");
            // Being above the factor of the crystal bullet means that even such a bullet does not
            // kill at once. With a factor of 3, a boss of 900 hp and 200 damage for each hit needs
            // 4.5 shots and passes; 1300 hp would need 6.5 and is reported.
            Rule(row, "target_enemy_id", shots > strongest && shots <= 6, "falls to one shot, or to more than six");
            Text(row, "descr_no", "missionDescription_" + mission.descriptionNo + "_new", 2);
            Text(row, "descr_loading_no", "missionDescription_" + mission.descriptionLoaderNo, 1);
            Text(row, "descr_loading_no", "gameplay_objective_" + mission.descriptionLoaderNo, 4);
            Text(row, "descr_preview_no", "missionDescription_" + mission.descriptionPreviewNo, 1);
        });
    EXPECT_EQ(count, Constants::TIERS_COUNT * Constants::BOSSES_PER_TIER);
}

TEST_F(ShippedHuntsTest, Wanted) {
    const int count =
        Each<WantedMission>("wantedmissions", [](const WantedMission& mission, const TSVRow& row, int position) {
            CheckMission(mission, row, position, Constants::WANTED_MISSIONS_PER_TIER);
            CheckTargets(mission, row);
        });
    EXPECT_EQ(count, Constants::TIERS_COUNT * Constants::WANTED_MISSIONS_PER_TIER);
}

TEST_F(ShippedHuntsTest, Survival) {
    const auto check = [](const SurvivalMission& mission, const TSVRow& row, int position) {
        CheckMission(mission, row, position, 3);
        CheckTargets(mission, row);
        // The three rows of a map rise in difficulty from 1 to 3; row 4 is the second one of map
        // 2.
        Rule(row, "difficulty_mode", int(mission.difficulty) == position % 3 + 1);
        Rule(row, "kill_by", mission.killType == HitBoxType::Any);
        Rule(row, "enemy_waves", mission.spawns.waves.size() == 3, "is not what the screen says");
        const auto& first = mission.spawns.waves.front().spawns;
        // Enemies that stand there from the start are not part of totalSpawned and are added once,
        // from the first wave only. With 2 of them and waves of 5, 6 and 7 the aim must be 20.
        int total = int(std::ranges::count_if(first, &WaveRouteData::spawnOnStart));  // before the hunt begins
        for (const WaveSpawn& wave : mission.spawns.waves) {
            Rule(row, "enemy_waves", wave.totalSpawned > 0, "have one without an end");
            // The longest pause of a wave has to fit into the combo time, or a combo would break
            // with no enemy there to shoot.
            Rule(row, "combo_time", mission.comboTime >= wave.maxSpawnDelay, "ends before the next enemy comes");
            total += wave.totalSpawned;
        }
        Rule(row, "aim_mission", mission.targetsToKill == total, "is not what the waves send");
        // A run ends when all are dead: who runs away would keep it from ending.
        for (const int id : mission.GetMissionUniqueEnemies())
            Rule(row, "id", id != 1 && FindEnemy(id) && FindEnemy(id)->IsHunter(), "has other enemies than predators");
        Text(row, "descr_no", "missionDescription_" + mission.descriptionNo, 2);
    };
    // Five maps with three difficulties each.
    EXPECT_EQ(Each<SurvivalMission>("survivalmissions", check, 2), 15);
}

TEST_F(ShippedHuntsTest, Extermination) {
    std::map<int, int> ofMap;
    Each<ExterminationMission>(
        "exterminationmissions", [&](const ExterminationMission& mission, const TSVRow& row, int position) {
            CheckMission(mission, row, position, 3);
            ++ofMap[mission.mapGroupID];
            Rule(row, "time", mission.timeForKill > 0, "is no limit");
            Rule(row, "badge_reward", mission.maxBadgeReward > 0);
            // One of the two may be 0, as long as the other still gives badges.
            Rule(row, "badges_body", mission.badgesBody + mission.badgesHead > 0, "leaves no badges to win");
            Text(row, "descr_no", "missionDescription_" + mission.descriptionNo, 2);
        });
    // A map without any row reads as 0 here and fails, instead of being passed over.
    for (int map = 1; map <= 5; ++map) EXPECT_GE(ofMap[map], 2) << "the last one played is not offered again";
}

TEST_F(ShippedHuntsTest, DailyHunts) {
    std::map<int, std::set<int>> missionsOfGun;
    Each<DailyHunting>("dailyhuntingmissions", [&](const DailyHunting& hunt, const TSVRow& row, int) {
        const GameDataHolder& content = global<GameDataHolder>();
        // Stays null if the id is not in the table of its mode, or if the mode is none of these
        // three.
        const BasicMission* mission = nullptr;
        if (hunt.type == MissionModes::Mission) mission = content.missions.Find(hunt.missionID);
        if (hunt.type == MissionModes::Wanted) mission = content.wantedMissions.Find(hunt.missionID);
        if (hunt.type == MissionModes::Extermination) mission = content.exterminationMissions.Find(hunt.missionID);
        // Ends the check of this row only, since all that follows needs the mission.
        if (!mission) return row.Report("mission_id", "there is no such mission");
        const Gun* gun = GameDataHolder::GetGun(WeaponType::SniperRifle, hunt.gunID);
        Rule(row, "gun_id", gun && gun->premiumGun, "is no premium rifle");
        Rule(row, "mission_id", gun && CanBeDoneWith(*gun, mission->missionRequired), "is too hard for its rifle");
        // A value of -1 takes the number of the mission behind the hunt: with -1 here and 90 there
        // the limit is 90. The aim below works the same way.
        Rule(row, "time", (hunt.timeForKill == -1 ? mission->timeForKill : hunt.timeForKill) > 0, "is no limit");
        Rule(row, "aim_mission", (hunt.targetsToKill == -1 ? mission->targetsToKill : hunt.targetsToKill) > 0);
        Rule(row, "gun_discount", hunt.gunDiscount >= 0 && hunt.gunDiscount < 100);
        // A mission id that is repeated for the same rifle counts once, so two equal rows do not
        // make up the two hunts wanted below.
        missionsOfGun[hunt.gunID].insert(hunt.missionID);
    });
    for (const int gun : Constants::premiumGunsArray) EXPECT_GE(missionsOfGun[gun].size(), 2u) << "of rifle " << gun;
}

TEST_F(ShippedHuntsTest, Enemies) {
    Each<Enemy>("enemies", [](const Enemy& enemy, const TSVRow& row, int) {
        Rule(row, "hp", enemy.hp > 0);
        Rule(row, "QTEAngleMod", enemy.qtePart1SuccsessAngleMod > 0);
        Rule(row, "QTEDropSpeedMod", enemy.qtePart2DropSpeedMod > 0);
        Rule(row, "speed_1", enemy.normalSpeed > 0 && enemy.actionSpeed > 0 && enemy.acceleration > 0);
        Rule(row, "prefab_id", FindEnemy(enemy.prefabID), "is no enemy");
        Text(row, "id", "enemyName_" + std::to_string(enemy.id));
    });
    // The checks of the missions single out id 1, so this row must keep its number.
    EXPECT_TRUE(FindEnemy(1)) << "the zombie";
    for (const int map : {1, 2, 3, 4, 5, 100}) {
        const auto* enemies = global<GameDataHolder>().enemiesOnMap.Find(map);
        // Has to be an ASSERT, because the list is read right below.
        ASSERT_TRUE(enemies) << "map " << map;
        for (const int id : *enemies) EXPECT_TRUE(FindEnemy(id)) << "enemy " << id << " on map " << map;
    }
}

}
