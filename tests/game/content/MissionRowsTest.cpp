/*
 * Turns single table rows into mission records and checks how lists inside a cell are shared out
 * among routes, enemies and waves. A semicolon parts the routes and a bar parts the enemies on one
 * route, and the tests try what happens when such lists are too short, empty or of the wrong form.
 * Row builds a record from a line of names and a line of cells. Faults in a cell go to the log and
 * the record is still built, so several tests count the messages. The last test lays a daily hunt
 * over an ordinary mission.
 */
#include "EngineTest.h"
#include "game/content/DailyHunting.h"
#include "game/content/Enemy.h"
#include "game/content/GameDataHolder.h"
#include "game/content/StringData.h"
#include "game/content/WantedMission.h"
#include "game/level/GameMissionData.h"

namespace tests {

using namespace game;

class MissionRowsTest : public EngineTest {
protected:
    template<class T> static T Row(const std::string& names, const std::string& cells) {
        T record;
        record.LoadData(TSVData::GetDataFromTSVText(names + "\n" + cells, 0, 1)[0]);
        return record;
    }
};

TEST_F(MissionRowsTest, SingleEnemiesStandOnTheirRoutes) {
    // Route 3 gets two enemies of id 12 with the speeds 1.2 and 1, route 5 gets one of id 7 with
    // 0.8. All three are targets. The empty second speed leaves 0, and the alarm is read in spite
    // of the space before it.
    const auto mission = Row<Mission>(
        "target_enemy_id\troute_id\tenemy_id\tspeed1_override\tspeed2_override\tis_Alerted\tkill_by\treq_tier",
        "12|7\t3;5\t12|12;7\t1.2|1;0.8\t\t 1;no\tLungShot\t0");
    const auto& routes = mission.spawns.singleSpawn;
    ASSERT_EQ(routes.size(), 2u);
    EXPECT_TRUE(routes[0].isAlerted && !routes[1].isAlerted);
    EXPECT_EQ(routes[0].enemies[0].normalSpeedOverride, 1.2f);
    EXPECT_EQ(routes[1].enemies[0].normalSpeedOverride, 0.8f);
    EXPECT_EQ(routes[1].enemies[0].alertSpeedOverride, 0);
    EXPECT_EQ(mission.spawns.CountTargets(), 3);
    EXPECT_EQ(mission.killType, HitBoxType::LungShot);
    EXPECT_FALSE(mission.missionRequired.RequireTier()) << "0 stands for any tier";
}

TEST_F(MissionRowsTest, ARouteWithoutAnAlarmKeepsItsPlaceInTheList) {
    // The empty piece before the semicolon belongs to route 3. Were it skipped, the alarm would
    // move from route 5 to route 3.
    const auto routes = Row<WantedMission>("route_id\tenemy_id\tis_Alerted", "3;5\t12;7\t;1").spawns.singleSpawn;
    ASSERT_EQ(routes.size(), 2u);
    EXPECT_TRUE(!routes[0].isAlerted && routes[1].isAlerted);
}

TEST_F(MissionRowsTest, SpeedsThatDontReachAllRoutesAreReported) {
    // Two routes need two speeds: one alone is reported, whichever column it is in, while an empty
    // cell is no fault.
    for (const auto& [speeds, reports] : {std::pair{"1.2\t", 1u}, {"\t1.2", 1u}, {"1.2;1\t", 0u}, {"\t", 0u}}) {
        const auto before = Faults().size();
        Row<Mission>("route_id\tenemy_id\tspeed1_override\tspeed2_override", std::string("3;5\t12;7\t") + speeds);
        EXPECT_EQ(Faults().size() - before, reports) << speeds;
        Row<SurvivalMission>("enemy_waves\troute_id_wave1\ttarget_id_wave1\tspeed1_override_wave1\t"
                             "speed2_override_wave1",
                             std::string("1\t3;5\t12;7\t") + speeds);
        // The count was taken ahead of both rows, so the mission and the wave add one message
        // each.
        EXPECT_EQ(Faults().size() - before, 2 * reports) << speeds << " in a wave";
    }
}

TEST_F(MissionRowsTest, TargetsStandBetweenBars) {
    // A semicolon would part routes, which a list of targets doesn't have, so it is reported. An
    // empty list is allowed.
    for (const auto& [targets, reports] : {std::pair{"3|5", 0u}, {"3", 0u}, {"", 0u}, {"3;5", 1u}}) {
        const auto before = Faults().size();
        Row<Mission>("id\ttarget_enemy_id", std::string("1\t") + targets);
        EXPECT_EQ(Faults().size() - before, reports) << targets;
    }
}

TEST_F(MissionRowsTest, AHuntsTiersAreWrittenAsOnRifles) {
    // 0 asks for no tier and so shows no numerals.
    for (const auto& [cell, numerals] : {std::pair{"1", "I"}, {"2;3", "II–III"}, {"4;5", "IV–V"}, {"0", ""}}) {
        const auto mission = Row<Mission>("id\treq_tier", std::string("1\t") + cell);
        EXPECT_EQ(mission.missionRequired.GetTierNumerals(), numerals);
    }
}

TEST_F(MissionRowsTest, WavesShareOrSplitTheirListsAmongTheRoutes) {
    // Wave 1 has one list of targets for three routes, so each route gets 5 and 6. Wave 2 has two
    // lists for two routes: route 4 gets 7, route 5 gets 8 and 9. Its single limit of 5 is shared
    // by the enemies of a route, whereas "2|3" gives each enemy its own.
    const auto mission =
        Row<SurvivalMission>("enemy_waves\troute_id_wave1\ttarget_id_wave1\tspawn_limit_wave1\tdelay_wave1\tisAlerted_"
                             "wave1\ttotal_spawn_wave1\t"
                             "route_id_wave2\ttarget_id_wave2\tspawn_limit_wave2\tdelay_wave2\twait_time_waves",
                             "2\t1;2;3\t5|6\t2|3\t1;4\t0;;1\t9\t4;5\t7;8|9\t5\t1;2;3\t6");
    ASSERT_EQ(mission.spawns.waves.size(), 2u);
    // std::tie holds references, so both names stand for the waves inside mission and nothing is
    // copied.
    const auto& [first, second] = std::tie(mission.spawns.waves[0], mission.spawns.waves[1]);
    EXPECT_EQ(first.totalSpawned, 9);
    EXPECT_EQ(first.maxSpawnDelay, 4);
    EXPECT_EQ(first.spawns[2].enemies[1].enemyID, 6) << "one list serves every route";
    EXPECT_EQ(first.spawns[0].spawnLimit, (std::vector{2, 3}));
    // The cell is "0;;1". Without its empty piece it reads 0 and 1 for the first two routes, and
    // the third has no alarm.
    EXPECT_TRUE(!first.spawns[0].isAlerted && first.spawns[1].isAlerted && !first.spawns[2].isAlerted)
        << "empty pieces are skipped, as in the list of routes";
    EXPECT_EQ(second.minSpawnDelay, 2) << "three delays are none";
    EXPECT_EQ(second.spawns[1].enemies[1].enemyID, 9);
    EXPECT_TRUE(second.spawns[1].sharedEnemyLimit);
    EXPECT_EQ(mission.spawns.delayBeetweenWaves, 6);
    EXPECT_EQ(mission.spawns.targetsID, (std::vector{5, 6, 7, 8, 9}));
    EXPECT_TRUE(Row<SurvivalMission>("enemy_waves\tid", "3\t1").spawns.waves.empty());
}

TEST_F(MissionRowsTest, NoMoreWavesComeThanHaveColumns) {
    const auto mission = Row<SurvivalMission>(
        "enemy_waves\troute_id_wave1\ttarget_id_wave1\troute_id_wave2\ttarget_id_wave2", "33\t1\t5\t1\t5");
    EXPECT_EQ(mission.spawns.waves.size(), 2u);
    // 33 waves are asked for and two have columns. The lack is told once, not for each wave that
    // is missing.
    EXPECT_EQ(Faults().size(), 1u);
}

TEST_F(MissionRowsTest, ARouteWithoutLimitsNeverRunsOutOfTargets) {
    const char* columns = "enemy_waves\troute_id_wave1\ttarget_id_wave1\ttotal_spawn_wave1\tspawn_limit_wave1";
    // An empty limit, 0 and -1 all mean no limit, which counts as 10000 targets. The 9 of
    // total_spawn_wave1 doesn't lower that number.
    for (const auto& [limits, targets] : {std::pair{"", 10000}, {"0", 10000}, {"-1", 10000}, {"3", 3}}) {
        const auto mission = Row<SurvivalMission>(columns, std::string("1\t1\t5\t9\t") + limits);
        EXPECT_EQ(mission.spawns.CountTargets(), targets) << limits;
    }
}

TEST_F(MissionRowsTest, ARouteWithoutAnimalsIsLeftOut) {
    // The lists are "5", "|" and "6". The bar alone names no animal, so route 2 goes, but it still
    // uses up its place and 6 stays with route 3. Wave 2 has no targets at all and remains as a
    // wave without spawns.
    const auto mission =
        Row<SurvivalMission>("enemy_waves\troute_id_wave1\ttarget_id_wave1\troute_id_wave2", "2\t1;2;3\t5;|;6\t4");
    ASSERT_EQ(mission.spawns.waves.size(), 2u);
    ASSERT_EQ(mission.spawns.waves[0].spawns.size(), 2u);
    EXPECT_EQ(mission.spawns.waves[0].spawns[1].routeID, 3);
    EXPECT_TRUE(mission.spawns.waves[1].spawns.empty());
}

TEST_F(MissionRowsTest, ADailyHuntChangesWhatItsRowSays) {
    GameDataHolder& content = global<GameDataHolder>();
    // The mission has to be in the global tables before the hunt is made, because CreateDailyHunt
    // looks it up by missionID.
    content.exterminationMissions[4] = Row<ExterminationMission>(
        "id\tmap_group_id\ttime\tbadge_reward\txp_success\tenergy_cost", "4\t2\t90\t50\t70\t1");
    DailyHunting hunt;
    hunt.type = MissionModes::Extermination;
    hunt.missionID = 4;
    hunt.targetsToKill = 10;
    hunt.winXP = -1;
    hunt.rewardQuant = 8;
    const GameMissionData mission = GameMissionData::CreateDailyHunt(hunt);
    EXPECT_TRUE(mission.IsDaily() && mission.dailyMissionType == MissionModes::Extermination);
    // The hunt's own 10 targets count. Its winXP of -1 leaves the 70 of the row, and the time of
    // 90 comes from the row as well.
    EXPECT_TRUE(mission.targetsToKill == 10 && mission.timeForKill == 90 && mission.xpSuccess == 70);
    // A daily hunt costs no energy, although the row asks for 1.
    EXPECT_TRUE(mission.energyCost == 0 && mission.RewardAmountSuccess() == 8 && mission.levelID == 2);
    EXPECT_EQ(mission.extermination.maxBadgeReward, 50);
    // No extermination mission has this id, so there is nothing to build the hunt on.
    hunt.missionID = 5;
    EXPECT_THROW(GameMissionData::CreateDailyHunt(hunt), std::runtime_error);
    hunt.type = MissionModes::DailyHunting;
    // Hunt 5 now points to hunt 5, so following it would never arrive at a real mission.
    content.dailyHuntingMissions[5] = hunt;
    EXPECT_THROW(GameMissionData::CreateDailyHunt(hunt), std::runtime_error) << "it names itself";
}

}
