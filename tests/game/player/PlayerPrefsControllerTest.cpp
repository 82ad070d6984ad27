// The saved state: what is written when, and what comes back after any end of the program.
#include "PlayerTest.h"

#include "game/level/GameStatusHolder.h"

namespace tests {

class PlayerPrefsControllerTest : public PlayerTest {};

TEST_F(PlayerPrefsControllerTest, ANewPlayerStartsWithWhatTheTuningTableGives) {
    EXPECT_GT(PlayerData::GetGold(), 0);
    EXPECT_EQ(PlayerData::GetEnergy(), Global::MaximumEnergy());
    EXPECT_EQ(Prefs().ownedSniperRifles.size(), 15u);
    EXPECT_EQ(Prefs().ownedShotguns.back().gunID, 10);
    EXPECT_TRUE(Prefs().tierProgress[0].unlocked);
    EXPECT_TRUE(Prefs().characterPrefs.GetEquipedElement(CharacterEqPart::Shoes)) << "free gear";
    EXPECT_EQ(global<TutorialManager>().step, TutorialStep::TutorialStarted);
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

}
