/*
 * Checks that a random hint differs from the last one, has a text in the player's language, and
 * that the search for one ends when there is none.
 */
#include "game/hunt/Hint.h"
#include "WholeEngine.h"
#include "engine/canvas/Label.h"
#include "engine/program/Device.h"

namespace tests {

using namespace game;

class HintTest : public WholeEngine {
protected:
    std::string Next() {
        // The scene is loaded at the first call, so a test can write its texts and set the
        // language before it.
        if (!hint) {
            WriteFile("scenes/Tip", "name: Tip\nLabel: {}\nStringLabelTMP: {}\nHint: {hint: .}\n");
            global<Scenes>().Load("Tip");
            Frames(1);
            hint = Find<Hint>();
        }
        hint->RandomHint();
        return Find<Label>()->text;
    }
    void WriteTexts(const std::string& language, const std::string& rows) const {
        std::filesystem::create_directories(folder / "Raw");
        std::ofstream(folder / ("Raw/Translations - " + language + ".txt")) << "string_id\tstring\tsize_mod\n" << rows;
    }
    Ref<Hint> hint;
};

TEST_F(HintTest, NoTwoInARowAreTheSame) {
    std::string last;
    // The exchange returns the previous text while last already holds the new one, so neighbours
    // are compared.
    for (int i = 0; i < 50; ++i) EXPECT_NE(std::exchange(last, Next()), last);
}

TEST_F(HintTest, WithoutTextsNoneIsLookedForEver) {
    WriteTexts("en", "hint_7\t\n");
    EXPECT_EQ(Next(), "");
}

TEST_F(HintTest, TheOnlyOneInHisLanguageIsShownEachTime) {
    WriteTexts("en", "hint_7\tAim\nhint_8\tBreathe out\n");
    // One hint is left here, so the rule against repeats has to give way.
    WriteTexts("de", "hint_7\t\nhint_8\tAusatmen\n");
    global<Device>().language = "de";
    for (int i = 0; i < 5; ++i) EXPECT_EQ(Next(), "Ausatmen");
}

}
