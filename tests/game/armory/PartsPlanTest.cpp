/*
 * Checks the order and length of the upgrade plan that PlanParts makes for one rifle and a set of
 * requirements. An empty plan means that nothing need be ordered, either because the rifle is fit
 * or because a part on its way will make it so. AwaitedPart::Find tells these two apart by naming
 * the part that is awaited.
 */
#include "game/armory/PartsPlan.h"

#include "../content/ShippedContent.h"
#include "game/content/BasicMission.h"
#include "game/content/Gun.h"
#include "game/player/OwnedGunData.h"

namespace tests {

class PartsPlanTest : public ShippedContent {
protected:
    static constexpr int gun = 7;
    OwnedGunData rifle{WeaponType::SniperRifle, gun};
};

TEST_F(PartsPlanTest, ARifleThatReloadsJustAsFastAsIsAskedNeedsNoPart) {
    const MissionRequirementsData needs{.reload = 2.8f};
    rifle.GetPartState(UpgradableParts::Magazine)->level = 5;
    const auto before = PlanParts(rifle, needs);
    ASSERT_TRUE(before);
    // One level is missing at 5 and none at 6, so the plan stops as soon as the reload time asked
    // for is met.
    EXPECT_EQ(before->steps.size(), 1);
    rifle.GetPartState(UpgradableParts::Magazine)->level = 6;
    EXPECT_TRUE(PlanParts(rifle, needs)->steps.empty());
}

TEST_F(PartsPlanTest, WhatHelpsMostForItsGoldComesFirst) {
    const auto first = [this](const MissionRequirementsData& needs) {
        // A missing plan makes value() throw, but front() needs at least one step, so ask this
        // just for needs the rifle doesn't meet yet.
        return PlanParts(rifle, needs).value().steps.front().part;
    };
    rifle = {WeaponType::SniperRifle, 3};
    const MissionRequirementsData& damage = global<GameDataHolder>().missions.Find(25)->missionRequired;
    EXPECT_EQ(first(damage), UpgradableParts::Ammo);
    // Two levels of ammo are enough to change the order: the barrel now gives more for its gold.
    rifle.GetPartState(UpgradableParts::Ammo)->level = 2;
    EXPECT_EQ(first(damage), UpgradableParts::Barrel);
    EXPECT_EQ(first({.magazine = 6}), UpgradableParts::Magazine) << "though its next level holds no more than 5";
}

TEST_F(PartsPlanTest, WhatIsOnItsWayCountsWhenItWillDo) {
    for (const UpgradableParts part : {UpgradableParts::Ammo, UpgradableParts::Barrel, UpgradableParts::Body})
        rifle.GetPartState(part)->level = 3;
    const int damage = int(GameDataHolder::GetGun(rifle.weaponType, gun)->damage + rifle.SumParts().damage);
    rifle.GetPartState(UpgradableParts::Ammo)->delivery.state = ImportState::Importing;

    const MissionRequirementsData little{.damage = damage + 2}, much{.damage = damage + 10};
    // The level on its way covers 2 more points of damage, so there is nothing to order.
    EXPECT_TRUE(PlanParts(rifle, little)->steps.empty());
    ASSERT_TRUE(AwaitedPart::Find(rifle, little));
    EXPECT_EQ(AwaitedPart::Find(rifle, little)->part, UpgradableParts::Ammo);

    ASSERT_FALSE(PlanParts(rifle, much)->steps.empty());
    EXPECT_NE(PlanParts(rifle, much)->steps.front().part, UpgradableParts::Ammo)
        << "its next level can't be ordered yet";
    EXPECT_FALSE(AwaitedPart::Find(rifle, much));
    EXPECT_FALSE(AwaitedPart::Find(rifle, {.damage = damage})) << "it is fit, whatever else comes";
}

}
