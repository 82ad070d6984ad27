/*
 * Looks up tuning values by key, first from the game's own table and then with a local copy beside
 * it that may replace them. The constructor has to write the tables and set the device's folder
 * before the first lookup. A copy counts only if it is newer and complete enough, and otherwise
 * the game's values stay in force.
 */
#include "game/content/ModificatorsManager.h"

#include "ContentTest.h"
#include "engine/program/Device.h"

namespace tests {

using game::ModificatorsManager;

class ModificatorsManagerTest : public ContentTest {
protected:
    ModificatorsManagerTest() {
        global<Device>().folder = folder.string();
        // Names the table in use: "and", without the space and line end around it, leads to
        // modificators-and.
        WriteTable("modificators-current", " and\n");
        WriteTable("Raw/modificators-and", Table("2", "4"));
    }
    static std::string Table(const std::string& version, const std::string& stunTime) {
        // The row "lost" stands in the second line, which is not read as data, so its key must
        // count as unknown although it has a value.
        return "key\tval\tval2\tval3\nlost\t1\t\t\nContentVersion\t" + version + "\t\t\nStunTime\t" + stunTime +
               "\t\t\nStunTime\t9\t\t\nSM_Body\t1\t0.5\t10\nSM_BodyDmgChange\t3\t\t\nwrong\tx\t\t\nisOn\tYES\t\t\n";
    }
};

TEST_F(ModificatorsManagerTest, ValuesAreReadByKey) {
    EXPECT_EQ(ModificatorsManager::GetInt("StunTime"), 4) << "the first row holds";
    // SM_Body holds three values in one row. Its val2 of 0.5 answers for SM_BodyDmgChange ahead of
    // the later row with 3, and its val3 for SM_BodyBonusGold.
    EXPECT_EQ(ModificatorsManager::GetFloat("SM_BodyDmgChange"), 0.5f);
    EXPECT_EQ(ModificatorsManager::GetInt("SM_BodyBonusGold"), 10);
    EXPECT_EQ(ModificatorsManager::GetInt("wrong", 7), 7);
    EXPECT_TRUE(ModificatorsManager::GetBool("isOn"));
    EXPECT_TRUE(Faults().empty());

    EXPECT_EQ(ModificatorsManager::GetFloat("lost", 7), 7);
    EXPECT_EQ(ModificatorsManager::GetFloat("lost", 8), 8);
    // Two lookups bring one message.
    EXPECT_EQ(Faults(), std::vector<std::string>{"there is no tuning value 'lost'"});
}

TEST_F(ModificatorsManagerTest, OnlyANewerWholeCopyIsUsed) {
    // The copy cut at 60 characters still holds version 3 and the stun time 5 in full. It breaks
    // off after the first letter of the next row and must be refused for that.
    const struct {
        std::string copy;
        int stunTime;
    } cases[] = {
        {Table("3", "5"), 5},
        {Table("3", "5") + "\n\n", 5},
        {Table("2", "5"), 4},
        {Table("3", "5").substr(0, 60), 4},
        {"key\tval\tval2\tval3\n\nStunTime\t5\t\t", 4},
        {"\xff\xfe\x01", 4},
        {"key\tval\tval2\tval3\n\nContentVersion\t3\t\t", 4},  // a copy that lacks a key
        {"key\tval\n\nContentVersion\t3\nStunTime\t5", 5},
        {"key\tval\n\nContentVersion\t3\nStunTime\t5\nSM_Body\t1", 4},  // what hits do is missing
    };
    for (const auto& [copy, stunTime] : cases) {
        WriteTable("modificators-and", copy);
        const bool isUsed = ModificatorsManager::TryLoadLocalConfig();
        // A refused copy has to bring back 4 even when the case before it had put 5 in force.
        EXPECT_EQ(ModificatorsManager::GetInt("StunTime"), stunTime) << copy;
        EXPECT_EQ(isUsed, ModificatorsManager::GetInt("ContentVersion") == 3) << copy;
        EXPECT_EQ(ModificatorsManager::GetFloat("SM_BodyDmgChange"), 0.5f) << copy;
    }
}

}
