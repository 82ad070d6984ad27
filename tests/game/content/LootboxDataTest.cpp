/*
 * Reads loot boxes from one-row tables and opens them, mostly many times over, to check what may
 * come out whatever the luck. Box turns the text into a LootboxData, and DrawRewards makes one
 * opening of it. The rewards listed by id come first in the result, followed by the items, and the
 * tests rely on that order. The last test leaves the boxes aside and checks the weighted draw
 * itself.
 */
#include "game/content/LootboxData.h"

#include "EngineTest.h"
#include "game/economy/LootboxDraw.h"
#include "game/foundation/Constants.h"

#include <map>

namespace tests {

using namespace game;

class LootboxDataTest : public EngineTest {
protected:
    static LootboxData Box(const std::string& names, const std::string& cells) {
        LootboxData box;
        box.LoadData(TSVData::GetDataFromTSVText(names + "\n" + cells, 0, 1)[0]);
        return box;
    }
};

TEST_F(LootboxDataTest, LimitsAreThoseOfOneOpening) {
    const LootboxData box =
        Box("random_item_type_1\trandom_item_chance_1\trandom_item_limit_1\titem_type_1\titem_is_random_1\t"
            "item_amount_1\titem_type_2\titem_is_random_2\titem_amount_2\titem_type_3\titem_is_random_3\titem_amount_3",
            "Mod\t0;50;50;0;0\t1;1;1;1;1\tMod\t1\t1\tMod\t1\t1\tMod\t1\t1");
    // The same box is opened again and again: its limits of 1 have to start anew each time, or the
    // second opening would come out empty.
    for (int opening = 0; opening < 50; ++opening) {
        const auto rewards = DrawRewards(box);
        ASSERT_EQ(rewards.size(), 2u) << "two qualities may come, once each; the third draw finds nothing";
        // Only the second and third quality have a weight, which are 1 and 2 when counted from 0.
        // Which of them comes first is luck, so their sum is compared.
        EXPECT_EQ((rewards[0].rewardId % 5) + (rewards[1].rewardId % 5), 1 + 2);
    }
}

TEST_F(LootboxDataTest, PerksAndItemsKeepTheirBounds) {
    // One reward is certain, with an amount of 2 to 4, and another has chance 0 and never comes.
    // With a random perk and the fixed perk 7 that makes three. The limits are all 0 and the
    // random perk still comes, so 0 sets no bound.
    const LootboxData box = Box(
        "random_item_type_1\trandom_item_chance_1\trandom_item_limit_1\titem_type_1\titem_is_random_1\titem_amount_1\t"
        "item_type_2\titem_id_2\titem_amount_2\treward_id_1\treward_chance_1\treward_amount_min_1\treward_amount_max_"
        "1\t"
        "reward_id_2\treward_chance_2\treward_amount_min_2\treward_amount_max_2",
        "Perk\t0;0;1;0;0;0;0;0;0;1;0;0\t0;0;0;0;0;0\tPerk\t1\t1\tPerk\t7\t1\t3\t100\t2\t4\t1\t0\t1\t1");
    std::map<int, int> amounts;
    for (int opening = 0; opening < 200; ++opening) {
        const auto rewards = DrawRewards(box);
        ASSERT_EQ(rewards.size(), 3u);
        ++amounts[rewards[0].amount];
        const bool isPermanent = rewards[1].type == RewardType::PermanentPerk;
        EXPECT_EQ(rewards[1].rewardId % (isPermanent ? 15 : 5), isPermanent ? 2 : 3);
        EXPECT_EQ(rewards[2].type, RewardType::PermanentPerk) << "temporary ones end at level 5";
        EXPECT_EQ(rewards[2].rewardId % 15, 7);
    }
    // 200 openings are plenty to see 2, 3 and 4 at least once, so both ends of the range belong to
    // it.
    EXPECT_EQ(amounts.size(), 3u);
    EXPECT_EQ(amounts.begin()->first, 2);
}

TEST_F(LootboxDataTest, TheLessonsCrateGivesItsOwnAddon) {
    // A chance of 100 and equal bounds of 50 leave nothing to luck, so one opening is enough.
    const LootboxData box = Box("id\titem_type_1\titem_id_1\titem_amount_1\treward_id_1\treward_chance_1\t"
                                "reward_amount_min_1\treward_amount_max_1",
                                "36\tMod\t3\t1\t3\t100\t50\t50");
    const auto rewards = DrawRewards(box);
    ASSERT_EQ(rewards.size(), 2u);
    EXPECT_EQ(rewards[0].rewardId, Constants::GOLD_ID);
    EXPECT_EQ(rewards[1].rewardId, Constants::TUTORIAL_MAGAZINE_MOD);
}

TEST_F(LootboxDataTest, WeightsDecideAndNothingWeighsNothing) {
    // The weights add up to 100 or to 1 and must give the same shares, since only their
    // proportions count.
    for (const float unit : {1.f, 0.01f}) {
        std::map<int, int> drawn;
        for (int i = 0; i < 10000; ++i)
            ++drawn[DropRandom::RandomItemWithProbalility({0, 20 * unit, 0, 30 * unit, 50 * unit, 0})];
        // The indices 1, 3 and 4 alone have a weight. Index 1 should come in 20 of 100 draws,
        // which is 2000 of 10000, and the margin of 200 is over four standard deviations.
        EXPECT_EQ(drawn.size(), 3u);
        EXPECT_NEAR(drawn[1], 2000, 200);
        EXPECT_NEAR(drawn[3], 3000, 200);
    }
    EXPECT_EQ(DropRandom::RandomItemWithProbalility({}), -1);
    EXPECT_EQ(DropRandom::RandomItemWithProbalility({0, 0}), -1);
}

}
