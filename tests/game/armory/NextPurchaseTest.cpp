#include "game/armory/NextPurchase.h"

#include "../content/ShippedContent.h"
#include "game/content/Gun.h"
#include "game/modes/BossMission.h"
#include "game/player/OwnedGunData.h"

namespace tests {

// On the third map, with its first rifle.
class NextPurchaseTest : public ShippedContent {
protected:
    static constexpr int firstRifle = 7, secondRifle = 8, bestRifle = 15;
    OwnedGunData rifle{WeaponType::SniperRifle, firstRifle};

    static const BasicMission& Story(int number) { return *global<GameDataHolder>().missions.Find(60 + number); }
    // For its damage alone.
    std::optional<NextPurchase> FindFor(int number, int gold) const {
        MissionRequirementsData needs;
        needs.damage = Story(number).missionRequired.damage;
        return NextPurchase::Find(Story(number), needs, {&rifle}, firstRifle, gold);
    }
    void BuildAll(int level) {
        for (const UpgradableParts part : {UpgradableParts::Ammo, UpgradableParts::Barrel, UpgradableParts::Body})
            rifle.GetPartState(part)->level = level;
    }
};

TEST_F(NextPurchaseTest, ARifleThatWillSoonBeTooWeakGetsOnlyCheapParts) {
    constexpr int poor = 1000, rich = 40'000, richest = 1'000'000;
    EXPECT_TRUE(FindFor(12, rich)->part) << "much can still be made of it";
    const struct {
        int ammo, others, hunt, gold, rifle;  // levels of its parts
        const char* why;
    } cases[] = {{6, 5, 22, poor, firstRifle, "a part will do"},
                 {5, 5, 22, rich, secondRifle, "a better one can be paid"},
                 {5, 5, 22, richest, bestRifle, "the best one can be paid"},
                 {3, 3, 21, poor, secondRifle, "its parts cost half of a better one"},
                 {3, 3, 26, 0, secondRifle, "none of its parts would do"}};
    for (const auto& [ammo, others, hunt, gold, gun, why] : cases) {
        BuildAll(others);
        rifle.GetPartState(UpgradableParts::Ammo)->level = ammo;
        const auto advice = FindFor(hunt, gold);
        ASSERT_TRUE(advice) << why;
        EXPECT_EQ(advice->gunID, gun) << why;
        EXPECT_EQ(advice->part.has_value(), gun == firstRifle) << why;
    }
}

TEST_F(NextPurchaseTest, WhoCanPayForTheNextRifleIsNotLedToSpendItOnTheOldOneFirst) {
    const auto& content = global<GameDataHolder>();
    const struct {
        const BasicMission& hunt;
        int gun, ammo, barrel, body;
        int enough, next;  // gold
        const char* why;
    } cases[] = {{*content.missions.Find(36), 3, 5, 3, 2, 17'900, 4, "what the hunt recommends is beyond the old one"},
                 {*content.bosses.Find(4), 2, 3, 2, 0, 16'270, 3, "its parts cost nearly as much"}};
    for (const auto& [hunt, gun, ammo, barrel, body, enough, next, why] : cases) {
        OwnedGunData old{WeaponType::SniperRifle, gun};
        old.GetPartState(UpgradableParts::Ammo)->level = ammo;
        old.GetPartState(UpgradableParts::Barrel)->level = barrel;
        old.GetPartState(UpgradableParts::Body)->level = body;
        const auto find = [&](int gold) { return NextPurchase::Find(hunt, hunt.missionRequired, {&old}, gun, gold); };
        ASSERT_TRUE(find(enough) && find(5000)) << why;
        EXPECT_EQ(find(enough)->gunID, next) << why;
        EXPECT_EQ(find(5000)->gunID, gun) << why;
    }
}

TEST_F(NextPurchaseTest, ARifleThatLiesInTheArmoryIsNotBoughtAgain) {
    BuildAll(5);
    const OwnedGunData better{WeaponType::SniperRifle, secondRifle};
    MissionRequirementsData needs;
    needs.damage = GameDataHolder::GetGun(rifle.weaponType, firstRifle)->maxedDamage;
    const auto advice = NextPurchase::Find(Story(22), needs, {&rifle, &better}, firstRifle, 1'000'000);
    ASSERT_TRUE(advice);
    EXPECT_EQ(advice->gunID, firstRifle);
}

TEST_F(NextPurchaseTest, WhatIsOnItsWayCountsWhenItWillDo) {
    BuildAll(3);
    const int damage = int(GameDataHolder::GetGun(rifle.weaponType, firstRifle)->damage + rifle.SumParts().damage);
    rifle.GetPartState(UpgradableParts::Ammo)->delivery.state = ImportState::Importing;
    const auto find = [&](int more) {
        MissionRequirementsData needs;
        needs.damage = damage + more;
        return std::pair(NextPurchase::Find(Story(18), needs, {&rifle}, firstRifle, 10'000),
                         AwaitedPart::Find(rifle, needs));
    };
    const auto [nothing, ammo] = find(2);
    EXPECT_FALSE(nothing);
    ASSERT_TRUE(ammo);
    EXPECT_EQ(ammo->part, UpgradableParts::Ammo);

    const auto [another, none] = find(10);
    ASSERT_TRUE(another);
    EXPECT_NE(another->part, UpgradableParts::Ammo) << "its next level can't be ordered yet";
    EXPECT_FALSE(none);
}

}
