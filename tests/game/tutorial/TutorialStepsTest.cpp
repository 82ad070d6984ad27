// Each step that the shipped records describe can be shown.
#include "game/tutorial/TutorialSteps.h"
#include "WholeEngine.h"
#include "game/content/StringManager.h"

#include <regex>
#include <set>

namespace tests {

using namespace game;

// Compares the shipped step records with the names that screens offer and with the texts that
// exist, so that a renamed button or a removed text is noticed without playing the step.
class TutorialStepsTest : public WholeEngine {};

// What some screen calls by that name: templates say so, or the code of lists, whose rows take turns.
std::set<std::string> FindOfferedNames() {
    std::set<std::string> names{"Cloud"};  // its own button
    const auto collect = [&](const std::string& folder, const std::regex& offer) {
        // The directory iterator throws on a folder that is missing, and not every asset folder
        // needs templates.
        if (!std::filesystem::exists(folder)) return;
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (!file.is_regular_file()) continue;
            std::ifstream stream(file.path());
            const std::string text((std::istreambuf_iterator(stream)), {});
            for (std::sregex_iterator found(text.begin(), text.end(), offer), end; found != end; ++found)
                names.insert((*found)[1]);
        }
    };
    // The brackets in the pattern catch the bare name, which is what goes into the set.
    for (const std::string& folder : global<Assets>().folders)
        collect(folder + "/templates", std::regex(R"((?:buttonName|positionName): (\w+))"));
    // Any quoted word with a capital counts as offered, so this check is lenient. The path is
    // relative: started from another directory, it adds nothing and names set in code are reported
    // as missing. The pattern contains a bracket followed by a quote, hence the re delimiter.
    collect("src/game", std::regex(R"re("([A-Z]\w+)")re"));
    return names;
}

TEST_F(TutorialStepsTest, EachSpeaksOfWhatAScreenOffersInWordsThatExist) {
    const std::set<std::string> offered = FindOfferedNames();
    int count = 0;
    for (const std::string& folder : global<Assets>().folders) {
        if (!std::filesystem::exists(folder + "/tutorial")) continue;
        for (const auto& file : std::filesystem::directory_iterator(folder + "/tutorial"))
            for (const auto& [step, data] : ReadTutorialSteps(file.path().stem().string())) {
                // Names the file and step in a failure, as the loops go on after one.
                const std::string where = file.path().stem().string() + " " + std::to_string(step) + ": ";
                std::vector<std::string> names = data.buttons;
                // Buttons, masks and the elements of texts are gathered in one list because all of
                // them must be offered by some screen.
                for (const TutorialElementID mask : data.masks) names.push_back(NameOf(mask));
                for (const TutText& text : data.tutorialTexts) {
                    names.push_back(NameOf(text.element));
                    for (const std::string& id : text.textsID) EXPECT_TRUE(StringManager::Has(id)) << where << id;
                }
                for (const std::string& name : names) EXPECT_TRUE(offered.contains(name)) << where << name;
                ++count;
            }
    }
    // Guards against a run that finds no records and so passes without checking anything.
    EXPECT_GT(count, 40);
    // The message is built only on failure, so front is not called on an empty list.
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

}
