/*
 * Checks how the words of a command line become Options, with one option of the game's own beside
 * the engine's. Good input is read back field by field, and faulty input must throw an error that
 * names the option.
 */
#include "engine/program/Options.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace tests {

namespace {

using namespace engine;

// The game's option takes a value; its action does nothing, as the tests look just at what was
// read.
const ProgramSetup setup{.title = "Trial",
                         .version = "1",
                         .options = {{"--mission", "NUMBER", "starts it at once", [](const std::string&) {}}}};

TEST(OptionsTest, ReadsWhatWasWritten) {
    const Options options = ReadOptions({"--size", "640x360", "--notice", "21", "--mission", "7", "--headless"}, setup);
    EXPECT_TRUE(options.isHeadless);
    EXPECT_FALSE(options.showsTimes);
    EXPECT_EQ(options.width, 640);
    EXPECT_EQ(options.height, 360);
    ASSERT_EQ(options.ofTheGame.size(), 1u);
    EXPECT_EQ(options.ofTheGame[0].first->name, "--mission");
    EXPECT_EQ(options.ofTheGame[0].second, "7");
    EXPECT_EQ(options.notice, 21);
    // The notice and its number are left out of the words, while the others stay in their order.
    EXPECT_EQ(options.words, (std::vector<std::string>{"--size", "640x360", "--mission", "7", "--headless"}));
    EXPECT_NE(HelpText(setup).find("--mission NUMBER"), std::string::npos);
}

TEST(OptionsTest, SaysWhatIsWrong) {
    // Unknown words, missing values, and sizes that lack a part, have something left over, or
    // aren't above zero.
    const std::vector<std::string> faulty[] = {{"--headles"},          {"--size"},          {"--size", "640"},
                                               {"--size", "640x"},     {"--size", "x360"},  {"--size", "640x360x"},
                                               {"--size", "-640x360"}, {"--size", "0x360"}, {"--mission"}};
    for (const auto& words : faulty) {
        try {
            ReadOptions(words, setup);
            ADD_FAILURE() << words.back() << " was taken";
        } catch (const std::invalid_argument& error) {
            // The message has to name the option, which is the first word in each of these cases.
            EXPECT_NE(std::string(error.what()).find(words.front()), std::string::npos) << error.what();
        }
    }
}

}

}
