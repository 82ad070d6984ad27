/*
 * Checks how texts are found by id, how the language is chosen at the start, and who hears of a
 * change. The fixture writes small tables for three languages, and the tests set the device or the
 * settings before the first lookup, after which the choice must stand. Signs and listeners leave
 * notes, so both the number and the order of the calls can be compared.
 */
#include "game/content/StringManager.h"

#include "../content/ContentTest.h"
#include "engine/core/Describe.h"
#include "engine/core/Settings.h"
#include "engine/program/Device.h"
#include "engine/text/Font.h"

namespace tests {

using namespace game;

struct Sign : Component, ILangUpdatable {
    void RefreshText() override { Note(StringManager::Get("hello")); }
    DESCRIBED(Sign)
};
DESCRIBE(Sign, Component) {}

class StringManagerTest : public ContentTest {
protected:
    // The gaps are deliberate: German lacks one id and leaves the cell of another empty, and
    // English has the same id twice. The faulty texts ask for {1}, which a call with a single
    // argument cannot fill, since the count starts at {0}.
    StringManagerTest() {
        WriteTable("Raw/Translations - en", "string_id\tstring\tsize_mod\n"
                                            "hello\tHello\t20\nhello\tAgain\t\nonly_en\tEnglish\t\nempty\tFilled\t\n"
                                            "wrong\tNo {1}\t\nwrong_en\tNo {1}\t\nlines\tone\\ntwo {{x}}\t\n");
        WriteTable("Raw/Translations - de", "string_id\tstring\nhello\tHallo, {0}\nempty\t\nwrong\t{0} {1}\n");
        WriteTable("Raw/Translations - jp", "string_id\tstring\nhello\tやあ\n");
    }
};

TEST_F(StringManagerTest, TheFirstStartTakesTheLanguageOfTheDevice) {
    const struct {
        const char *device, *stored;
        int forced;
        const char *used, *letters;
    } cases[] = {
        {"de", "", 0, "de", "de"},        {"ja", "", 0, "jp", "ja"},   {"fr", "", 0, "en", "en"},
        {"de", "", 1, "en", "en"},        {"de", "jp", 0, "jp", "ja"}, {"en", "de", 1, "de", "de"},
        {"de", "klingon", 0, "de", "de"}, {"de", "pl", 0, "en", "en"},
    };
    // A usable stored language wins even over the forced English; an unknown one is passed over,
    // and the device decides. An empty string here means that nothing is stored at all. The code
    // for the letters can differ from that of the table, as with jp and ja.
    for (const auto& [device, stored, forced, used, letters] : cases) {
        Restart();
        global<Device>().language = device;
        if (*stored) global<Settings>().SetText("Lang", stored);
        global<Settings>().SetInt("ForcedEn", forced);
        StringManager::Get("hello");
        EXPECT_EQ(global<Settings>().GetText("Lang"), used) << device << stored;
        EXPECT_EQ(global<TextLanguage>().code, letters);
    }
}

// An empty German cell falls back to English, yet Has still finds its row, while an id that only
// English knows is not found.
TEST_F(StringManagerTest, EnglishStandsInAndFaultsAreSeen) {
    global<Device>().language = "de";
    EXPECT_EQ(StringManager::Get("hello", {"du"}), "Hallo, du");
    EXPECT_EQ(StringManager::Get("hello"), "Hallo, {0}") << "without arguments nothing is filled";
    EXPECT_EQ(StringManager::Get("only_en"), "English");
    EXPECT_EQ(StringManager::Get("empty"), "Filled");
    EXPECT_TRUE(StringManager::Has("empty") && !StringManager::Has("only_en"));
    EXPECT_EQ(StringManager::Get("nowhere"), "ARGH%nowhere%");
    EXPECT_EQ(StringManager::Get("wrong", {1}), "#FOARGH");
    EXPECT_EQ(StringManager::Get("wrong_en", {1}), "FOARGH%wrong_en%");
    EXPECT_EQ(StringManager::GetData("wrong_en", {1}).text, "#FOARGH");
    EXPECT_EQ(StringManager::Get("lines", {}), "one\ntwo {x}");
    EXPECT_EQ(StringManager::Get("hello", {1.5f}), "Hallo, 1.5");
    EXPECT_EQ(StringManager::Get("hello", {0.3f + 0.4f}), "Hallo, 0.7") << "not 0.70000005";

    StringManager::SwitchTo(TranslationLanguage::en);
    EXPECT_EQ(StringManager::GetData("hello").sizeMod, 20);
    EXPECT_EQ(StringManager::Get("hello"), "Hello") << "the first row of an id holds";
}

// The language is settled before anyone registers, so that first switch leaves no note. The second
// switch to the same language must add nothing either, and the sign that was taken off the list
// stays silent.
TEST_F(StringManagerTest, ASwitchTellsLabelsAndListenersOnce) {
    const Ref<Sign> label = NewObject("Label")->Add<Sign>(), hidden = NewObject("Hidden")->Add<Sign>();
    StringManager::SwitchTo(TranslationLanguage::en);
    LangChangeHandler::Register(*hidden);
    LangChangeHandler::Register(*label);
    LangChangeHandler::Unregister(*hidden);
    global<LangChangeHandler>().onRefresh.Add([] { Note("event"); });
    StringManager::SwitchTo(TranslationLanguage::jp);
    StringManager::SwitchTo(TranslationLanguage::jp);
    EXPECT_EQ(TakeNotes(), "やあ event");
    StringManager::ForceEnglish(true);
    EXPECT_EQ(TakeNotes(), "Hello event");
    EXPECT_EQ(global<Settings>().GetInt("ForcedEn"), 1);
}

}
