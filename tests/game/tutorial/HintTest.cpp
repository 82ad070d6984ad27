/*
 * Checks which random hints a player is told: no two alike in a row, a subject only once the
 * player's progress has reached it, and an empty text when there is none to tell. Next loads its
 * small scene on the first call, keeps the Hint it finds there and returns the label's text after
 * each draw. A test can therefore change progress between draws, but must write its own texts
 * before the first one.
 */
#include "game/tutorial/Hint.h"
#include "WholeEngine.h"
#include "engine/canvas/Label.h"
#include "game/content/GameDataHolder.h"
#include "game/player/PlayerData.h"
#include "game/player/TierProgress.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/StringManager.h"

namespace tests {

using namespace game;

class HintTest : public WholeEngine {
protected:
    std::string Next() {
        if (!hint) {
            WriteFile("scenes/Tip", "name: Tip\nLabel: {}\nHint: {hint: .}\n");
            global<Scenes>().Load("Tip");
            Frames(1);
            hint = Find<Hint>();
        }
        hint->RandomHint();
        return Find<Label>()->text;
    }
    void WriteTexts(const std::string& rows) const {
        std::filesystem::create_directories(folder / "Raw");
        std::ofstream(folder / "Raw/Translations - en.txt") << "string_id\tstring\tsize_mod\n" << rows;
    }
    Ref<Hint> hint;
};

TEST_F(HintTest, NoTwoInARowAreTheSame) {
    std::string last;
    // EXPECT_NE holds last by reference, so the old text that exchange returns is compared with
    // the new one. The first draw is compared with an empty string and so must have words.
    for (int i = 0; i < 50; ++i) EXPECT_NE(std::exchange(last, Next()), last);
}

TEST_F(HintTest, ItTellsOfWhatThePlayerHasMet) {
    const auto isTold = [this](const std::string& subject) {
        // Draws are random, so a subject counts as untold only after 600 of them lack it.
        for (int i = 0; i < 600; ++i)
            if (Next().find(subject) != std::string::npos) return true;
        return false;
    };
    GameDataHolder::Init();
    EXPECT_FALSE(isTold("daily hunt"));
    global<TutorialManager>().step = TutorialStep::MainTutorialFinished;
    EXPECT_TRUE(isTold("daily hunt"));
    EXPECT_FALSE(isTold("Ridgeback"));
    EXPECT_FALSE(isTold("Arena"));
    PlayerData::GetTierProgress(1).tierStoryMissionNo = 11;  // the tenth hunt was for it
    EXPECT_TRUE(isTold("Ridgeback"));
    EXPECT_FALSE(isTold("Tyrant"));
    PlayerData::GetTierProgress(1).tierStoryMissionNo = 25;
    EXPECT_TRUE(isTold("Arena"));
}

TEST_F(HintTest, WithoutTextsNoneIsLookedForEver) {
    // The only row has an id but no words, so drawing until a text turns up would never end.
    WriteTexts("hint_7\t\n");
    EXPECT_EQ(Next(), "");
}

}
