/*
 * Runs RemoteConfigHelper::Init against a service whose answer and delay each test chooses, then
 * reads the settings it leaves. The tests fill service.sent before Start(), which adds a component
 * that runs Init, and Frames() lets time pass. Service and values are globals, so a second start
 * within a test sees what the first one left.
 */
#include "game/content/RemoteConfigHelper.h"

#include "EngineTest.h"
#include "engine/core/Describe.h"
#include "engine/program/Device.h"
#include "online/config/RemoteConfig.h"

namespace tests {

using namespace game;

// Init is started by its name, so it has to stay listed in OPERATIONS below.
class RemoteStarter : public Component {
public:
    Sequence Init() { return RemoteConfigHelper::Init(); }
    DESCRIBED(RemoteStarter)
};
DESCRIBE(RemoteStarter, Component) { OPERATIONS(Init); }

class RemoteConfigHelperTest : public EngineTest {
protected:
    online::RemoteConfig& service = global<online::RemoteConfig>();
    const RemoteConfigHelper& values = global<RemoteConfigHelper>();
    void Start() { NewObject("Start")->Add<RemoteStarter>()->Start("Init"); }
};

TEST_F(RemoteConfigHelperTest, ValuesHoldOnceTheServiceHasAnswered) {
    service.answerTime = 1;
    service.sent = {
        {"SurvivalEnable", "false"},
        {"TutorialBossDelay", "soon"},
        {"IAP_Bundle_Version", "v2"},
        {"SkipWaitExponent", "{\"gold_crate\": 0.7}"},
        {"SoftMultiplier", "{\"tier2\": {\"weapon_cost_upgrades\": 1.5}, \"tier3\": {\"weapon_cost_upgrades\": 1.2}}"}};
    Start();
    EXPECT_FALSE(values.topBarDiamondsAnimated);
    EXPECT_EQ(values.skipExponent.gold_crate, 0.5f) << "has its default before the first answer";
    Frames(12);
    EXPECT_TRUE(values.topBarDiamondsAnimated && !values.survivalEnabled);
    EXPECT_EQ(values.tutorialBossDelay, 5) << "a faulty value gives way to the default";
    EXPECT_EQ(values.iapVersion, IAPVersionType::v2);
    EXPECT_EQ(values.skipExponent.gold_crate, 0.7f);
    EXPECT_EQ(values.skipExponent.silver_crate, 0.5f);
    // 1001 * 1.5 is 1501.5 and must come out as 1502, so the fraction isn't just cut off.
    EXPECT_EQ(RemoteConfigHelper::MultiplyWeaponPrice(1001, 2), 1502);
    EXPECT_EQ(RemoteConfigHelper::MultiplyWeaponPrice(100, 3), 120);
    EXPECT_EQ(RemoteConfigHelper::MultiplyWeaponPrice(-1, 2), -1) << "a missing price stays missing";
    EXPECT_EQ(RemoteConfigHelper::MultiplyWeaponPrice(1001, 6), 1001);
    EXPECT_EQ(RemoteConfigHelper::MultiplyWeaponPrice(25000000, 1), 25000000) << "high ones aren't cut";
    // 2000000000 * 1.5 exceeds the largest 32-bit int, and an overflow would show here as a
    // smaller or negative price.
    EXPECT_GT(RemoteConfigHelper::MultiplyWeaponPrice(2000000000, 2), 2000000000) << "nor do they run over";
}

TEST_F(RemoteConfigHelperTest, ARecordCountsAsAWholeOrNotAtAll) {
    service.sent = {{"SkipWaitExponent", R"({"gold_crate": 0.7, "silver_crate": "high"})"},
                    {"SoftMultiplier", R"({"tier1": null, "tier2": {"weapon_cost_upgrades": 2, "later": 1}})"}};
    Start();
    EXPECT_EQ(values.skipExponent.gold_crate, 0.5f);
    // The null tier leaves 100 as it is, while the unknown key "later" doesn't spoil tier 2.
    EXPECT_EQ(RemoteConfigHelper::MultiplyWeaponPrice(100, 1), 100);
    EXPECT_EQ(RemoteConfigHelper::MultiplyWeaponPrice(100, 2), 200);
}

TEST_F(RemoteConfigHelperTest, NobodyWaitsLongForASilentOrMissingService) {
    service.answerTime = online::RemoteConfig::never;
    service.sent = {{"SurvivalEnable", "false"}, {"SoftMultiplier", "{"}};
    Start();
    Frames(40);
    EXPECT_FALSE(values.survivalEnabled);
    Frames(12);
    EXPECT_TRUE(values.survivalEnabled) << "the default, after five seconds";

    global<Device>().network = Device::Network::None;
    // Undoes the default of the first run, which would otherwise satisfy the last check by itself.
    global<RemoteConfigHelper>().survivalEnabled = false;
    Start();
    EXPECT_TRUE(values.survivalEnabled) << "at once";
}

}
