/*
 * Checks what a player is told to buy next for a hunt: a part for the rifle in hand, or another
 * rifle. The advice comes from NextPurchase::Find, which is given the hunt, its needs, the guns
 * owned, the gun in hand and the gold. PlanParts and AwaitedPart::Find are asked about the same
 * rifle, to see when parts suffice or one on its way will do. The fixture's rifle is changed in
 * place between questions.
 */
#include "game/armory/NextPurchase.h"

#include "../content/ShippedContent.h"
#include "game/content/Gun.h"
#include "game/modes/BasicMission.h"
#include "game/player/OwnedGunData.h"

namespace tests {

// On the third map, with its first rifle.
class NextPurchaseTest : public ShippedContent {
protected:
    static constexpr int ofMapBefore = 5, firstRifle = 7, secondRifle = 8, bestRifle = 15;
    OwnedGunData rifle{WeaponType::SniperRifle, firstRifle};

    // Story hunts are looked up under 60 plus their number, so Story(10) is mission 70. The result
    // is dereferenced unchecked, so the number must exist in the shipped content.
    static const BasicMission& Story(int number) { return *global<GameDataHolder>().missions.Find(60 + number); }
    static MissionRequirementsData Damage(int damage) {
        MissionRequirementsData needs;
        needs.damage = damage;
        needs.isRequired = true;
        return needs;
    }
    void BuildAll(int level) {
        for (const UpgradableParts part : {UpgradableParts::Ammo, UpgradableParts::Barrel, UpgradableParts::Body})
            rifle.GetPartState(part)->level = level;
    }
};

TEST_F(NextPurchaseTest, ARifleIsBoughtOnceNoneWillDoWithBetterParts) {
    constexpr int saved = 22'500, rich = 40'000, richest = 1'000'000;
    const struct {
        // The level in parts goes to three parts at once. The second row has no gold and still
        // expects a rifle, so advice may name what can't be paid yet.
        int gun, parts, hunt, gold, next;
        const char* why;
    } cases[] = {{firstRifle, 0, 19, richest, firstRifle, "its parts will do"},
                 {firstRifle, 6, 20, 0, secondRifle, "none of its parts would do"},
                 {firstRifle, 6, 20, richest, bestRifle, "the best one can be paid"},
                 {ofMapBefore, 6, 5, saved, firstRifle, "no other can be paid"},
                 {ofMapBefore, 6, 5, rich, secondRifle, "it goes farther for its gold"}};
    for (const auto& [gun, parts, hunt, gold, next, why] : cases) {
        rifle = {WeaponType::SniperRifle, gun};
        BuildAll(parts);
        // Damage alone is taken from the hunt, so its other requirements can't sway the choice.
        const auto needs = Damage(Story(hunt).missionRequired.damage);
        const auto advice = NextPurchase::Find(Story(hunt), needs, {&rifle}, gun, gold);
        ASSERT_TRUE(advice) << why;
        EXPECT_EQ(advice->gunID, next) << why;
        // Advice that names the gun in hand must also name a part for it; advice for another gun
        // must name none.
        EXPECT_EQ(advice->part.has_value(), gun == next) << why;
    }
}

TEST_F(NextPurchaseTest, PartsThatAreMerelyRecommendedServeForManyHunts) {
    // Needs, rifle and gold stay the same, so the hunt's number alone decides between a part and
    // no advice.
    const auto find = [&](int hunt) {
        return NextPurchase::Find(Story(hunt), Story(5).missionRecommended, {&rifle}, firstRifle, 40'000);
    };
    ASSERT_TRUE(find(5));
    EXPECT_TRUE(find(5)->part);
    EXPECT_FALSE(find(15)) << "they would soon be worthless";
}

TEST_F(NextPurchaseTest, ARifleThatLiesInTheArmoryIsNotBoughtAgain) {
    BuildAll(5);
    const OwnedGunData better{WeaponType::SniperRifle, secondRifle};
    const auto needs = Damage(GameDataHolder::GetGun(rifle.weaponType, firstRifle)->maxedDamage);
    const auto advice = NextPurchase::Find(Story(10), needs, {&rifle, &better}, firstRifle, 1'000'000);
    ASSERT_TRUE(advice);
    EXPECT_EQ(advice->gunID, firstRifle);
}

TEST_F(NextPurchaseTest, ARifleThatReloadsJustAsFastAsIsAskedNeedsNoPart) {
    const MissionRequirementsData needs{.reload = 2.8f};
    rifle.GetPartState(UpgradableParts::Magazine)->level = 5;
    const auto before = PlanParts(rifle, needs);
    ASSERT_TRUE(before);
    EXPECT_EQ(before->steps.size(), 1);
    rifle.GetPartState(UpgradableParts::Magazine)->level = 6;
    EXPECT_TRUE(PlanParts(rifle, needs)->steps.empty());
}

TEST_F(NextPurchaseTest, WhatIsOnItsWayCountsWhenItWillDo) {
    BuildAll(3);
    // The cast drops the fraction, so this much is already reached and just the amount added in
    // find is in question.
    const int damage = int(GameDataHolder::GetGun(rifle.weaponType, firstRifle)->damage + rifle.SumParts().damage);
    rifle.GetPartState(UpgradableParts::Ammo)->delivery.state = ImportState::Importing;
    const auto find = [&](int more) {
        const auto needs = Damage(damage + more);
        return std::pair(NextPurchase::Find(Story(10), needs, {&rifle}, firstRifle, 10'000),
                         AwaitedPart::Find(rifle, needs));
    };
    const auto [nothing, ammo] = find(2);
    EXPECT_FALSE(nothing);
    ASSERT_TRUE(ammo);
    EXPECT_EQ(ammo->part, UpgradableParts::Ammo);

    const auto [another, none] = find(10);
    ASSERT_TRUE(another);
    // Ammo is still at level 3 while its delivery runs, so the 10 missing points have to begin
    // with a different part.
    EXPECT_NE(another->part, UpgradableParts::Ammo) << "its next level can't be ordered yet";
    EXPECT_FALSE(none);
}

}
