/*
 * Checks how kills in a row are counted and how a bleeding wound spreads its damage over ticks.
 */
#include "game/pvp/PlayerStats.h"
#include "EngineTest.h"
#include "game/pvp/BleedingMechanic.h"

using namespace tests;
using namespace game;

namespace {

using PlayerStatsTest = EngineTest;

TEST_F(PlayerStatsTest, EachThirdKillInARowCountsAndBeingTakenDownBeginsAnew) {
    PlayerStats stats;
    const auto kill = [&] { return stats.ReportPvPKill(); };
    EXPECT_EQ((std::vector{kill(), kill(), kill(), kill(), kill(), kill()}),
              (std::vector{false, false, true, false, false, true}));
    // These are the seventh and eighth kills, so the next would count if SetRevengeId didn't start
    // the row again.
    kill(), kill();
    stats.SetRevengeId(7);
    EXPECT_FALSE(kill());
}

TEST_F(PlayerStatsTest, AWoundHurtsInWholeTicksAndKeepsWhatAnOldOneOwed) {
    const auto dealt = [](BleedingMechanic wound) {
        float sum = 0;
        for (int i = 0; i < 100 && wound.tickLeft > 0; ++i)
            if (wound.Tick(0.1f)) sum += wound.damagePerTick;
        return sum;
    };
    EXPECT_FLOAT_EQ(dealt(BleedingMechanic::Make(1, 30, 6, 2)), 30);
    EXPECT_FLOAT_EQ(dealt(BleedingMechanic::Make(1, 30, 0.5f, 2)), 30) << "shorter than one tick";
    BleedingMechanic wound{.tickTime = 2, .tickLeft = 2, .damagePerTick = 6};
    // The old wound owes two ticks of 6, the new one brings three of 10: 12 + 30 = 42, spread over
    // three ticks of 14.
    wound.RefreshInstance(3, 10);
    EXPECT_FLOAT_EQ(wound.damagePerTick, 14);
    EXPECT_FLOAT_EQ(dealt(wound), 42);
}

}
