// Walks the chain of the tutorial through the shipped numbers: a wrong one would stop a new player.
#include "ShippedContent.h"
#include "game/content/AddonContentData.h"
#include "game/content/BossMission.h"
#include "game/content/DailyRewardData.h"
#include "game/content/Enemy.h"
#include "game/content/Gun.h"
#include "game/content/LootboxData.h"
#include "game/content/ModificatorsManager.h"
#include "game/content/WeaponPart.h"
#include "game/foundation/Constants.h"

namespace tests {

class ShippedTutorialTest : public ShippedContent {
protected:
    const GameDataHolder& content = global<GameDataHolder>();
    // Bound when the fixture is built, so the content must be loaded by then.
    const Gun& rifle = *GameDataHolder::GetGunByOrder(WeaponType::SniperRifle, 0);

    // Adds "All" to the name by itself: "HeartShot" reads SM_AllHeartShotDmgChange.
    static float Factor(const std::string& hit) { return ModificatorsManager::GetFloat("SM_All" + hit + "DmgChange"); }
    float LifeOfTarget(const BasicMission& mission) const {
        return float(content.enemies.Find(mission.GetMainTargetEnemyID())->hp + mission.bonusHP);
    }
    static bool AsksForNothing(const MissionRequirementsData& needs) {
        // Tests one sum for four needs, which relies on none of them being negative. An empty list
        // of tiers leaves the choice of rifle open.
        return needs.damage + needs.stability + needs.maxZoom + needs.magazine == 0 && needs.reload == 0 &&
               needs.lifeDetection == 0 && needs.tiers.empty();
    }
};

TEST_F(ShippedTutorialTest, TheFirstAnimalSurvivesTheShotAndLosesTheCloseFight) {
    constexpr float borrowedDamage = 60;
    const Mission& first = *content.missions.Find(1);
    EXPECT_TRUE(content.enemies.Find(first.GetMainTargetEnemyID())->IsHunter());
    EXPECT_EQ(first.targetsToKill, 1);
    // The two limits make the lesson work: the shot in the heart must not kill, but the hit in the
    // brain that ends the close fight must. With factors of 1.5 and 3 the life has to be above 90
    // and at most 180.
    EXPECT_GT(LifeOfTarget(first), borrowedDamage * Factor("HeartShot"));
    EXPECT_LE(LifeOfTarget(first), borrowedDamage * Factor("BrainShot"));
    EXPECT_EQ(first.killType, HitBoxType::BrainShot);
    EXPECT_TRUE(GameDataHolder::GetGun(WeaponType::SniperRifle, ModificatorsManager::GetInt("TutorialGunID")));
}

TEST_F(ShippedTutorialTest, TheFirstRifleCanBePaidAndIsEnoughForTheNextHunts) {
    // Counts the reward for a failed hunt, so that the rifle can be paid even after a defeat. With
    // 100 at the start and 50 for the failure it may cost 150 at most.
    const int gold = ModificatorsManager::GetInt("StartGoldAmount") + content.missions.Find(1)->rewardAmountFail;
    // The id is not the place in the order: the rifle at place 0 has id 2.
    EXPECT_EQ(rifle.gunID, 2);
    EXPECT_EQ(rifle.cost1Id, Constants::GOLD_ID);
    EXPECT_TRUE(rifle.cost1Quant > 0 && rifle.cost1Quant <= gold) << rifle.cost1Quant << " of " << gold;
    EXPECT_EQ(content.dailyRewards.Find(1)->reward.rewardId, Constants::GOLD_ID);

    const Mission& second = *content.missions.Find(2);
    EXPECT_TRUE(AsksForNothing(second.missionRequired) && AsksForNothing(second.missionRecommended));
    EXPECT_EQ(second.killType, HitBoxType::LungShot) << "the guide says so";
    // One shot in the lung must kill with the rifle as it was bought, without any parts.
    EXPECT_LE(LifeOfTarget(second), rifle.damage * Factor("LungShot"));
}

TEST_F(ShippedTutorialTest, TheFirstBossRecommendsWhatTheFreePartBrings) {
    const BossMission& boss = *content.bosses.Find(1);
    const WeaponPart& ammo = *GameDataHolder::GetCurrentPart(rifle.weaponType, rifle.gunID, UpgradableParts::Ammo, 1);
    EXPECT_TRUE(AsksForNothing(boss.missionRequired));
    // The recommendation must lie above the bare rifle but within reach of the first ammo part.
    // With a damage of 50 and a step of 6, values from 51 to 56 pass.
    EXPECT_GT(float(boss.missionRecommended.damage), rifle.damage);
    EXPECT_LE(float(boss.missionRecommended.damage), rifle.damage + ammo.damageUpgrade);
    // No delivery time, so the part can be used right away.
    EXPECT_EQ(ammo.importTime, 0);
}

TEST_F(ShippedTutorialTest, TheFirstCratePaysForTheWeaponLevelAndHoldsItsAddon) {
    const LootboxData& crate = *content.lootboxData.Find(Constants::TUTORIAL_BOX);
    // Throws if the rifle has no level after the first, which fails the test.
    const WeaponLevel level = rifle.GetNextWeaponLevel(1).value();
    int blueprints = 0;
    // Counts only what is as good as certain, and of that the smallest amount, so that an unlucky
    // crate is enough too.
    for (const auto& reward : crate.itemRewards)
        if (reward.rewardID == Constants::SNIPER_RIFLE_BLUEPRINT && reward.chance >= 99) blueprints = reward.minAmount;
    EXPECT_GE(blueprints, level.blueprintsCost);
    // The player can skip the wait with the premium money of the start, or sit it out in two
    // minutes at most.
    EXPECT_LE(level.skipCost, ModificatorsManager::GetInt("StartPremiumAmount"));
    EXPECT_LE(level.waitTime, 120);
    EXPECT_FALSE(crate.modRewards.empty());
    const AddonContentData& addon = *AddonContentData::Get(Constants::TUTORIAL_MAGAZINE_MOD);
    EXPECT_TRUE(addon.addonType == AddonType::MagazineMod && addon.quality == Quality::Uncommon);
    EXPECT_EQ(content.lootboxData.Find(Constants::GetLootboxOfItem(Constants::RARE_LOOT_BOX))->pvpLeague, 0);
}

}
