/*
 * Builds small gun and blueprint tables as text, loads them into one collection for each weapon
 * type and checks the guns, their levels and the messages in the log. Guns have to be loaded
 * before blueprints, because a blueprint row only adds level prices to a gun that is already
 * there. The last test needs no gun table and formats the numbers of a gun filled in by hand.
 */
#include "game/content/Gun.h"

#include "ContentTest.h"

namespace tests {

using namespace game;

class GunTest : public ContentTest {
protected:
    void Load(const std::string& gunRows, const std::string& blueprintRows) {
        const std::string empty(8, '\t');
        Gun::LoadGuns(
            TSVData::GetDataFromTSVText(
                empty + "\ngun_id\tgun_type\tslot_size\tcost_quant1\tmap_lock\tgun_order\n" + gunRows, 1, 2, "guns"),
            rifles, shotguns, assault);
        Gun::LoadBlueprints(
            TSVData::GetDataFromTSVText(
                empty + "\ngun_id\tgun_type\tlevelup_2\tlevelup_3\tlevelup_wait_3\tLevelup3_skip_wait_cost_id2\n" +
                    blueprintRows,
                1, 2, "blueprints"),
            rifles, shotguns, assault);
    }
    Gun::Guns rifles, shotguns, assault;
};

TEST_F(GunTest, RowsGoToTheirWeaponTypeAndTakeTheirLevels) {
    // Id 6 is used twice, as an id needs to be unique only within its weapon type. The blueprint
    // rows with -1 as type or id are passed over without a message.
    Load("6\t1\t3\t\t2;4\n6\t2\t1\t100\n", "6\t-1\t9\t9\n6\t1\t10\t20\t600\t5\n-1\n6\t2\t9\n");
    ASSERT_TRUE(rifles.Find(6) && shotguns.Find(6));
    const Gun& gun = *rifles.Find(6);
    EXPECT_TRUE(gun.premiumGun);
    EXPECT_EQ(gun.cost1Quant, -1);
    EXPECT_EQ(gun.mapLockMax, 4);
    // The argument is the level the gun has now: from 1 the price is that of levelup_2, from 2
    // that of levelup_3. Level 3 has no successor here and 0 is no level.
    EXPECT_EQ(gun.GetNextWeaponLevel(1)->blueprintsCost, 10);
    EXPECT_EQ(gun.GetNextWeaponLevel(2)->skipCost, 5);
    EXPECT_FALSE(gun.GetNextWeaponLevel(3));
    EXPECT_FALSE(gun.GetNextWeaponLevel(0));
    EXPECT_TRUE(Faults().empty());
}

TEST_F(GunTest, FaultyRowsAreLeftOutWithTheirPlaceInTheLog) {
    Load("1\t1\t2\t5\n1\t1\t2\t6\n2\t7\t2\n\n3\t1\t2\t\t\t99\n16\t1\n", "8\t1\t9\n1x\t1\t9\n\t1\t9\n3\t1\t4\n");
    EXPECT_EQ(rifles.Count(), 2);
    // Two rifles share the places 0 and 1, so 99 fits neither.
    EXPECT_EQ(rifles.Find(3)->gunOrder, 1) << "the place that is left over";
    EXPECT_EQ(rifles.Find(1)->cost1Quant, 5);
    EXPECT_EQ(rifles.Find(3)->weaponLevels[0].blueprintsCost, 4);
    EXPECT_FALSE(rifles.Find(1)->GetNextWeaponLevel(1)) << "what no table prices is not given away";
    EXPECT_EQ(Faults(), (std::vector<std::string>{"guns, line 4, column 'gun_id': stands here a second time",
                                                  "guns, line 5, column 'gun_type': '7' does not fit",
                                                  "guns, line 5, column 'gun_type': is no weapon type",
                                                  "guns, line 8, column 'gun_id': must be 1 to 15",
                                                  "guns, line 7, column 'gun_order': '99' stands here a second time or "
                                                  "leaves a gap, so it counts as 1",
                                                  "blueprints, line 3, column 'gun_id': there is no such weapon",
                                                  "blueprints, line 4, column 'gun_id': '1x' does not fit",
                                                  "blueprints, line 4, column 'gun_id': there is no such weapon",
                                                  "blueprints, line 5, column 'gun_id': there is no such weapon"}));
}

TEST_F(GunTest, AnOfferShowsItsNumbersInFull) {
    // The unit of the two times comes from this translation, so the expected " s" is the test's
    // own text.
    WriteTable("Raw/Translations - en", "string_id\tstring\ntimer_second\t{0} s\n");
    Gun gun;
    gun.damage = 81.5f;
    gun.stability = 36;
    gun.maxZoom = 6;
    gun.magazineSize = 4;
    gun.reloadTime = 2.756f;
    gun.lifeDetectionTime = 4.55f;
    // At most two decimals are shown and none is padded: 2.756 becomes 2.76, while 81.5 stays as
    // it is.
    EXPECT_EQ(gun.GetStatTexts(), (std::vector<std::string>{"81.5", "36%", "x6", "4", "2.76 s", "4.55 s"}));
}

}
