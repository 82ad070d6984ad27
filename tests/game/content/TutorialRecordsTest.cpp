/*
 * Holds the tutorial records in assets/tutorial against the text of the templates and sources,
 * without opening a screen. Two trees of files are read into strings first, then the names behind
 * each step's texts, masks and buttons are searched for in them as plain text, while the ids of
 * its strings are asked of StringManager. The paths are relative, so the working directory must be
 * the one that holds assets and src.
 */
#include "ShippedContent.h"
#include "game/tutorial/TutorialSteps.h"

#include <filesystem>
#include <fstream>

namespace tests {

namespace {

// The files are joined with nothing between them and in no fixed order, so the result only serves
// to ask whether something occurs.
std::string ReadAll(const char* top, const char* ending) {
    std::string all;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(top)) {
        if (entry.path().extension() != ending) continue;
        std::ifstream file(entry.path(), std::ios::binary);
        all.append(std::istreambuf_iterator<char>(file), {});
    }
    return all;
}

}

class TutorialRecordsTest : public ShippedContent {};

// A step whose place no screen offers shows nothing, one whose button nobody has locks nothing: nobody would see why.
TEST_F(TutorialRecordsTest, NameOnlyWhatScreensOffer) {
    const std::string screens = ReadAll("assets/templates", ".yaml"), code = ReadAll("src/game", ".cpp");
    const auto isOffered = [&](const std::string& name) {
        // The character after the name belongs to the search, or Shop would be found in
        // ShopButton.
        for (const char* field : {"buttonName: ", "positionName: "})
            for (const char* end : {"}", ",", "\n"})
                if (screens.find(field + name + end) != screens.npos) return true;
        return code.find("\"" + name + "\"") != code.npos;  // rows of lists are named as they are filled
    };
    int steps = 0;
    for (const auto& entry : std::filesystem::directory_iterator("assets/tutorial")) {
        if (entry.path().extension() != ".yaml") continue;
        const std::string tutorial = entry.path().stem().string();
        for (const auto& [number, step] : ReadTutorialSteps(tutorial)) {
            ++steps;
            const std::string where = tutorial + " " + std::to_string(number) + ": ";
            for (const TutText& text : step.tutorialTexts) {
                EXPECT_TRUE(isOffered(NameOf(text.element))) << where << NameOf(text.element);
                for (const std::string& id : text.textsID) EXPECT_TRUE(StringManager::Has(id)) << where << id;
            }
            for (const TutorialElementID mask : step.masks)
                EXPECT_TRUE(isOffered(NameOf(mask))) << where << NameOf(mask);
            for (const std::string& button : step.buttons) EXPECT_TRUE(isOffered(button)) << where << button;
        }
    }
    // The loops check nothing when the folder holds no records, so without this count such a run
    // would pass.
    EXPECT_GT(steps, 40);
}

}
