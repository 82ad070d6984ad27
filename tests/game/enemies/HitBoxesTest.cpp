/*
 * Checks what a heart shot and a lung shot pay in each tested mode, and in which order an animal
 * hands out its hit boxes. Both tests first write their wishes into the mission that HuntTest
 * keeps in the level, then read the results back through HitBoxes or through a freshly released
 * animal.
 */
#include "HuntTest.h"

using namespace tests;

namespace {

using HitBoxesTest = HuntTest;
using enum HitBoxType;

TEST_F(HitBoxesTest, EachModePaysItsOwn) {
    // The 7 and the 9 occur nowhere else in the table, so the heart bonus tells which field it
    // came from: 7 in Extermination, 9 in Survival.
    Mission().extermination.badgesHeart = 7;
    Mission().survival.pointForHeartshot = 9;
    Mission().killType = HeartShot;
    struct Case {
        MissionModes mode;
        float heart, lung;  // factors of the damage
        int heartBonus, lungBonus;
    };
    for (const Case& expected : {Case{MissionModes::Mission, 2.8f, 2, 25, 15},
                                 {MissionModes::Wanted, 2.8f, 2, 25, 15},
                                 {MissionModes::Boss, 2, 0.5f, 25, 15},
                                 {MissionModes::Extermination, 2.8f, 2, 7, 0},
                                 {MissionModes::DailyHunting, 2.8f, 2, 0, 0},
                                 {MissionModes::Survival, 2.8f, 2, 9, 0}}) {
        Mission().type = expected.mode;
        // The getters take no mode, so the table has to be built anew after each change of type,
        // or they would answer for the mode before.
        HitBoxes::Init();
        const auto* heart = HitBoxes::Get(HeartShot);
        const auto* lung = HitBoxes::Get(LungShot);
        ASSERT_TRUE(heart && lung);
        EXPECT_EQ(heart->GetModifier(false), expected.heart) << int(expected.mode);
        EXPECT_EQ(lung->GetModifier(false), expected.lung) << int(expected.mode);
        EXPECT_EQ(heart->GetGoldBonus(false), expected.heartBonus) << int(expected.mode);
        EXPECT_EQ(lung->GetGoldBonus(false), expected.lungBonus) << int(expected.mode);
    }
    Mission().type = MissionModes::None;
    // A mission without a mode has no table to build, and Init refuses it by throwing.
    EXPECT_THROW(HitBoxes::Init(), std::runtime_error);
}

TEST_F(HitBoxesTest, TheWantedOrganIsTestedFirstThenTheDearest) {
    Mission().killType = LungShot;
    const auto organsOf = [](const Ref<NavPointEnemyController>& enemy) {
        std::vector<HitBoxType> order;
        for (const auto& mesh : enemy->GetOrderedHitboxes()) order.push_back(mesh->hitboxType);
        return order;
    };
    // Any leads in both lists. Wanting the lung lifts it from the last place to the second, and
    // the brain stays ahead of the heart.
    EXPECT_EQ(organsOf(Release(3, {0, 0, 30})), (std::vector{Any, LungShot, BrainShot, HeartShot}));
    Mission().killType = Any;
    EXPECT_EQ(organsOf(Release(3, {0, 0, 40})), (std::vector{Any, BrainShot, HeartShot, LungShot}));
}

}
